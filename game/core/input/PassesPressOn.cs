namespace Amberlea.Core;

/// <summary>Closes a card at a click or a drag on its blocker, and hands that on to what it was meant for.</summary>
public sealed class PassesPressOn : Component
{
    public required Action Close { get; init; }

    protected override void OnPointerUp(Pointer pointer)
    {
        if (pointer is { IsCancelled: false, WasDragged: false })
            HandOn(pointer);
    }

    protected override void OnDragBegan(Pointer pointer) => HandOn(pointer);

    private void HandOn(Pointer pointer)
    {
        Object.Active = false;
        Object.Runtime.Input.PressAgain(pointer);
        Close();
    }
}
