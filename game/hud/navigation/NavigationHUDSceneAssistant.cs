using System.Numerics;
using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Levels;
using Amberlea.Overworld;
using Amberlea.Tutorials;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.HUD;

/// <summary>
/// The way between hive, garden and map. The buttons come with the player's level, and a badge tells where something waits.
/// </summary>
public sealed class NavigationHUDSceneAssistant : HUDSceneAssistant
{
    public static readonly ContextID GARDEN_UI_BUTTON_CONTEXTID = new("NavGardenUIButton");
    public static readonly ContextID HIVE_UI_BUTTON_CONTEXTID = new("NavHiveUIButton");
    public static readonly ContextID OVERWORLD_UI_BUTTON_CONTEXTID = new("NavOverworldUIButton");

    private const float BACKING_INSET = 38;

    /// <summary>The tutorial's arrow comes from the left.</summary>
    private static readonly Vector3 ANCHOR_OFFSET = new(-30, 0, 0);

    private static readonly InventoryCategoryType[] KEPT_IN_HIVE =
        [InventoryCategoryType.UpgradeToken, InventoryCategoryType.DiscoveryToken, InventoryCategoryType.ItemBundle];

    [Inject] private readonly GardenSceneController _gardenScene = null!;
    [Inject] private readonly HiveSceneController _hiveScene = null!;
    [Inject] private readonly OverworldSceneController _overworldScene = null!;
    [Inject] private readonly SceneTransitionSceneController _transition = null!;
    [Inject] private readonly GardenPlacementMenuSceneController _placementMenu = null!;
    [Inject] private readonly MergeGridAbilityHUDSceneController _mergeTableTools = null!;
    [Inject] private readonly GardenGridEntityListController _garden = null!;
    [Inject] private readonly NectarCollectionController _nectarBowl = null!;
    [Inject] private readonly HiveManager _hive = null!;
    [Inject] private readonly OverworldManager _overworld = null!;
    [Inject] private readonly ExpeditionManager _expeditions = null!;
    [Inject] private readonly ForestFriendManager _friends = null!;
    [Inject] private readonly MilestoneManager _milestones = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly TutorialManager _tutorials = null!;
    [Inject] private readonly ViewContextListController _anchors = null!;
    [Inject] private readonly AudioController _audio = null!;
    [Inject] private readonly AnalyticsManager _analytics = null!;
    private Image _background = null!;
    private HUDButton _hiveButton = null!;
    private HUDButton _gardenButton = null!;
    private HUDButton _overworldButton = null!;

    protected override Vector2 AsidePosition => new(OFF_SCREEN, 0);

    protected override void Build(SceneObject holder)
    {
        var column = holder.AddPanel("Travel", HUDPlaces.Travel);
        _background = column.AddImage("Backing", "ui-travel", Layout.BottomStrip(height: 1, BACKING_INSET).Moved(0, HUDPlaces.BUTTON / 2));
        _hiveButton = AddButton("Hive", "icon-hive", row: 0);
        _gardenButton = AddButton("Garden", "icon-leaf", row: 1);
        _overworldButton = AddButton("Map", "icon-map", row: 2);
        _background.Object.Active = false;

        HUDButton AddButton(string name, string icon, int row)
        {
            var place = Layout.Bottom(HUDPlaces.BUTTON, HUDPlaces.BUTTON).Moved(0, row * HUDPlaces.BUTTON);
            var button = HUDButton.Build(column, name, icon, place);
            button.SetShown(false);
            return button;
        }
    }

    protected override void OnCreated()
    {
        _hiveButton.OnClicked += () => Travel(_hiveScene, _hiveScene.SwitchToSceneAsync, "GoToHive");
        _gardenButton.OnClicked += () => Travel(_gardenScene, _gardenScene.SwitchToSceneAsync, "GoToGarden");
        _overworldButton.OnClicked += () => Travel(_overworldScene, _overworldScene.SwitchToSceneAsync, "GoToOverworld");
    }

    protected override void OnStart() => StartAsync().Forget();

    protected override SceneController[] GetMutuallyExclusiveSceneControllers() => [_placementMenu, _mergeTableTools];

    private async Task StartAsync()
    {
        RegisterAnchors();
        await Await(_milestones.InitialiseAsync());
        ShowButtons(pops: false);
        Observe<MilestoneManager.OnPlayerLevelChangedHandler>(
            h => _milestones.OnPlayerLevelChanged += h, h => _milestones.OnPlayerLevelChanged -= h, (_, _) => ShowButtons(pops: true));
        _hiveButton.IsPressedIn = _hiveScene.IsLoadingOrLoaded;
        _gardenButton.IsPressedIn = _gardenScene.IsLoadingOrLoaded;
        _overworldButton.IsPressedIn = _overworldScene.IsLoadingOrLoaded;

        await Await(_hive.InitialiseAsync());
        RefreshAttentionBadges();
        Observe<ItemChangedHandler>(h => _inventory.OnItemChanged += h, h => _inventory.OnItemChanged -= h, (_, _, before, now) =>
        {
            if (now > before)
                RefreshAttentionBadges();
        });
        ArmHidingRules();
    }

    private void RegisterAnchors()
    {
        foreach (var category in KEPT_IN_HIVE)
            _hiveButton.Attract(_anchors, category);
        Register(HIVE_UI_BUTTON_CONTEXTID, _hiveButton);
        Register(GARDEN_UI_BUTTON_CONTEXTID, _gardenButton);
        Register(OVERWORLD_UI_BUTTON_CONTEXTID, _overworldButton);

        void Register(ContextID id, HUDButton button) => _anchors.Register(
            id, Object, () => new(button.Transform.Position + (ANCHOR_OFFSET * Transform.WorldScale.Y), isWorldSpace: false));
    }

    private void ShowButtons(bool pops)
    {
        var hasHive = _milestones.PlayerLevel >= MilestoneManager.LEVEL_HIVE_UNLOCKED;
        var hasOverworld = _milestones.PlayerLevel >= MilestoneManager.LEVEL_OVERWORLD_UNLOCKED;
        _hiveButton.SetShown(hasHive, pops);
        _gardenButton.SetShown(hasHive, pops);
        _overworldButton.SetShown(hasOverworld, pops);
        _background.Object.Active = hasHive;
        _background.Rect.Height = (hasOverworld ? 2 : 1) * HUDPlaces.BUTTON;
    }

    private void RefreshAttentionBadges()
    {
        Mark(_overworldButton, () =>
            _overworld.DoesRequireAttention() || _expeditions.DoesRequireAttention() || _friends.DoesRequireAttention());
        Mark(_gardenButton, () => _nectarBowl.DoesRequireAttention() || _garden.DoesRequireAttention());
        Mark(_hiveButton, _hive.DoesRequireAttention);

        static void Mark(HUDButton button, Func<bool> doesSomethingWait) =>
            button.Badge.SetAttentionBadgeLevel(!button.IsPressedIn && doesSomethingWait() ? AttentionLevel.High : AttentionLevel.None);
    }

    private void Travel(SceneController destination, Func<Task> switchToSceneAsync, string analyticsEvent)
    {
        if (destination.IsLoading || _transition.IsLoadingOrLoaded)
            return;

        if (_hiveScene.IsLoaded)
            _audio.FireAndForget("event:/SFX/InsideBuildings/ForestFriend_House_Leave");
        _audio.FireAndForget("event:/SFX/BasicUI/Button_Change_Scene");
        switchToSceneAsync().Forget();
        RefreshAttentionBadges();
        if (_tutorials.IsMainTutorialActive)
            _analytics.LogEvent(analyticsEvent);
    }
}
