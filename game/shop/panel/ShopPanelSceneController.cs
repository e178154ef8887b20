namespace Amberlea.Shop;

/// <summary>Opens Odile's shelf of parcels over the screen.</summary>
public sealed class ShopPanelSceneController : SceneController
{
    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "ShopPanelScene";

    /// <param name="id">The pack to scroll to, if it is on the shelf.</param>
    public Task OpenMenuAsync(ID? id = null) => LoadSceneAsync();

    public Task CloseMenuAsync() => UnloadSceneAsync();
}

[Scene("ShopPanelScene")]
public sealed class ShopPanelScene : SceneDescription
{
    // TODO(shop): the shelf
    public override void Build(Scene scene) => scene.AddCanvas("Canvas");
}
