/*
 * Subscribes once, however often the game starts, to send the camera's zoom changes to the
 * ambience.
 */
namespace Amberlea.Core;

/// <summary>Lets the ambience follow the camera of the world.</summary>
public sealed class MellixAmbienceController(Lazy<CameraController> cameraController) : AmbienceController
{
    private bool _isInitialised;

    public override void PostGameStarted()
    {
        if (_isInitialised)
            return;

        _isInitialised = true;
        cameraController.Value.OnZoomChanged += ChangeAmbienceVolumeByZoomLevel;
    }

    /// <summary>
    /// With MinZoom 0.3, a zoom of 0.8 gives 0.5; the base class clamps results above 1.
    /// </summary>
    public override float GetZoom() => cameraController.Value.CurrentZoom - cameraController.Value.MinZoom;
}
