namespace Amberlea.Hive;

/// <summary>Opens the clear tool and the collect hint over the merge table. Other HUDs step aside meanwhile.</summary>
public sealed class MergeGridAbilityHUDSceneController : SceneController
{
    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "MergeGridAbilityHUD";

    public Task OpenMenuAsync() => LoadSceneAsync();

    public Task CloseMenuAsync() => UnloadSceneAsync();
}
