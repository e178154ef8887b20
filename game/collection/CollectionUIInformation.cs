using Amberlea.Bees;
using Amberlea.Cutscenes;
using Amberlea.Events;
using Amberlea.Friends;
using Amberlea.Garden;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Collection;

/// <summary>Remembers what the player has looked at in her book, and tells whether there is anything new in it.</summary>
public sealed class CollectionUIInformation : IGameInitialisationCompleteListener
{
    /// <summary>Raise it with every change of the news page.</summary>
    public const int NEWS_VERSION = 10;

    /// <summary>The star dust for opening a page for the first time.</summary>
    public const int FirstViewXPReward = 5;

    [Inject] private readonly CollectionUIInfoModel _model = null!;
    [Inject] private readonly BeeListController _beeListController = null!;
    [Inject] private readonly BeeChoreListController _beeChoreListController = null!;
    [Inject] private readonly GardenGridEntityListController _gardenGridEntityListController = null!;
    [Inject] private readonly Lazy<ForestFriendManager> _forestFriendManager = null!;
    [Inject] private readonly Lazy<EventDirector> _eventDirector = null!;
    [Inject] private readonly BasicDetailsProvider _basicDetailsProvider = null!;
    [Inject] private readonly InventoryCategoryLookup _inventoryCategoryLookup = null!;
    [Inject] private readonly CutsceneSceneController _cutsceneSceneController = null!;
    [Inject] private readonly ILocalisationProvider _localisationProvider = null!;
    [Inject] private readonly DataStore _dataStore = null!;

    public event Action? OnEntityIconMarkedAsViewed;

    public event Action? OnCutsceneMarkedAsUnlocked;

    public CollectionUIInfoModel Model => _model;

    public int SeenNewsVersion => _model.SeenNewsVersion;

    /// <summary>Ends when all that the questions below look at is there.</summary>
    public async Task InitialiseAsync()
    {
        await _beeChoreListController.InitialiseAsync();
        await _gardenGridEntityListController.InitialiseAsync();
        await _forestFriendManager.Value.InitialiseAsync();
    }

    public void OnGameInitialisationCompleted() => _cutsceneSceneController.OnCutsceneReached += MarkCutsceneAsUnlocked;

    public void MarkIDAsViewed(ID collectionID)
    {
        _model.AllViewedIDs.Add(collectionID);
        OnEntityIconMarkedAsViewed?.Invoke();
    }

    public bool HasIDBeenViewed(ID collectionID) => _model.AllViewedIDs.Contains(collectionID);

    public void MarkCutsceneAsUnlocked(string cutsceneID)
    {
        if (_model.UnlockedCutsceneIDs.Add(cutsceneID))
            OnCutsceneMarkedAsUnlocked?.Invoke();
    }

    public bool HasCutsceneBeenUnlocked(string cutsceneID) => _model.UnlockedCutsceneIDs.Contains(cutsceneID);

    public void MarkNewsAsViewed() => _model.SeenNewsVersion = NEWS_VERSION;

    public string GetLocalisedChoreText(BeeChoreData beeChoreData) =>
        new ChoreTexts(_localisationProvider, _basicDetailsProvider, _dataStore).GetLocalisedChoreText(beeChoreData);

    public bool DoAnyBeesHavesChoresToClaim() => _beeListController.AllBees.Values.Any(_beeChoreListController.DoesBeeHaveChoresToClaim);

    public bool AreAnyBeesUnviewed() => _beeListController.AllBees.Values.Any(bee => !HasIDBeenViewed(bee.BeeModel.EntityID));

    public bool AreAnyPlantsUnviewed() =>
        _gardenGridEntityListController.DiscoveredEntitiesIDs.Any(id => IsPlant(id) && !HasIDBeenViewed(id));

    public bool AreAnyFriendsUnviewed() =>
        _forestFriendManager.Value.ForestFriendCollection.Keys.Any(id => IsFriendRevealed(id) && !HasIDBeenViewed(id));

    public bool AreAnyGuestsUnviewed() => GuestCollectionData.GuestLookup.Keys.Any(id => IsGuestDiscovered(id) && !HasIDBeenViewed(id));

    /// <summary>The player has found the friend's home, and has met her too.</summary>
    public bool IsFriendRevealed(ID friendID) =>
        _forestFriendManager.Value.IsForestFriendDiscovered(friendID)
        && _forestFriendManager.Value.GetFriendshipLevelForForestFriend(friendID) > 0;

    public bool IsGuestDiscovered(ID guestID)
    {
        var events = _eventDirector.Value;
        if (guestID == GuestCollectionData.GUEST_SHIPMENT_EVENT_CHARACTER)
            return events.ShipmentEventControllers.Values.Any(shipment => shipment.Model.WasFirstOpened)
                || events.Model.History.ShipmentEventCount > 0;

        // Saves that are older than the history's note of her know her by the page that the player has opened.
        if (guestID == GuestCollectionData.GUEST_ITEMSNAIL_CHARACTER)
            return events.SnailEventController is { Model.HasVisited: true } || events.Model.History.HasMetSnail
                || HasIDBeenViewed(guestID);
        if (guestID == GuestCollectionData.GUEST_HC_CHARACTER)
            return true;

        throw new ArgumentException($"ID ({guestID}) has not been set up to be used by {nameof(TabContentsRowGuests)}", nameof(guestID));
    }

    private bool IsPlant(ID id) =>
        _inventoryCategoryLookup.TryGetValue(id, out var category)
        && category is InventoryCategoryType.Flower or InventoryCategoryType.Tree;
}
