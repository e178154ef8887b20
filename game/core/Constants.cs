namespace Amberlea.Core;

public static class AmberleaConstants
{
    /// <summary>The form of the save that this game writes. Older ones are brought up to it when they are loaded.</summary>
    public const int SCHEMA_VERSION = 13;
}

public static class UIConstants
{
    /// <summary>Stands before a word that a sentence is about, such as the name of a bee or of what she makes.</summary>
    public const string OPEN_HIGHLIGHT = "<color=#7869CD>";

    public const string CLOSE_HIGHLIGHT = "</color>";
}
