namespace Amberlea.Cutscenes;

public enum CutsceneCharacterTypes
{
    /// <summary>Speaks from a corner of the screen.</summary>
    Half = 0,

    /// <summary>Acts on the stage.</summary>
    Full = 1,

    /// <summary>A caption along the upper edge: the narrator.</summary>
    TopCap = 2,

    /// <summary>A caption along the lower edge.</summary>
    BottomCap = 3,
}

/// <summary>Somebody in a cutscene, by the name that its script gives and its pictures carry.</summary>
public sealed record CutsceneCharacterData(string CharacterID, CutsceneCharacterTypes CharacterType);
