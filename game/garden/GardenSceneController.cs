using Amberlea.HUD;

namespace Amberlea.Garden;

/// <summary>Opens the garden.</summary>
public sealed class GardenSceneController(CurrencyHUDSceneController currencyHUD, ItemFeedbackHUDSceneController itemFeedbackHUD)
    : SceneController(currencyHUD, itemFeedbackHUD), ICameraDataSaveTarget
{
    public override SceneControllerMode Mode => SceneControllerMode.Root;

    public override string SceneAssetID => "GardenScene";

    public RuntimeCameraData? CameraData { get; set; }

    public Task SwitchToSceneAsync() => LoadSceneAsync();
}
