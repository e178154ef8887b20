using System.Numerics;
using Amberlea.Bees;
using Amberlea.HUD;
using Amberlea.Levels;
using Amberlea.Tutorials;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Garden;

/// <summary>The edit menu's panel: the player's seedlings and decorations on two tabs.</summary>
public sealed class GardenPlacementView : Component, IPanel
{
    private const int LEVEL_TO_STOP_SHOWING_GUIDENCE_ARROW = 6;
    private const float TUTORIAL_PANEL_ASIDE = -370;
    private const float TAB_HEIGHT = 100;

    private static readonly Vector2 LEAF_OFFSCREEN_POSITION = new(520, 0);

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly MilestoneManager _milestoneManager = null!;
    [Inject] private readonly AudioController _audio = null!;
    [Inject] private readonly TutorialManager _tutorials = null!;
    [Inject] private readonly TutorialHUDSceneController _tutorialHUD = null!;
    [Inject] private readonly GardenPlacementMenuInputHandler _inputHandler = null!;
    [Inject] private readonly GridViewHighlighter _highlighter = null!;
    [Inject] private readonly GardenGridEntityListController _garden = null!;
    [Inject] private readonly GardenGridEntityViewListController _views = null!;
    [Inject] private readonly BaseTileGridView _gridView = null!;
    [Inject] private readonly FootprintDataProvider _footprints = null!;
    [Inject] private readonly CameraController _camera = null!;
    [Inject] private readonly BeeViewListControllerBase _bees = null!;
    [Inject] private readonly OffScreenIndicatorPanel _offScreenIndicators = null!;
    [Inject] private readonly PlaceableEntityMenuItem.Pool _menuItemPool = null!;
    [Inject] private readonly ItemToolTip.Factory _itemTooltipFactory = null!;
    private readonly Dictionary<ID, PlaceableEntityMenuItem> _menuItems = [];

    private UIAnimator _uiAnimator = null!;
    private Group _group = null!;
    private UiRect _panel = null!;
    private ButtonTabInventoryCategoryType[] _tabs = null!;
    private LocalisedText _title = null!;
    private SceneObject _seedlingEmptyDisplay = null!;
    private SceneObject _decorationEmptyDisplay = null!;
    private SceneObject _softGuidanceArrow = null!;
    private UiRect _leafDisplay = null!;
    private Group _placementHelper = null!;
    private int _currentTabIndex;
    private ItemToolTip? _currentTooltip;
    private TutorialPanel? _tutorialPanel;

    public event Action? OnCloseRequested;

    public ScrollView ScrollView { get; private set; } = null!;

    public SceneObject TooltipPosition { get; private set; } = null!;

    public bool IsClosing { get; private set; }

    public GridEntityView? SelectedEntityView => _inputHandler.SelectedEntityView;

    private InventoryCategoryType CurrentCategory => _tabs[_currentTabIndex].InventoryCategoryType;

