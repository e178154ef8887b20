using Quillon.Keystrand.Localisation;

namespace Amberlea.Overworld;

/// <summary>Shows what a ruin will be, what it takes and what is found in it.</summary>
public sealed class RebuildBuildingPanelView : Component
{
    private const float COLUMN = 640;

    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly OverworldManager _overworld = null!;
    [Inject] private readonly ModalDialogController _dialogs = null!;
    [Inject] private readonly AudioController _audio = null!;
    [Inject] private readonly HapticFeedbackController _haptics = null!;
    [Inject] private readonly RebuildBuildingPanelSceneController _sceneController = null!;
    [Inject] private readonly ItemInformationCost.Factory _costFactory = null!;
    [Inject] private readonly ItemInformationReward.Factory _rewardFactory = null!;

    private PanelFrame _frame = null!;
    private AddressableImage _picture = null!;
    private LocalisedText _description = null!;
    private Button _rebuildButton = null!;
    private LocalisedText _rebuildLabel = null!;
    private OverworldBuildingData _building = null!;
    private ItemInformationCost[] _costs = [];

    internal SceneObject Costs { get; private set; } = null!;

    internal SceneObject Rewards { get; private set; } = null!;

    public static RebuildBuildingPanelView Build(Canvas canvas)
    {
        var panel = canvas.Object.Add<RebuildBuildingPanelView>();
        var frame = panel._frame = PanelFrame.Build(canvas, title: "", width: 1240, height: 850);
        var house = frame.Body.AddPanel("House", Layout.Fill(0, 0, COLUMN + 24, 0));
        house.AddImage("Glow", "glow", Layout.Top(640, 640).Moved(0, 70)).TakesTaps = false;
        panel._picture = house.AddAddressableImage("Picture", Layout.Top(460, 480).Moved(0, -40));
        panel._description = house.AddText("Description", "", TextStyle.Notice.Fitted(), Layout.BottomStrip(180, margin: 16));

        var column = frame.Body.AddPanel("Deal", Layout.RightStrip(COLUMN));
        panel.Rewards = AddShelf(column, "Rewards", "REWARDS_COLON", Layout.TopStrip(250).Moved(0, -14));
        panel.Costs = AddShelf(column, "Costs", "REBUILD_COST", Layout.TopStrip(296).Moved(0, -280));
        panel._rebuildButton = column.AddTextButton("Rebuild", "REBUILD", ButtonStyle.Primary, Layout.Bottom(440, 112).Moved(0, 12));
        panel._rebuildLabel = panel._rebuildButton.Label!.Object.Get<LocalisedText>()!;
        return panel;
    }

    protected override void OnStart()
    {
        _building = _dataStore.Get<OverworldBuildingData>().Get(_sceneController.BuildingID);
        if (_building is not { RebuildCost: { } cost, RebuildReward: { } reward })
            throw new InvalidOperationException($"{_building.ID} cannot be rebuilt without a cost and a reward.");

        _audio.FireAndForget("event:/SFX/BasicUI/Menu_Open_Generic");
        _frame.Title.SetKeyAndUpdate(_building.Name);
        _description.SetKeyAndUpdate(_building.Description);
        _picture.LoadSpriteAsyncVoid(_building.OrderProfileImageAddress);
        foreach (var item in reward)
            _rewardFactory.Create(item);
        _costs = [.. cost.Select(_costFactory.Create)];

        RefreshButton();
        Observe<ItemChangedHandler>(
            h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => OnItemsChanged());
        _rebuildButton.OnClicked += Rebuild;
    }

    protected override void OnDestroyed() => _audio.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");

    private static SceneObject AddShelf(SceneObject column, string name, string caption, Layout layout)
    {
        var card = column.AddImage(name, "ui-card", layout);
        card.AddText("Caption", caption, TextStyle.Subheading.OneLine(), Layout.TopStrip(56, margin: 24).Moved(0, -8));
        var items = card.AddPanel("Items", Layout.Fill(16, 58, 16, 16));
        items.Add(new LineLayout { Spacing = 24, Align = new(0.5f) });
        return items;
    }

    private void OnItemsChanged()
    {
        // Paying would turn the whole panel red while it leaves.
        if (_frame.IsClosing)
            return;

        RefreshButton();
        foreach (var cost in _costs)
            cost.Refresh(refreshDelay: 0);
    }

    private void RefreshButton()
    {
        _rebuildButton.Interactable = _overworld.CanAffordRebuild(_building.ID);
        _rebuildLabel.SetKeyAndUpdate(_rebuildButton.Interactable ? "REBUILD" : "MISSING_ITEMS");
    }

    private void Rebuild()
    {
        if (_frame.IsClosing)
            return;

        _frame.RequestClose();
        _audio.FireAndForget("event:/SFX/BasicUI/Button_Generic");
        _haptics.PlayHapticPatternPreset(HapticPreset.SoftImpact);
        if (_overworld.CanAffordRebuild(_building.ID))
        {
            _dialogs.AddDialogStash(OverworldManager.SEQUENCE_STASH);
            _overworld.SetRebuildLocationForAnimation(_building.UpgradeTokenID!, _building.ID);
        }

        _overworld.RebuildBuildingViaRebuildUI(_building.ID);
    }
}
