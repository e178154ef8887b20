using Amberlea.ItemFeedbackSystem;
using Amberlea.SceneControllerSystem;
using Amberlea.StatusHUD;

namespace Amberlea.Garden;

/// <summary>Opens the garden.</summary>
public sealed class GardenSceneController(CurrencyHUDSceneController currencyHUD, ItemFeedbackHUDSceneController itemFeedbackHUD)
    : SceneController(currencyHUD, itemFeedbackHUD)
{
    public override SceneControllerMode Mode => SceneControllerMode.Root;

    public override string SceneAssetID => "GardenScene";

    public Task SwitchToSceneAsync() => LoadSceneAsync();
}
