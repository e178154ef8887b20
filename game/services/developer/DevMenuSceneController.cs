namespace Amberlea.Services;

/// <summary>Opens the developer menu.</summary>
public sealed class DevMenuSceneController : SceneController
{
    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "DevMenu";

    public Task OpenMenuAsync() => LoadSceneAsync();

    public Task CloseMenuAsync() => UnloadSceneAsync();
}

[Scene("DevMenu")]
public sealed class DevMenuScene : SceneDescription
{
    public override void Build(Scene scene) => DevMenuSceneAssistant.Build(scene.AddCanvas("Canvas", CanvasOrder.PANEL));
}
