namespace Amberlea.Garden;

/// <summary>Opens the card over a tapped plant, obstacle or weed.</summary>
public sealed class EntityStatusPanelSceneController : SceneController
{
    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "EntityStatusPanelScene";

    // TODO(garden/status): the panel, for a GridEntityController and its ProgressableEntityView.
    public Task OpenSceneAsync(object controller, Component entityView) => Task.CompletedTask;

    public Task CloseSceneAsync() => UnloadSceneAsync();
}

[Scene("EntityStatusPanelScene")]
public sealed class EntityStatusPanelScene : SceneDescription
{
    public override void Build(Scene scene) => scene.AddCanvas("Canvas");
}
