using Amberlea.HUD;

namespace Amberlea.Overworld;

/// <summary>Opens the map.</summary>
public sealed class OverworldSceneController(HUDSets huds, OpenPanels panels)
    : PlaceholderSceneController<OverworldView>(huds.Overworld), ICameraDataSaveTarget
{
    public const string SCENE = "OverworldScene";

    public override SceneControllerMode Mode => SceneControllerMode.Root;

    public override string SceneAssetID => SCENE;

    public RuntimeCameraData? CameraData { get; set; }

    public Task SwitchToSceneAsync() => LoadSceneAsync();

    /// <summary>Opens the map if it isn't open, and begins to pan to a place on it.</summary>
    public async Task VisitAsync(ID locationID, float panSeconds = OverworldView.PAN_DURATION)
    {
        if (IsLoaded)
            panels.Close();
        await SwitchToSceneAsync();
        await GetLoadingAwaiter();
        TargetComponent.PanTo(locationID, panSeconds);
    }

    /// <summary>A visit during whose pan the player can't move the map.</summary>
    public async Task EscortAsync(ID locationID, float panSeconds)
    {
        await VisitAsync(locationID, panSeconds);
        await TargetComponent.HoldCameraDuringPanAsync();
    }
}
