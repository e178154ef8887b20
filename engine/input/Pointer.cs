using System.Numerics;

namespace Engine;

/// <summary>One finger or mouse button, from its press until it goes up. The record is live: keep it and read on.</summary>
public sealed class Pointer(int id, Vector2 position)
{
    private const int LEFT_BUTTON = -1;

    /// <summary>0 and up for fingers; -1, -2 and -3 for the left, right and middle mouse button. The last two drag, but don't tap.</summary>
    public int Id { get; } = id;

    /// <summary>In pixels of the window, origin lower left.</summary>
    public Vector2 Position { get; internal set; } = position;

    /// <summary>The way that it went in this frame.</summary>
    public Vector2 Delta { get; internal set; }

    public Vector2 PressPosition { get; } = position;

    public bool IsUp { get; internal set; }

    /// <summary>Went up because the game lost focus, or was dragged out of the window: no tap, no drop.</summary>
    public bool IsCancelled { get; internal set; }

    /// <summary>Moved too far to be a tap.</summary>
    public bool WasDragged { get; internal set; }

    /// <summary>The object that took the press.</summary>
    public SceneObject? Pressed { get; internal set; }

    /// <summary>
    /// Who hears the drag. Whoever has it may hand it on, and then hears only the up.
    /// </summary>
    public SceneObject? DragReceiver { get; set; }

    /// <summary>What lay under the press; it, or an object above it, took it.</summary>
    internal SceneObject? Found { get; set; }

    internal bool IsOnWidget { get; set; }

    /// <summary>The wheel is easily pressed while it scrolls, and nobody expects to buy with the right button.</summary>
    internal bool CanTap => Id >= LEFT_BUTTON && !IsStray;

    internal bool HasMoved { get; set; }

    /// <summary>The second press of a double click on one thing.</summary>
    internal bool IsDoubleClick { get; set; }

    /// <summary>The player was aiming at something that has gone meanwhile. Nobody hears of the press before it becomes a drag.</summary>
    internal bool IsStray { get; set; }

    /// <summary>The receiver that heard the beginning of the drag.</summary>
    internal SceneObject? ToldReceiver { get; set; }
}
