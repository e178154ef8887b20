namespace Amberlea.Expeditions;

/// <summary>Opens the panel in which an expedition is started, watched and collected.</summary>
public sealed class ExpeditionPanelSceneController : PlaceholderSceneController<ExpeditionPanelSceneAssistant>
{
    public event Action? OnPanelCloseRequested;

    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public override string SceneAssetID => "ExpeditionPanel";

    /// <summary>Stays when the panel has closed.</summary>
    public Expedition? LastExpeditionLoaded { get; private set; }

    public Task OpenMenuAsync(Expedition expedition)
    {
        LastExpeditionLoaded = expedition;
        return LoadSceneAsync();
    }

    /// <summary>Takes the panel away at once.</summary>
    public Task CloseMenuAsync() => UnloadSceneAsync();

    /// <summary>Lets an open panel leave as if the player had closed it.</summary>
    public void RequestPanelClose() => OnPanelCloseRequested?.Invoke();

    protected override Task PostSceneLoadAsync(CancellationToken cancellationToken)
    {
        TargetComponent.SetupPanel(LastExpeditionLoaded!);
        return Task.CompletedTask;
    }
}

/// <summary>How many bees and how many rewards the panel has places for.</summary>
public sealed record ExpeditionPanelSettings(int BeeSlots, int RewardSlots);

[Scene("ExpeditionPanel")]
public sealed class ExpeditionPanelScene : SceneDescription
{
    private SceneObject _sectionRoot = null!;

    public override void Build(Scene scene) =>
        _sectionRoot = ExpeditionPanelSceneAssistant.Build(scene.AddDialogCanvas(CanvasOrder.PANEL)).SectionRoot;

    public override void Bind(Bindings bindings)
    {
        bindings.Settings<ExpeditionPanelSettings>("Map", prefix: "ExpeditionPanel");
        bindings.Bind<ExpeditionPanelSectionFactory>();
        bindings.Factory<StartExpeditionPanelSection.Factory>().From(_sectionRoot, StartExpeditionPanelSection.Build);
        bindings.Factory<InProgressExpeditionPanelSection.Factory>().From(_sectionRoot, InProgressExpeditionPanelSection.Build);
        bindings.Factory<CompleteExpeditionPanelSection.Factory>().From(_sectionRoot, CompleteExpeditionPanelSection.Build);
        bindings.Factory<ItemInformationCost.Factory>().From(_sectionRoot, ItemInformationCost.Build);
        bindings.Factory<ItemInformationReward.Factory>().From(_sectionRoot, ItemInformationReward.Build);
        bindings.Factory<ItemInformationIcon.Factory>().From(_sectionRoot, ItemInformationIcon.Build);
        bindings.Factory<BeeExpeditionPortraitDisplay.Factory>().From(_sectionRoot, BeeExpeditionPortraitDisplay.Build);
        ConfirmationButton.Install(bindings);
    }
}
