namespace Amberlea.Events;

/// <summary>Opens the panel of Pockets over the screen.</summary>
public sealed class SnailEventSceneController : PlaceholderSceneController<SnailEventPanelView>
{
    private SnailEventController _snail = null!;

    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "SnailEventPanelScene";

    public Task OpenSceneAsync(SnailEventController snail)
    {
        _snail = snail;
        return LoadSceneAsync();
    }

    public async Task CloseSceneAsync()
    {
        if (IsLoaded)
            await TargetComponent.AnimateOutAsync();
        await UnloadSceneAsync();
    }

    protected override Task PostSceneLoadAsync(CancellationToken cancellationToken)
    {
        TargetComponent.Setup(_snail);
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
