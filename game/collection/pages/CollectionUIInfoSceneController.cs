namespace Amberlea.Collection;

/// <summary>Opens the page of a bee, a plant, a friend or a guest.</summary>
public sealed class CollectionUIInfoSceneController : SceneController
{
    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "CollectionUIInfoScene";

    public Task OpenMenuAsync(ID id) => LoadSceneAsync();

    public Task CloseMenuAsync() => UnloadSceneAsync();
}

[Scene("CollectionUIInfoScene")]
public sealed class CollectionUIInfoScene : SceneDescription
{
    // TODO(collection): the pages.
    public override void Build(Scene scene) => scene.AddCanvas("Canvas");
}
