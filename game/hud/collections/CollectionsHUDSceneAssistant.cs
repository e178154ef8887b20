using System.Numerics;
using Amberlea.Bees;
using Amberlea.Collection;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Tutorials;

namespace Amberlea.HUD;

/// <summary>The book's button, from the end of the main tutorial on. Its badge tells of unread pages and of chores to claim.</summary>
public sealed class CollectionsHUDSceneAssistant : HUDSceneAssistant
{
    [Inject] private readonly CollectionUIContentSceneController _book = null!;
    [Inject] private readonly CollectionUIInformation _collection = null!;
    [Inject] private readonly BeeListController _bees = null!;
    [Inject] private readonly BeeChoreListController _chores = null!;
    [Inject] private readonly GardenGridEntityListController _garden = null!;
    [Inject] private readonly TutorialManager _tutorials = null!;
    [Inject] private readonly GardenPlacementMenuSceneController _placementMenu = null!;
    [Inject] private readonly MergeGridAbilityHUDSceneController _mergeTableTools = null!;
    [Inject] private readonly FriendGiftingHUDSceneController _friendGiftingHUD = null!;
    [Inject] private readonly ViewContextListController _anchors = null!;
    [Inject] private readonly AudioController _audio = null!;
    private HUDButton _collectionsButton = null!;

    protected override Vector2 AsidePosition => new(-OFF_SCREEN, 0);

    protected override void Build(SceneObject holder)
    {
        _collectionsButton = HUDButton.Build(holder, "Book", "icon-collections", HUDPlaces.Book);
        _collectionsButton.SetShown(false);
        _collectionsButton.OnClicked += OnCollectionsButtonTapped;
    }

    protected override void OnStart() => StartAsync().Forget();

    protected override SceneController[] GetMutuallyExclusiveSceneControllers() => [_placementMenu, _mergeTableTools, _friendGiftingHUD];

    private async Task StartAsync()
    {
        await Await(_tutorials.InitialiseAsync());
        if (_tutorials.MainTutorial is { IsComplete: false } tutorial)
            Observe<Action>(h => tutorial.OnTutorialComplete += h, h => tutorial.OnTutorialComplete -= h, () => ShowButton(pops: true));
        else
            ShowButton(pops: false);

        await Await(_collection.InitialiseAsync());
        await Await(_bees.InitialiseAsync());
        await Await(_chores.InitialiseAsync());
        RefreshAttentionBadge();
        ObserveBadgeCauses();
        ArmHidingRules();
    }

    private void ShowButton(bool pops)
    {
        _collectionsButton.SetShown(true, pops);
        _collectionsButton.Attract(_anchors, InventoryCategoryType.Item);
    }

    private void ObserveBadgeCauses()
    {
        Observe<BeeListController.BeeCreatedHandler>(
            h => _bees.OnBeeCreated += h, h => _bees.OnBeeCreated -= h, _ => RefreshAttentionBadge());
        Observe<BeeListController.BeeAssignedToTaskHandler>(
            h => _bees.OnBeeTaskUpdated += h, h => _bees.OnBeeTaskUpdated -= h, (_, _) => RefreshAttentionBadge());
        Observe<BeeChoreListController.BeeStateChanged>(
            h => _chores.OnBeeRankUp += h, h => _chores.OnBeeRankUp -= h, _ => RefreshAttentionBadge());
        Observe<BeeChoreListController.BeeStateChanged>(
            h => _chores.OnBeeChoreClaimed += h, h => _chores.OnBeeChoreClaimed -= h, _ => RefreshAttentionBadge());
        Observe<Action<ID, string?>>(
            h => _garden.OnEntityDiscovered += h, h => _garden.OnEntityDiscovered -= h, (_, _) => RefreshAttentionBadge());
        Observe<Action>(
            h => _collection.OnEntityIconMarkedAsViewed += h, h => _collection.OnEntityIconMarkedAsViewed -= h, RefreshAttentionBadge);
    }

    private void RefreshAttentionBadge()
    {
        var hasNews = _collection.DoAnyBeesHavesChoresToClaim() || _collection.AreAnyBeesUnviewed() || _collection.AreAnyPlantsUnviewed()
            || _collection.AreAnyFriendsUnviewed() || _collection.AreAnyGuestsUnviewed();
        _collectionsButton.Badge.SetAttentionBadgeLevel(hasNews ? AttentionLevel.High : AttentionLevel.None);
    }

    private void OnCollectionsButtonTapped()
    {
        _audio.FireAndForget("event:/SFX/BasicUI/Button_Special");
        _audio.FireAndForget("event:/SFX/BasicUI/Button_Collections");
        _book.OpenMenuAsync().Forget();
    }
}
