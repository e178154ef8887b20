namespace Amberlea.Core;

/// <summary>
/// Closes a card when something beside it is clicked or dragged. The card has no blocker, so that the click does what it was meant for too.
/// </summary>
public sealed class ClosesAtClickOutside : Component
{
    public required Action Close { get; init; }

    /// <summary>A panel that opens by itself may also lie over the card.</summary>
    public bool LiesOver(SceneObject thing) => Object.FindAbove<Canvas>()!.SortOrder > thing.FindAbove<Canvas>()!.SortOrder;

    protected override void OnFrame(float delta)
    {
        var input = Object.Runtime.Input;
        if ((IsOutside(input.Tapped) && !input.IsDoubleClick) || input.Pointers.Any(p => p.WasDragged && IsOutside(p.Pressed)))
            Close();
    }

    private bool IsOutside(SceneObject? thing) => thing is not null && thing.Scene != Object.Scene;
}
