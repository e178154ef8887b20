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
    // TODO(collection): the book.
    public override void Build(Scene scene) => scene.AddCanvas("Canvas");
}
