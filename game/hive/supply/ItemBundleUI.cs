using System.Numerics;
using Amberlea.HUD;
using Amberlea.Tutorials;

namespace Amberlea.Hive;

/// <summary>The strip of bundles that wait for the table: honey, seeds, then the stored ones. A tap pours one.</summary>
public sealed class ItemBundleUI : Component
{
    private const int COLUMNS = 2;
    private const float GAP = 6;
    private const float FRAME = 22;
    private const float WIDTH = (COLUMNS * ItemBundlePortrait.WIDTH) + GAP + (2 * FRAME);
    private const float OFF_SCREEN_X = WIDTH + 40;
    private const float TUTORIAL_PANEL_ASIDE_X = -380;

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly ItemBundlePortrait.Factory _portraitFactory = null!;
    [Inject] private readonly TutorialManager _tutorialManager = null!;
    [Inject] private readonly TutorialHUDSceneController _tutorialHUD = null!;
    [Inject] private readonly HiveManager _hiveManager = null!;
    [Inject] private readonly HapticFeedbackController _haptics = null!;
    [Inject] private readonly MergeGridController _table = null!;
    [Inject] private readonly MergeGridView _tableView = null!;
    [Inject] private readonly CameraController _cameraController = null!;
    [Inject] private readonly FloatingHelpTextUI.Factory _helpTextFactory = null!;
    private readonly Dictionary<ID, ItemBundlePortrait> _allBundleIcons = [];
    private UiRect _movementHolder = null!;
    private UiRect _panel = null!;
    private TutorialPanel? _tutorialPanel;
    private FloatingHelpTextUI? _helpText;
    private (bool Honey, bool Seeds) _shownReady;

    internal SceneObject Portraits { get; private set; } = null!;

    private (bool Honey, bool Seeds) Ready => (_hiveManager.IsHoneyBundleReady, _hiveManager.IsSeedsBundleReady);

    public static ItemBundleUI Build(Canvas canvas)
    {
        var strip = canvas.Object.Add<ItemBundleUI>();
        strip._movementHolder = (UiRect)canvas.AddPanel("Place", HUDPlaces.RightPanel).AddPanel("Holder", Layout.Fill()).Transform;
        strip._panel = strip._movementHolder.AddImage("Bundles", "ui-panel", Layout.TopRight(WIDTH, 200)).Rect;
        var cells = new Vector2(ItemBundlePortrait.WIDTH, ItemBundlePortrait.HEIGHT);
        strip.Portraits = strip._panel
            .AddScrollGrid("List", cells, Layout.Fill(FRAME - 1, FRAME, FRAME - 1, FRAME + 6), GAP).Content.Object;
        return strip;
    }

    public Task AnimateOutAsync()
    {
        Tweens.Kill(_movementHolder);
        return Await(_movementHolder.SlideXTo(OFF_SCREEN_X, 0.15, Ease.InQuad));
    }

    /// <summary>Brings the portraits in step with the hive. Those that stay are kept for a quick second tap.</summary>
    public void Refresh()
    {
        var stored = _hiveManager.ProcessedItemBundleDataList.GroupBy(bundle => bundle.BundleID).ToList();
        foreach (var (bundleID, portrait) in _allBundleIcons.ToList())
        {
            if (!HiveManager.IsGenerated(bundleID) && !stored.Exists(group => group.Key == bundleID) && _allBundleIcons.Remove(bundleID))
                portrait.Object.Destroy();
        }

        _shownReady = Ready;
        ShowGenerated(_hiveManager.HoneyProcessedItemBundleData, _shownReady.Honey);
        ShowGenerated(_hiveManager.SeedsProcessedItemBundleData, _shownReady.Seeds);
        foreach (var group in stored.Where(group => !HiveManager.IsGenerated(group.Key)))
            Show([.. group], isReady: true);
        _panel.Object.Active = _hiveManager.MergeTableUnlocked;
        FitPanel();
    }

