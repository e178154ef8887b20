using Amberlea.CameraControl;
using Engine;

namespace Amberlea.SceneManagement;

/// <summary>Shows a world as the player left it.</summary>
public sealed class RuntimeCameraSaver : Component
{
    private CameraController _cameraController = null!;
    private WorldBounds _worldBounds = null!;
    private PlaceholderGameSceneAssistant _sceneAssistant = null!;
    private ICameraDataSaveTarget _target = null!;

    [Inject]
    public void Init(CameraController cameraController, WorldBounds worldBounds, PlaceholderGameSceneAssistant sceneAssistant, ICameraDataSaveTarget target) =>
        (_cameraController, _worldBounds, _sceneAssistant, _target) = (cameraController, worldBounds, sceneAssistant, target);

    protected override void OnCreated()
    {
        _target.CameraData ??= new(_sceneAssistant.CameraStartingPosition, _sceneAssistant.CameraStartingZoom);
        _cameraController.Setup(_worldBounds, _target.Position, _target.Zoom, _sceneAssistant.CameraMaxZoomConstraint);
        Observe(h => _target.OnSceneUnloadStarted += h, h => _target.OnSceneUnloadStarted -= h, Save);
    }

    private void Save()
    {
        if (!_cameraController.Exists())
            return;

        var position = _cameraController.Transform.Position;
        _target.CameraData ??= new(default, default);
        _target.CameraData.Update(new(position.X, position.Y), _cameraController.CurrentZoom);
    }
}
