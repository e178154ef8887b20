namespace Amberlea.Collection;

/// <summary>Opens the collection book over the active world.</summary>
public sealed class CollectionUIContentSceneController()
    : PanelSceneController<CollectionUIContentSceneAssistant>("CollectionUIContentScene")
{
    public Task OpenMenuAsync() => LoadSceneAsync();
}

[Scene("CollectionUIContentScene")]
public sealed class CollectionUIContentScene : SceneDescription
{
    public override void Build(Scene scene) => CollectionUIContentSceneAssistant.Build(scene.AddCanvas("Canvas", CanvasOrder.PANEL));
}
