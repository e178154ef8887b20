namespace Amberlea.Collection;

/// <summary>Opens the collection book over the active world.</summary>
public sealed class CollectionUIContentSceneController : SceneController
{
    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "CollectionUIContentScene";

    public Task OpenMenuAsync() => LoadSceneAsync();

    public Task CloseMenuAsync() => UnloadSceneAsync();
}

[Scene("CollectionUIContentScene")]
public sealed class CollectionUIContentScene : SceneDescription
{
    public override void Build(Scene scene) => CollectionUIContentSceneAssistant.Build(scene.AddCanvas("Canvas", CanvasOrder.PANEL));
}
