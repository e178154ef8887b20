namespace Amberlea.Core;

/// <summary>Turns the ambience down as the player looks from farther away.</summary>
public abstract class AmbienceController
{
    [Inject] private readonly AudioController _audioController = null!;

    public abstract void PostGameStarted();

    /// <returns>0 for near and 1 for far.</returns>
    public abstract float GetZoom();

    public void ChangeAmbienceVolumeByZoomLevel() => _audioController.SetGlobalParameter("ZoomLevel", Math.Clamp(GetZoom(), 0, 1));
}
