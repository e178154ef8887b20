namespace Amberlea.Expeditions;

/// <summary>Opens the panel in which an expedition is started, watched and collected.</summary>
public sealed class ExpeditionPanelSceneController() : PanelSceneController<ExpeditionPanelSceneAssistant>("ExpeditionPanel")
{
    /// <summary>Stays when the panel has closed.</summary>
    public Expedition? LastExpeditionLoaded { get; private set; }

    public Task OpenMenuAsync(Expedition expedition)
    {
        LastExpeditionLoaded = expedition;
        return LoadSceneAsync();
    }

    protected override Task SetupAsync(ExpeditionPanelSceneAssistant panel)
    {
        panel.SetupPanel(LastExpeditionLoaded!);
        return Task.CompletedTask;
    }

    protected override async Task AnimateOutAsync()
    {
        await TargetComponent.FinishAsync();
        await base.AnimateOutAsync();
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
