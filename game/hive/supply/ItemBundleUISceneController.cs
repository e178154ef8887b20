namespace Amberlea.Hive;

/// <summary>Opens the strip of bundles beside the merge table.</summary>
public sealed class ItemBundleUISceneController : SceneController
{
    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "ItemBundleUI";

    public Task OpenMenuAsync() => LoadSceneAsync();

    public Task CloseMenuAsync() => UnloadSceneAsync();
}