    public void AddToMergeTable(ID bundleID)
    {
        _haptics.PlayHapticPatternPreset(HapticPreset.MediumImpact);
        if (_table.GetEmptyCellCount() == 0)
            ShowHelpText();
        if (_allBundleIcons.TryGetValue(bundleID, out var portrait))
            _tableView.BundleItemsSpawnPoint = _cameraController.ScreenToWorldPoint(portrait.Transform.Position.AsVector2());

        // Honey and seeds can be bought too, and then wait beside those that the hive gathers.
        var isStored = _hiveManager.OpenStoredBundle(bundleID);
        if (!isStored && bundleID == HiveManager.HONEY_BUNDLE_ID)
            _hiveManager.GiveHoneyBundle();
        else if (!isStored && bundleID == HiveManager.SEEDS_BUNDLE_ID)
            _hiveManager.GiveSeedsBundle();
        Refresh();
    }

    protected override void OnStart()
    {
        Refresh();
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, _, _) => Refresh());
        Observe(h => _hiveManager.OnHoneyBundleOpened += h, h => _hiveManager.OnHoneyBundleOpened -= h, Refresh);
        Observe(h => _hiveManager.OnSeedBundleOpened += h, h => _hiveManager.OnSeedBundleOpened -= h, Refresh);
        _movementHolder.AnchoredPosition = new(OFF_SCREEN_X, 0);
        _movementHolder.SlideXTo(0, 0.25, Ease.OutQuad).After(0.2);
    }

    protected override void OnFrame(float delta)
    {
        if (_shownReady != Ready)
            Refresh();
        MoveTutorialPanelAside();
    }

    protected override void OnResized() => FitPanel();

    protected override void OnDestroyed()
    {
        if (_tutorialPanel.Exists())
            _tutorialPanel.MovePanelBack();
    }

    private void ShowHelpText()
    {
        if (_helpText.Exists())
            _helpText.Object.Destroy();
        _helpText = _helpTextFactory.Create(_panel.Object, Vector3.Zero, 0);
    }

    private void ShowGenerated(ProcessedItemBundleModel gathered, bool isGathered)
    {
        var stored = _hiveManager.ProcessedItemBundleDataList.Where(bundle => bundle.BundleID == gathered.BundleID).ToList();
        if (isGathered || stored.Count == 0)
            stored.Insert(0, gathered);
        Show(stored, isReady: isGathered || stored[0] != gathered);
    }

    private void Show(List<ProcessedItemBundleModel> bundles, bool isReady)
    {
        var bundleID = bundles[0].BundleID;
        if (!_allBundleIcons.TryGetValue(bundleID, out var portrait))
        {
            _allBundleIcons[bundleID] = portrait = _portraitFactory.Create(new(bundleID, bundles.Count));
            portrait.AddToMergeTableClicked += AddToMergeTable;
        }

        portrait.Show(bundles.Count, isReady);
        portrait.SetNextRewardIcon(bundles.LastOrDefault(bundle => bundle.IsPartiallyOpened)?.PeekNextItemID());
    }

    /// <summary>As high as its rows, and scrolled when there are more than fit.</summary>
    private void FitPanel()
    {
        var rows = (_allBundleIcons.Count + COLUMNS - 1) / COLUMNS;
        _panel.Height = Math.Min(_movementHolder.Height, (rows * (ItemBundlePortrait.HEIGHT + GAP)) + (2 * FRAME) + 2);
    }

    /// <summary>The main tutorial's card lies where the strip is. Each step may bring a new card.</summary>
    private void MoveTutorialPanelAside()
    {
        if (!_tutorialManager.IsMainTutorialActive || _tutorialHUD.GetCurrentActivePanel() is not { IsMovedAway: false } panel)
            return;

        _tutorialPanel = panel;
        panel.MovePanelAway(TUTORIAL_PANEL_ASIDE_X);
    }
}