    public static GardenPlacementView Build(Canvas canvas)
    {
        var view = canvas.Object.Add<GardenPlacementView>();
        var holder = canvas.AddPanel("Holder", Layout.Fill());
        view._group = holder.Add<Group>();
        view._uiAnimator = canvas.Object.Add(new UIAnimator
        {
            ParentCanvas = canvas,
            MovementHolder = (UiRect)holder.Transform,
            AnimationInType = AnimationIn.FromRight,
            AnimationOutType = AnimationOut.ToRight,
        });

        var panel = holder.AddPanel("Panel", HUDPlaces.EditMenu);
        view._panel = (UiRect)panel.Transform;
        view._leafDisplay = (UiRect)panel.AddPanel("Leaf", Layout.Fill()).Transform;
        view._leafDisplay.AddImage("Sprig", "placement-leaf", Layout.BottomLeft(0, 0).Moved(-104, -6)).TakesTaps = false;
        view._tabs =
        [
            AddTab(InventoryCategoryType.Flower, "PLACEMENT_SEEDLINGS", "icon-leaf", x: 24),
            AddTab(InventoryCategoryType.Decoration, "PLACEMENT_DECORATIONS", "DECORATION_002", x: 140),
        ];

        var paper = panel.AddImage("Paper", "ui-panel", Layout.Fill(0, TAB_HEIGHT - 14, 0, 0));
        view._title = paper.AddText("Title", "", TextStyle.Heading.OneLine(), Layout.TopStrip(56, margin: 50).Moved(0, -26));
        var cells = new GridLayout { CellSize = PlaceableEntityMenuItem.SIZE, Spacing = new(4), Align = new(0, 1) };
        view.ScrollView = paper.AddList("Palette", Layout.Fill(22, 86, 22, 34), cells);
        view._seedlingEmptyDisplay = AddEmptyDisplay("placement-no-seedlings", "PLACEMENT_NO_SEEDLINGS");
        view._decorationEmptyDisplay = AddEmptyDisplay("placement-no-decorations", "PLACEMENT_NO_DECORATIONS");
        panel.AddButton("Close", "", ButtonStyle.Of("ui-round"), Layout.TopRight(84, 84).Moved(0, -2)).OnClicked += view.RequestClose;
        panel.At("Close")!.AddImage("Cross", "icon-close", Layout.Centre(44, 44).Moved(0, 2));
        panel.Add(new BackNavigationComponent { BackEvent = view.RequestClose });

        view.TooltipPosition = panel.AddPanel("Tooltip", Layout.TopLeft(0, 0).Moved(-175, -290));
        view._softGuidanceArrow = paper.AddPanel("Guidance", Layout.TopLeft(0, 0).Moved(90, -180));
        view._softGuidanceArrow.AddImage("Hand", "ui-hint-hand", Layout.TopLeft(86, 94)).TakesTaps = false;

        var helper = canvas.AddText("Helper", "PLACEMENT_HELPER", TextStyle.Outlined.OneLine(), HUDPlaces.BottomStrip);
        view._placementHelper = helper.Object.Add(new Group());
        helper.Object.Active = false;
        return view;

        ButtonTabInventoryCategoryType AddTab(InventoryCategoryType category, string name, string icon, float x) =>
            ButtonTabInventoryCategoryType.Build(panel, category, name, icon, Layout.TopLeft(112, TAB_HEIGHT).Moved(x, -6));

        SceneObject AddEmptyDisplay(string picture, string text)
        {
            var display = paper.AddPanel("Empty", Layout.Centre(270, 420).Moved(0, 60));
            display.AddImage("Picture", picture, Layout.Top(0, 0));
            display.AddText("Text", text, TextStyle.Body.At(0.5f, 1).In(Palette.INK_SOFT), Layout.Fill(0, 200, 0, 0));
            display.Active = false;
            return display;
        }
    }

    /// <param name="area">In pixels of the window.</param>
    public bool IsOverPanel(Rect area) => _panel.WorldRect.Overlaps(area);

    public bool IsOverPanel(Vector2 screenPosition) => _panel.Contains(screenPosition);

    public Task AnimateOutAsync()
    {
        IsClosing = true;
        _group.TakesTaps = false;
        _audio.FireAndForget("event:/SFX/BasicUI/Menu_Close_Generic");
        _highlighter.IsTileRendererEnabled = false;
        _highlighter.Hide();
        MoveTutorialPanelBack();
        Tweens.Kill(_leafDisplay);
        _leafDisplay.SlideTo(LEAF_OFFSCREEN_POSITION, _uiAnimator.AnimateOutDuration, Ease.InQuart);
        return _uiAnimator.AnimateOutAsync();
    }

    protected override void OnStart()
    {
        _leafDisplay.AnchoredPosition = LEAF_OFFSCREEN_POSITION;
        _uiAnimator.SetToInitialSizeOrPosition(setBoth: false);
        Open();
    }

    /// <summary>The tutorial's card stands where the panel does, and a new one may come at any time.</summary>
    protected override void OnFrame(float delta)
    {
        if (IsClosing || !_tutorials.IsMainTutorialActive)
            return;

        if (!_tutorialPanel.Exists())
            _tutorialPanel = _tutorialHUD.GetCurrentActivePanel();
        if (_tutorialPanel is not { IsMovedAway: false })
            return;

        _tutorialPanel.MovePanelAway(TUTORIAL_PANEL_ASIDE);
        _tutorialHUD.TryGetTutorialHUDSceneAssistant()?.AnchorPanelToScreenTop();
    }

