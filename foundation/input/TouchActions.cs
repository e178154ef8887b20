using System.Numerics;

namespace Quillon.Keystrand.Managers;

/// <summary>
/// What an object does with touches. Places are in the world, measured from the camera, so that a resting finger rests
/// while the camera moves. Those that answer say whether they took the event.
/// </summary>
public sealed record TouchActions
{
    /// <summary>Gets the notches by which the wheel was turned.</summary>
    public Func<float, bool>? Scroll { get; init; }

    public Func<Vector2, bool>? Down { get; init; }

    /// <summary>What a pressed object doesn't take moves the camera.</summary>
    public Func<Vector2, bool>? Drag { get; init; }

    public Func<Vector2, bool>? Up { get; init; }

    /// <summary>Let go beside the object; gets the place of the press.</summary>
    public Func<Vector2, bool>? Cancel { get; init; }

    /// <summary>Every frame in which two fingers are down.</summary>
    public Action<Vector2, Vector2>? Pinch { get; init; }

    public Action<Vector2, Vector2>? DownDouble { get; init; }

    public Action<Vector2, Vector2>? UpDouble { get; init; }

    public Action<Vector2, Vector2>? CancelDouble { get; init; }

    /// <summary>These actions, and those of others where there are none.</summary>
    internal TouchActions Over(TouchActions others) => new()
    {
        Scroll = Scroll ?? others.Scroll,
        Down = Down ?? others.Down,
        Drag = Drag ?? others.Drag,
        Up = Up ?? others.Up,
        Cancel = Cancel ?? others.Cancel,
        Pinch = Pinch ?? others.Pinch,
        DownDouble = DownDouble ?? others.DownDouble,
        UpDouble = UpDouble ?? others.UpDouble,
        CancelDouble = CancelDouble ?? others.CancelDouble,
    };
}
