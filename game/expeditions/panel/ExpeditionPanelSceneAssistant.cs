namespace Amberlea.Expeditions;

/// <summary>The frame of the expedition panel: where the trip leads and what for, and below that the section of its state.</summary>
public sealed class ExpeditionPanelSceneAssistant : SceneAssistant
{
    /// <summary>Seconds in which rewards fly from the panel before it leaves.</summary>
    private const double REWARD_PAUSE = 0.75;

    [Inject] private readonly ExpeditionPanelSectionFactory _sectionFactory = null!;
    [Inject] private readonly InventoryCategoryLookup _categories = null!;
    [Inject] private readonly AudioController _audioController = null!;

    private HeaderComponent _header = null!;
    private TitleComponent _title = null!;
    private DescRewardsComponent _descRewards = null!;
    private Expedition? _expedition;

    public SceneObject SectionRoot { get; private set; } = null!;

    public static ExpeditionPanelSceneAssistant Build(Canvas canvas)
    {
        var panel = canvas.Object.Add<ExpeditionPanelSceneAssistant>();
        var frame = PanelFrame.Build(canvas, title: "", width: 1300, height: 984);
        panel._header = frame.Paper.Object.Add(new HeaderComponent { Caption = frame.Title });
        panel._title = TitleComponent.Build(frame.Body, Layout.TopStrip(124, margin: 14).Moved(0, 6));
        panel._descRewards = DescRewardsComponent.Build(frame.Body, Layout.TopStrip(140, margin: 14).Moved(0, -120));
        panel.SectionRoot = frame.Body.AddPanel("Section", Layout.Fill(6, 270, 6, 6));
        return panel;
    }

    public void SetupPanel(Expedition expedition)
    {
        _expedition = expedition;
        _header.Setup(expedition);
        _title.Setup(expedition);
        _descRewards.Setup(expedition);
        ChangeToNextPanelSection();
    }

    /// <summary>Ends the player's say, and lets rewards fly off before the panel leaves.</summary>
    public async Task FinishAsync()
    {
        _audioController.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
        SectionRoot.Add(new Group { TakesTaps = false });
        if (_expedition is { IsComplete: true, WasCollected: true } && !_expedition.RewardItems.Any(ChangesTheWorld))
            await Seconds(REWARD_PAUSE);
    }

    private void ChangeToNextPanelSection() => _sectionFactory.Create(_expedition!).OnChangeToNextPanelSection += ChangeToNextPanelSection;

    private bool ChangesTheWorld(ItemAmount reward) =>
        _categories[reward.ItemID] == InventoryCategoryType.UpgradeToken || ExpeditionCollector.IsDiscovery(reward.ItemID);
}