    protected override void OnDestroyed()
    {
        _offScreenIndicators.ShowAllIndicators();
        _bees.SetBeesVisibility(true);
        _views.SetFlowerEffectsVisibility(true);
    }

    private void RequestClose() => OnCloseRequested?.Invoke();

    private void Open()
    {
        if (IsClosing)
            return;

        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, OnItemChanged);
        Observe(h => _inputHandler.OnEntityDragged += h, h => _inputHandler.OnEntityDragged -= h, OnEntityDragged);
        foreach (var (index, tab) in _tabs.Index())
        {
            tab.Setup(index);
            tab.OnClick += HandleTabTapped;
        }

        _highlighter.IsTileRendererEnabled = true;
        _highlighter.Setup();
        ShowTab(0);
        _offScreenIndicators.HideAllIndicators();
        _bees.SetBeesVisibility(false);
        _views.SetFlowerEffectsVisibility(false);
        _uiAnimator.AnimateIn();
        _leafDisplay.SlideTo(Vector2.Zero, 0.6, Ease.OutQuart);
        WaveGuidanceArrow();
        _placementHelper.Object.Active = !_tutorials.IsMainTutorialActive && !_garden.Model.HasMovedEntity
            && _views.GetAvailablePlantingTiles([]);
    }

    /// <summary>A hand that carries the first entry out to where it fits, again and again.</summary>
    private void WaveGuidanceArrow()
    {
        var hand = _softGuidanceArrow.Find<Image>(inactiveToo: true)!;
        Vector2Int? cell = null;
        Tweens.Sequence(hand)
            .Call(() => (hand.Rect.AnchoredPosition, hand.Color, cell) = (Vector2.Zero, Color.White.WithAlpha(0), FindCellForFirstEntry()))
            .Append(Tweens.Number(hand, () => 0, alpha => hand.Color = Color.White.WithAlpha(alpha), 1, 0.25))
            .Append(Tweens.Number(hand, () => 0, MoveHand, 1, 1.1, Ease.InOutSine))
            .Append(Tweens.Number(hand, () => 1, alpha => hand.Color = Color.White.WithAlpha(alpha), 0, 0.25))
            .Interval(0.9)
            .RepeatForever();

        // The player may move the garden or resize the window meanwhile.
        void MoveHand(float way)
        {
            var start = _softGuidanceArrow.Transform.Position.AsVector2();
            hand.Rect.Position = new(cell is { } target ? Vector2.Lerp(start, PlaceOnScreen(target), way) : start, 0);
        }
    }

    /// <returns>The cell nearest to the middle of the screen; one that a picture covers only if there is no other.</returns>
    private Vector2Int? FindCellForFirstEntry()
    {
        if (!_softGuidanceArrow.Active || !_footprints.TryGet(_menuItems.Keys.First(), out var footprint))
            return null;

        var (probe, screen) = (new FootprintProbe(_gridView, _views, _highlighter), Object.Runtime.Screen.SafeArea);
        return _gridView.AllPositionsWithin
            .Where(cell => probe.Fits(footprint, cell) && PlaceOnScreen(cell) is var place && screen.Contains(place) && !IsOverPanel(place))
            .Select(cell => (Vector2Int?)cell)
            .MinBy(cell => (IsCovered(cell!.Value), Vector2.Distance(PlaceOnScreen(cell.Value), screen.Centre)));
    }

    private bool IsCovered(Vector2Int cell)
    {
        var centre = _gridView.ConvertCellPositionToWorldPosition(cell);
        return _views.GridEntityViews.Values.Any(view => view.Picture.SpriteRenderer.Bounds.Contains(centre));
    }

    private Vector2 PlaceOnScreen(Vector2Int cell) =>
        _camera.WorldToScreenPoint(new(_gridView.ConvertCellPositionToWorldPosition(cell), 0));

    private void HandleTabTapped(int tabIndex)
    {
        if (tabIndex == _currentTabIndex)
            return;

        _audio.FireAndForget("event:/SFX/BasicUI/Button_Generic_Small");
        ShowTab(tabIndex);
        ScrollView.NormalisedPosition = Vector2.UnitY;
    }

    private void ShowTab(int tabIndex)
    {
        _currentTabIndex = tabIndex;
        foreach (var tab in _tabs)
            tab.SetTabActive(tab.TabIndex == tabIndex);
        _title.SetKeyAndUpdate(_tabs[tabIndex].DisplayName);
        RefreshScrollView();
    }

    private void RefreshScrollView()
    {
        DeleteItemTooltip();
        foreach (var entry in _menuItems.Values)
        {
            entry.OnItemTapped -= HandleItemTapped;
            entry.OnItemDragStarted -= HandleItemDragStart;
            _menuItemPool.Despawn(entry);
        }

        _menuItems.Clear();
        foreach (var itemID in SortMenuItems(CurrentCategory, _inventory.GetItems(CurrentCategory).Keys))
        {
            var entry = _menuItems[itemID] = _menuItemPool.Spawn(itemID, ScrollView);
            entry.OnItemTapped += HandleItemTapped;
            entry.OnItemDragStarted += HandleItemDragStart;
        }

        _seedlingEmptyDisplay.Active = _menuItems.Count == 0 && CurrentCategory == InventoryCategoryType.Flower;
        _decorationEmptyDisplay.Active = _menuItems.Count == 0 && CurrentCategory == InventoryCategoryType.Decoration;
        _softGuidanceArrow.Active = _milestoneManager.PlayerLevel < LEVEL_TO_STOP_SHOWING_GUIDENCE_ARROW
            && _inventory.GetItems(InventoryCategoryType.Flower).Count > 0 && _menuItems.Count > 0;
    }

    /// <summary>Event crops, flowers, crops and shrubs; within those, and among decorations, the commonest first.</summary>
    private IEnumerable<ID> SortMenuItems(InventoryCategoryType category, IEnumerable<ID> items) =>
        category == InventoryCategoryType.Flower
            ? items.Select(_dataStore.Get<FlowerData>().Get)
                .OrderBy(plant => plant is { Group: FlowerGroup.CROP, IsEventTransientCrop: true } ? 0 : (int)plant.Group)
                .ThenBy(plant => (plant.Rarity, plant.ID))
                .Select(plant => plant.ID)
            : items.OrderBy(item => (_dataStore.Get<DecorationData>().Get(item).Rarity, item));

    private void OnItemChanged(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount)
    {
        if (category != CurrentCategory)
            Array.Find(_tabs, tab => tab.InventoryCategoryType == category)?.SetTabActive(false);
        else if (newAmount > 0 && _menuItems.TryGetValue(itemID, out var entry))
            entry.UpdateQuantityText();
        else
            RefreshScrollView();
    }

    private void HandleItemTapped(PlaceableEntityMenuItem entry)
    {
        if (_tutorials.IsMainTutorialActive)
            return;

        var wasSelected = _currentTooltip?.ItemID == entry.ItemID;
        DeleteItemTooltip();
        if (wasSelected)
            return;

        _currentTooltip = _itemTooltipFactory.Create(entry.ItemID);
        entry.SetSelected(true);
    }

    private void HandleItemDragStart(PlaceableEntityMenuItem entry) => DeleteItemTooltip();

    private void DeleteItemTooltip()
    {
        if (_currentTooltip is null)
            return;

        _menuItems[_currentTooltip.ItemID].SetSelected(false);
        _currentTooltip.Object.Destroy();
        _currentTooltip = null;
    }

    private void OnEntityDragged()
    {
        if (_garden.Model.HasMovedEntity)
            return;

        _garden.Model.HasMovedEntity = true;
        _placementHelper.FadeTo(0, 0.5, Ease.OutQuart).OnCompleted(() => _placementHelper.Object.Active = false);
    }

    private void MoveTutorialPanelBack()
    {
        if (!_tutorialPanel.Exists())
            return;

        _tutorialPanel.MovePanelBack();
        _tutorialHUD.TryGetTutorialHUDSceneAssistant()?.ResetPanelYAnchor();
        _tutorialPanel = null;
    }
}
