namespace Amberlea.Garden;

/// <summary>Opens the card over a tapped plant, obstacle or weed.</summary>
public sealed class EntityStatusPanelSceneController() : PanelSceneController<EntityStatusPanelSceneAssistant>("EntityStatusPanelScene")
{
    private (GridEntityController Controller, ProgressableEntityView View)? _entity;

    /// <summary>Whose panel is open.</summary>
    public ProgressableEntityView? ShownView => IsLoaded ? _entity?.View : null;

    /// <summary>The panel of another entity gives way at once, and that of the same one stays for what the click does to it.</summary>
    public async Task OpenSceneAsync(GridEntityController controller, ProgressableEntityView entityView)
    {
        if (IsLoadingOrLoaded && _entity?.View == entityView)
            return;

        if (IsLoaded)
            await UnloadSceneAsync();

        _entity = (controller, entityView);
        await LoadSceneAsync();
    }

    protected override Task SetupAsync(EntityStatusPanelSceneAssistant panel)
    {
        if (_entity is var (controller, view))
            panel.SetupPanel(controller, view);
        return Task.CompletedTask;
    }
}

[Scene("EntityStatusPanelScene")]
public sealed class EntityStatusPanelScene : SceneDescription
{
    private Canvas _canvas = null!;

    public override void Build(Scene scene)
    {
        _canvas = scene.AddCanvas("Canvas", CanvasOrder.STATUS_PANEL);
        EntityStatusPanelSceneAssistant.Build(_canvas);
    }

    public override void Bind(Bindings bindings)
    {
        ConfirmationButton.Install(bindings);
        BindPanel<EntityStatusPanelFlower>();
        BindPanel<EntityStatusPanelCrop>();
        BindPanel<EntityStatusPanelShrub>();
        BindPanel<EntityStatusPanelTree>();
        BindPanel<EntityStatusPanelMine>();
        BindPanel<EntityStatusPanelWeed>();

        void BindPanel<TPanel>()
            where TPanel : EntityStatusPanel, new() =>
            bindings.Factory<EntityStatusPanel.Factory<TPanel>>().From(() => EntityStatusPanel.Build<TPanel>(_canvas));
    }
}
