namespace Amberlea.Services;

/// <summary>Opens the settings.</summary>
public sealed class SettingsPanelSceneController : SceneController
{
    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "SettingsPanel";

    public Task OpenMenuAsync() => LoadSceneAsync();

    public Task CloseMenuAsync() => UnloadSceneAsync();
}

[Scene("SettingsPanel")]
public sealed class SettingsPanelScene : SceneDescription
{
    public override void Build(Scene scene) => SettingsPanel.Build(scene.AddDialogCanvas(CanvasOrder.PANEL));
}
