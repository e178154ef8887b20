namespace Amberlea.Core;

public enum SceneControllerMode
{
    /// <summary>A screen that opens over another one and goes back to it.</summary>
    Standard = 0,

    /// <summary>Lies on top of a screen and goes with it.</summary>
    Overlay = 1,

    /// <summary>A world of its own: what was open before is forgotten.</summary>
    Root = 2,
}
