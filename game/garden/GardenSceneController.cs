using Amberlea.HUD;

namespace Amberlea.Garden;

/// <summary>Opens the garden.</summary>
public sealed class GardenSceneController(HUDSets huds) : SceneController(huds.Garden), ICameraDataSaveTarget
{
    public override SceneControllerMode Mode => SceneControllerMode.Root;

    public override string SceneAssetID => "GardenScene";

    public RuntimeCameraData? CameraData { get; set; }

    public Task SwitchToSceneAsync() => LoadSceneAsync();
}
