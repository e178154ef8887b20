using System.Numerics;

namespace Amberlea.Core;

/// <summary>The root component of a world, which says how it is first seen.</summary>
public class PlaceholderGameSceneAssistant : SceneAssistant
{
    public Vector2 CameraStartingPosition { get; init; }

    public float CameraStartingZoom { get; init; } = 0.5f;

    /// <summary>Off where a <see cref="RuntimeCameraSaver"/> does it.</summary>
    public bool ShouldSetupCamera { get; init; } = true;

    /// <summary>The share of the largest possible zoom that this world allows.</summary>
    public float CameraMaxZoomConstraint { get; init; } = 1;

    protected WorldBounds CameraStartingBounds { get; private set; } = null!;

    protected CameraController CameraController { get; private set; } = null!;

    [Inject]
    public void Init(WorldBounds cameraBounds, CameraController cameraController) =>
        (CameraStartingBounds, CameraController) = (cameraBounds, cameraController);

    protected override void OnCreated()
    {
        if (ShouldSetupCamera)
            CameraController.Setup(CameraStartingBounds, CameraStartingPosition, CameraStartingZoom, CameraMaxZoomConstraint);
    }
}
