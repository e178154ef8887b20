namespace Amberlea.Events;

/// <summary>Opens the slots of Pockets.</summary>
public sealed class SnailEventSceneController : SceneController
{
    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "SnailEventPanelScene";

    public Task OpenSceneAsync() => LoadSceneAsync();

    public Task CloseSceneAsync() => UnloadSceneAsync();
}

[Scene("SnailEventPanelScene")]
public sealed class SnailEventPanelScene : SceneDescription
{
    // TODO(events): the panel
    public override void Build(Scene scene) => scene.AddCanvas("Canvas");
}
