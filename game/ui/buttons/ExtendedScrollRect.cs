namespace Amberlea.UI;

/// <summary>Lets others hear of the drags of the scroll view on its object.</summary>
public sealed class ExtendedScrollRect : Component
{
    public event Action<Pointer>? OnBeginDragEvent;

    public event Action<Pointer>? OnDragEvent;

    public event Action<Pointer>? OnEndDragEvent;

    protected override void OnDragBegan(Pointer pointer) => OnBeginDragEvent?.Invoke(pointer);

    protected override void OnDragged(Pointer pointer) => OnDragEvent?.Invoke(pointer);

    protected override void OnDragEnded(Pointer pointer) => OnEndDragEvent?.Invoke(pointer);
}
