namespace Amberlea.Cutscenes;

/// <summary>How something comes onto the stage, changes or leaves.</summary>
public enum ViewTransitionTypes
{
    Move = 0,
    Instant = 1,
    Fade = 2,
}
