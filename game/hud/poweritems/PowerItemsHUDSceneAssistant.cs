using Amberlea.Garden;
using Amberlea.Levels;
using Amberlea.Overworld;
using Amberlea.Tutorials;

namespace Amberlea.HUD;

/// <summary>The strip from which power items are dragged into the world: a slot for each that is held and of use here.</summary>
public sealed class PowerItemsHUDSceneAssistant : HUDSceneAssistant
{
    public static readonly ID WATER_ITEM_ID = new("ITEM_001");
    public static readonly ID HURRY_PLANTS_ITEM_ID = new("ITEM_HURRY_PLANTS");
    public static readonly ID FAST_NECTAR_ITEM_ID = new("ITEM_FAST_NECTAR");
    public static readonly ID PICKAXE_ITEM_ID = new("ITEM_034");
    public static readonly ID AXE_ITEM_ID = new("ITEM_036");
    public static readonly ID SHEARS_ITEM_ID = new("ITEM_035");
    public static readonly ID HURRY_EXPEDITIONS_ITEM_ID = new("ITEM_HURRY_EXPEDITIONS");

    private const double QUICK_DOUBLE_TAP_THRESHOLD = 1;
    private const double GUIDANCE_RECHECK_SECONDS = 1.5;
    private const int LEVEL_TO_STOP_SHEARS_GUIDANCE = 6;
    private const float ONSCREEN_Y = 80;
    private const float SLIDE_DURATION = 0.2f;
    private const float ARROW_FADE_DURATION = 0.25f;

    private static readonly ID[] GARDEN_POWER_ITEMS =
        [WATER_ITEM_ID, HURRY_PLANTS_ITEM_ID, FAST_NECTAR_ITEM_ID, PICKAXE_ITEM_ID, AXE_ITEM_ID, SHEARS_ITEM_ID];

    private static readonly ID[] OVERWORLD_POWER_ITEMS = [HURRY_EXPEDITIONS_ITEM_ID];

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly PowerItemsHUDSceneController _selection = null!;
    [Inject] private readonly GardenSceneController _garden = null!;
    [Inject] private readonly OverworldSceneController _overworld = null!;
    [Inject] private readonly GardenPlacementMenuSceneController _editMenu = null!;
    [Inject] private readonly OverworldRidazadazStatusHUDSceneController _townList = null!;
    [Inject] private readonly OverworldStatusHUDSceneController _tripList = null!;
    [Inject] private readonly PowerItemsHUDItem.Factory _slotFactory = null!;
    [Inject] private readonly TutorialManager _tutorials = null!;
    [Inject] private readonly MilestoneManager _milestones = null!;
    [Inject] private readonly IClock _clock = null!;
    private readonly List<PowerItemsHUDItem> _slots = [];

    private Image _guidanceArrow = null!;
    private SceneObject _arrowHolder = null!;
    private PowerItemTipPanel _tipPanel = null!;
    private Tween? _recheckGuidance;
    private double? _lastNoActionTap;

    /// <summary>Holds the slots.</summary>
    public Image Tray { get; private set; } = null!;

    private SceneController[] Menus => [_editMenu, _townList, _tripList];

    protected override void Build(SceneObject holder)
    {
        Tray = holder.AddImage("PowerItems", "power-tray", HUDPlaces.BottomStrip.About(0.5f, 0.5f));
        Tray.Object.Add(new LineLayout { Padding = new(30, 5), Align = new(0.5f) });
        Tray.Object.Add(new SizeFitter { FitsHeight = false });
        Tray.Enabled = false;

        _arrowHolder = holder.AddPanel("Guidance", Layout.Bottom(0, 0).Moved(0, 205));
        _guidanceArrow = _arrowHolder.AddImage("Arrow", "ui-help-arrow", Layout.Centre(96, 84));
        _guidanceArrow.Transform.LocalRotation = -90;
        _guidanceArrow.Enabled = _guidanceArrow.TakesTaps = false;
        _tipPanel = PowerItemTipPanel.Build(holder, _guidanceArrow);
    }

    protected override void OnStart() => SetUpAsync().Forget();

    protected override void OnAfterFrame()
    {
        if (!_guidanceArrow.Enabled)
            return;

        // It points at the shears, which are what the guidance is about, or else at the middle.
        var shears = _slots.Find(static slot => slot.ItemID == SHEARS_ITEM_ID && slot.Object.Active);
        _arrowHolder.Transform.Position = _arrowHolder.Transform.Position with { X = (shears?.Transform ?? Tray.Transform).Position.X };
        _guidanceArrow.Rect.AnchoredPosition = new(0, 12 * (float)Math.Sin(_clock.GameSeconds * 5));
    }

    protected override void OnDestroyed() => _selection.ClearPowerItemSelection();

