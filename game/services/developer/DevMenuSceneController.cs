namespace Amberlea.Services;

/// <summary>Opens the developer menu.</summary>
public sealed class DevMenuSceneController() : PanelSceneController<DevMenuSceneAssistant>("DevMenu")
{
    public Task OpenMenuAsync() => LoadSceneAsync();
}

[Scene("DevMenu")]
public sealed class DevMenuScene : SceneDescription
{
    public override void Build(Scene scene) => DevMenuSceneAssistant.Build(scene.AddCanvas("Canvas", CanvasOrder.PANEL));
}
