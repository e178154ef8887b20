namespace Amberlea.Cutscenes;

/// <summary>What the player chose about cutscenes.</summary>
public interface ICutsceneUserData
{
    bool CutscenesEnabled { get; set; }

    /// <summary>Shows subtitles in English too.</summary>
    bool ForceSubtitlesForEnglish { get; set; }
}
