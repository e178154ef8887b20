namespace Amberlea.Garden;

/// <summary>Something in the garden that can be tapped, and from which gains fly. A drag that begins on it pans the camera.</summary>
public abstract class EntityView : Component, IViewContextProvider
{
    [Inject] private readonly CameraInputHandler _cameraInputHandler = null!;

    /// <summary>What a tap does; markers and hurry buttons call it too.</summary>
    public virtual void HandleTap()
    {
    }

    /// <summary>Its entity has left the garden. A kind may play an animation before it goes.</summary>
    public virtual void SignalDestruction() => Object.Destroy();

    public virtual ViewContext GetViewContext() => new(Transform.Position, isWorldSpace: true);

    public SceneObject GetLifecycleObject() => Object;

    protected override void OnPointerDown(Pointer pointer) => _cameraInputHandler.GrabInProgressDrag(pointer);

    protected override void OnPointerUp(Pointer pointer) => _cameraInputHandler.DragEnded(pointer);

    protected override void OnTapped() => HandleTap();
}
