namespace Amberlea.Events;

/// <summary>Opens the panel of Pockets over the screen.</summary>
public sealed class SnailEventSceneController() : PanelSceneController<SnailEventPanelView>("SnailEventPanelScene")
{
    private SnailEventController _snail = null!;

    public Task OpenSceneAsync(SnailEventController snail)
    {
        _snail = snail;
        return LoadSceneAsync();
    }

    protected override Task SetupAsync(SnailEventPanelView panel)
    {
        panel.Setup(_snail);
        return Task.CompletedTask;
    }
}

[Scene("SnailEventPanelScene")]
public sealed class SnailEventPanelScene : SceneDescription
{
    public override void Build(Scene scene) => SnailEventPanelView.Build(scene.AddCanvas("Canvas", CanvasOrder.PANEL));

    public override void Bind(Bindings bindings)
    {
        ConfirmationButton.Install(bindings);
        FullScreenInputBlocker.Install(bindings);
    }
}
