/*
 * Sets the camera up from the view kept in the save target, and writes the view back when the
 * scene starts to unload. The target outlasts this component, which is how the view reaches the
 * next visit.
 */
namespace Amberlea.Core;

/// <summary>Shows a world as the player left it.</summary>
public sealed class RuntimeCameraSaver : Component
{
    [Inject] private readonly CameraController _cameraController = null!;
    [Inject] private readonly WorldBounds _worldBounds = null!;
    [Inject] private readonly PlaceholderGameSceneAssistant _sceneAssistant = null!;
    [Inject] private readonly ICameraDataSaveTarget _target = null!;

    protected override void OnCreated()
    {
        // Only a first visit takes the starting values. This has to come before Setup, as Position
        // and Zoom throw while CameraData is null.
        _target.CameraData ??= new(_sceneAssistant.CameraStartingPosition, _sceneAssistant.CameraStartingZoom);
        _cameraController.Setup(_worldBounds, _target.Position, _target.Zoom, _sceneAssistant.CameraMaxZoomConstraint);

        // The window may have had another shape when the player left.
        _cameraController.FitToScreen();
        _cameraController.TeleportTo(_target.Position);
        Observe(h => _target.OnSceneUnloadStarted += h, h => _target.OnSceneUnloadStarted -= h, Save);
    }

    private void Save()
    {
        // Without a camera the view saved earlier stays as it is.
        if (!_cameraController.Exists())
            return;

        var position = _cameraController.Transform.Position;
        _target.CameraData ??= new(default, default);
        _target.CameraData.Update(new(position.X, position.Y), _cameraController.CurrentZoom);
    }
}
