namespace Amberlea.Services;

/// <summary>Opens the settings.</summary>
public sealed class SettingsPanelSceneController() : PanelSceneController<SettingsPanel>("SettingsPanel")
{
    public Task OpenMenuAsync() => LoadSceneAsync();
}

[Scene("SettingsPanel")]
public sealed class SettingsPanelScene : SceneDescription
{
    public override void Build(Scene scene) => SettingsPanel.Build(scene.AddDialogCanvas(CanvasOrder.PANEL));

    public override void Bind(Bindings bindings) => FullScreenInputBlocker.Install(bindings);
}