    private async Task SetUpAsync()
    {
        await Await(_inventory.InitialisationAwaiter);
        foreach (var itemID in _garden.IsLoadingOrLoaded ? GARDEN_POWER_ITEMS : _overworld.IsLoadingOrLoaded ? OVERWORLD_POWER_ITEMS : [])
        {
            var slot = _slotFactory.Create(itemID);
            slot.OnItemTapBegin += OnPowerItemSelected;
            slot.OnItemTapEnd += OnPowerItemUnselected;
            slot.OnNoActionTap += OnNoActionTap;
            _slots.Add(slot);
        }

        RefreshPowerItemIcons();
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, itemID, _, _) =>
        {
            if (_slots.Exists(slot => slot.ItemID == itemID))
                RefreshPowerItemIcons();
        });
        foreach (var menu in Menus)
        {
            Observe(h => menu.OnSceneLoaded += h, h => menu.OnSceneLoaded -= h, RefreshPanelDisplayState);
            Observe(h => menu.OnSceneUnloaded += h, h => menu.OnSceneUnloaded -= h, RefreshPanelDisplayState);
        }

        ArmHidingRules();
    }

    private void RefreshPowerItemIcons()
    {
        foreach (var slot in _slots)
            slot.Refresh();
        Tray.Enabled = _slots.Exists(slot => slot.Object.Active);
        RefreshGuidanceArrow(tapped: null);
    }

    private void RefreshPanelDisplayState()
    {
        var isWanted = _arrowHolder.Active = !Array.Exists(Menus, menu => menu.IsLoaded);
        Tweens.Kill(Tray.Transform);
        if (isWanted)
        {
            Tray.Object.Active = true;
            Tray.SlideYTo(ONSCREEN_Y, SLIDE_DURATION, Ease.OutCubic);
            return;
        }

        _tipPanel.AnimateOut();
        Tray.SlideYTo(-ONSCREEN_Y, SLIDE_DURATION, Ease.InCubic).OnCompleted(() => Tray.Object.Active = false);
    }

    private void OnPowerItemSelected(PowerItemsHUDItem slot)
    {
        _selection.PowerItemSelected(slot.ItemID);
        _tipPanel.HandlePowerItemSelected();
    }

    private void OnPowerItemUnselected(PowerItemsHUDItem slot)
    {
        // The player may have the next item in hand before the last one's copy has gone.
        if (Object.IsEnding || _selection.CurrentlySelectedPowerItem != slot.ItemID)
            return;

        _selection.PowerItemUnselected(slot.ItemID);
        _tipPanel.HandlePowerItemUnselected(slot.ItemID, overrideArrowState: false);
    }

    private void OnNoActionTap(PowerItemsHUDItem slot)
    {
        var isQuickDoubleTap = _clock.SecondsSinceStart - _lastNoActionTap < QUICK_DOUBLE_TAP_THRESHOLD;
        _lastNoActionTap = _clock.SecondsSinceStart;
        RefreshGuidanceArrow(slot, isQuickDoubleTap);
    }

    private void RefreshGuidanceArrow(PowerItemsHUDItem? tapped, bool isQuickDoubleTap = false)
    {
        var hasShearsEarly = _inventory.HasAny(SHEARS_ITEM_ID) && _milestones.PlayerLevel < LEVEL_TO_STOP_SHEARS_GUIDANCE;
        var isWanted = Tray.Enabled && (hasShearsEarly || isQuickDoubleTap || _tutorials.IsMainTutorialActive);
        if (!_guidanceArrow.Enabled)
        {
            if (isWanted)
                ShowGuidanceArrow(tapped);
            return;
        }

        if (tapped is not null)
            _tipPanel.HandlePowerItemUnselected(tapped.ItemID, overrideArrowState: true);
        if (isWanted)
            return;

        Tweens.Kill(_guidanceArrow);
        _guidanceArrow.FadeTo(0, ARROW_FADE_DURATION).OnCompleted(() => _guidanceArrow.Enabled = false);
    }

    private void ShowGuidanceArrow(PowerItemsHUDItem? tapped)
    {
        _tipPanel.AnimateOut();
        _lastNoActionTap = null;
        Tweens.Kill(_guidanceArrow);
        (_guidanceArrow.Enabled, _guidanceArrow.Alpha) = (true, 0);
        _guidanceArrow.FadeTo(1, ARROW_FADE_DURATION);
        _recheckGuidance?.Kill();
        _recheckGuidance = Tweens.Call(this, GUIDANCE_RECHECK_SECONDS, () => RefreshGuidanceArrow(tapped));
    }
}

[Scene("PowerItemsHUDScene")]
public sealed class PowerItemsHUDScene : HUDScene<PowerItemsHUDSceneAssistant>
{
    private PowerItemsHUDSceneAssistant _strip = null!;
    private Canvas _dragged = null!;

    public override void Build(Scene scene)
    {
        base.Build(scene);
        _strip = scene.Find<PowerItemsHUDSceneAssistant>()!;
        _dragged = scene.AddCanvas("Dragged", CanvasOrder.DRAGGED);
    }

    public override void Bind(Bindings bindings)
    {
        bindings.Bind<PowerItemRules>();
        bindings.Factory<PowerItemsHUDItem.Factory>().From(_strip.Tray.Object, PowerItemsHUDItem.Build);
        bindings.Factory<PowerItemsHUDDraggableItem.Factory>().From(_dragged.Object, PowerItemsHUDDraggableItem.Build);
    }
}
