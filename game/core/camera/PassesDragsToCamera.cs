namespace Amberlea.Core;

/// <summary>Lets a drag that begins on a tappable thing move the world. The thing still hears its taps, and a drag is none.</summary>
public sealed class PassesDragsToCamera : Component
{
    [Inject] private readonly CameraInputHandler _camera = null!;

    protected override void OnPointerDown(Pointer pointer) => _camera.GrabInProgressDrag(pointer);

    protected override void OnPointerUp(Pointer pointer) => _camera.DragEnded(pointer);
}
