using System.Numerics;

namespace Amberlea.Garden;

/// <summary>Something that is picked up, dragged and dropped. Each step gets the pointer's place on the screen and in the world.</summary>
public abstract class Draggable : Component
{
    [Inject] private readonly CameraController _cameraController = null!;

    protected CameraController CameraController => _cameraController;

    /// <summary>Only the pointer that went down first picks things up, so that another button or finger can't take a second one.</summary>
    public static bool CanPickUp(Input input, Pointer pointer) => input.Pointers is [var first, ..] && first == pointer;

    /// <summary>Takes a drag that has just begun on another object. The engine then tells this one that it began.</summary>
    public void TakeOverInputEvent(Pointer pointer)
    {
        Log.Info("draggable pick up!");
        pointer.DragReceiver = Object;
    }

    public Vector2 CalculateInputWorldPosition(Pointer pointer) => _cameraController.ScreenToWorldPoint(pointer.Position);

    protected virtual void OnPickedUp(Vector2 screenPosition, Vector2 worldPosition, Pointer pointer)
    {
    }

    protected virtual void OnDragged(Vector2 screenPosition, Vector2 worldPosition, Pointer pointer)
    {
    }

    /// <summary>Also comes when the window has lost the focus: see <see cref="Pointer.IsCancelled"/>.</summary>
    protected virtual void OnDropped(Vector2 screenPosition, Vector2 worldPosition, Pointer pointer)
    {
    }

    protected sealed override void OnDragBegan(Pointer pointer) =>
        OnPickedUp(pointer.Position, CalculateInputWorldPosition(pointer), pointer);

    protected sealed override void OnDragged(Pointer pointer) =>
        OnDragged(pointer.Position, CalculateInputWorldPosition(pointer), pointer);

    protected sealed override void OnDragEnded(Pointer pointer) =>
        OnDropped(pointer.Position, CalculateInputWorldPosition(pointer), pointer);
}

/// <summary>A thing in the world that follows the pointer, held where it was grabbed.</summary>
public sealed class PlaceholderDraggable : Draggable
{
    private Vector2 _offset;

    protected override void OnPickedUp(Vector2 screenPosition, Vector2 worldPosition, Pointer pointer) =>
        _offset = Transform.Position.AsVector2() - worldPosition;

    protected override void OnDragged(Vector2 screenPosition, Vector2 worldPosition, Pointer pointer) =>
        Transform.Position = new(worldPosition + _offset, 0);
}
