using System.Numerics;
using Amberlea.Garden;
using Amberlea.Levels;
using Amberlea.Tutorials;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.HUD;

/// <summary>The trowel, which opens and closes the garden's edit menu. Its bubble counts the seedlings that wait to be planted.</summary>
public sealed class GardenToolsHUDSceneAssistant : HUDSceneAssistant
{
    public static readonly ContextID FLOWER_MODE_UI_BUTTON_CONTEXTID = new("PlaceFlowerUIButton");

    private const int LEVEL_TO_SHOW_TOOLS_BUTTON = 2;
    private const float OPEN_SCALE = 1.12f;
    private const float CLOSE_MARK_X = 84;

    [Inject] private readonly GardenPlacementMenuSceneController _placementMenu = null!;
    [Inject] private readonly MilestoneManager _milestones = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly TutorialManager _tutorials = null!;
    [Inject] private readonly ViewContextListController _anchors = null!;
    [Inject] private readonly AudioController _audio = null!;
    [Inject] private readonly AnalyticsManager _analytics = null!;
    private HUDButton _toolsButton = null!;
    private Image _closeMark = null!;
    private Image _plantCountBubble = null!;
    private Label _plantCountText = null!;

    protected override void Build(SceneObject holder)
    {
        _toolsButton = HUDButton.Build(holder, "Trowel", "icon-build", HUDPlaces.Tool);
        _toolsButton.SetShown(false);
        _closeMark = _toolsButton.AddImage("Close", "ui-round", Layout.Centre(72, 72).Moved(0, -30));
        _closeMark.AddImage("Cross", "icon-close", Layout.Fill(14).Moved(0, 2));
        _closeMark.Transform.LocalScale = Vector3.Zero;
        _plantCountBubble = _toolsButton.AddImage("Seedlings", "ui-count", Layout.TopRight(52, 52).Moved(0, -2).About(0.5f, 0.5f));
        _plantCountText = _plantCountBubble.AddLabel("Count", "", TextStyle.Detail.OneLine(), Layout.Fill(7, 0, 7, 4));
    }

    protected override void OnCreated() => _toolsButton.OnClicked += OnToolsButtonTapped;

    protected override void OnStart() => StartAsync().Forget();

    private async Task StartAsync()
    {
        ShowPlantCount();
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (category, _, _, _) =>
        {
            if (category == InventoryCategoryType.Flower)
                ShowPlantCount();
        });
        Observe<Action>(h => _placementMenu.OnSceneLoaded += h, h => _placementMenu.OnSceneLoaded -= h, OnGardenMenuOpen);
        Observe<Action>(h => _placementMenu.OnAnimateOutStarted += h, h => _placementMenu.OnAnimateOutStarted -= h, OnGardenMenuClosed);
        _anchors.Register(FLOWER_MODE_UI_BUTTON_CONTEXTID, Object, () => new(_toolsButton.Transform.Position, isWorldSpace: false));
        _toolsButton.Attract(_anchors, InventoryCategoryType.Flower);
        _toolsButton.Attract(_anchors, InventoryCategoryType.Decoration);

        await Await(_milestones.InitialiseAsync());
        await Await(_tutorials.InitialiseAsync());
        SetDisplayToolButton(pops: false);
        Observe<MilestoneManager.OnPlayerLevelChangedHandler>(
            h => _milestones.OnPlayerLevelChanged += h,
            h => _milestones.OnPlayerLevelChanged -= h,
            (_, _) => SetDisplayToolButton(pops: true));
        ArmHidingRules();
    }

    private void SetDisplayToolButton(bool pops) => _toolsButton.SetShown(_milestones.PlayerLevel >= LEVEL_TO_SHOW_TOOLS_BUTTON, pops);

    private void ShowPlantCount()
    {
        var count = _inventory.GetItems(InventoryCategoryType.Flower).Values.Sum();
        _plantCountText.Text = $"{count}";
        _plantCountBubble.Object.Active = count > 0;
    }

    private void OnToolsButtonTapped()
    {
        var isOpen = _placementMenu.IsLoaded;
        _audio.FireAndForget(isOpen ? "event:/SFX/BasicUI/Button_Special_Close" : "event:/SFX/BasicUI/Button_Special");
        _audio.FireAndForget(isOpen ? "event:/SFX/BasicUI/Menu_Close_Generic" : "event:/SFX/BasicUI/Menu_Open_Generic");
        (isOpen ? _placementMenu.CloseMenuAsync() : _placementMenu.OpenMenuAsync()).Forget();
    }

    private void OnGardenMenuOpen()
    {
        Animation()
            .Insert(0, _plantCountBubble.ScaleTo(0, 0.1, Ease.InOutQuad))
            .Insert(0, _toolsButton.Icon.ScaleTo(OPEN_SCALE, 0.4, Ease.InOutQuad))
            .Insert(0.1, _closeMark.ScaleTo(1, 0.2, Ease.InOutQuad))
            .Insert(0.1, _closeMark.MoveLocalXTo(CLOSE_MARK_X, 0.3, Ease.InOutQuad));
        if (_tutorials.IsPlantSeedlingsStep)
            _analytics.LogEvent("PlacementModeOpen");
    }

    private void OnGardenMenuClosed()
    {
        Animation()
            .Insert(0.2, _plantCountBubble.ScaleTo(1, 0.1, Ease.InOutQuad))
            .Insert(0, _toolsButton.Icon.ScaleTo(1, 0.3, Ease.InOutQuad))
            .Insert(0, _closeMark.ScaleTo(0, 0.1, Ease.InOutQuad))
            .Insert(0, _closeMark.MoveLocalXTo(0, 0.2, Ease.InOutQuad));
        if (_tutorials.IsPlantSeedlingsStep)
            _analytics.LogEvent("PlacementModeClosed");
    }

    /// <summary>Takes the place of the one that is running.</summary>
    private Sequence Animation()
    {
        Tweens.Kill(this);
        return Tweens.Sequence(this);
    }
}
