namespace Amberlea.Core;

public static class AmberleaConstants
{
    /// <summary>The form of the save that this game writes. Older ones are brought up to it when they are loaded.</summary>
    public const int SCHEMA_VERSION = 13;
}
