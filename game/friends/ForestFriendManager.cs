/*
 * Keeps the friendships going from the moment the save is loaded. OnGameInitialisationCompleted
 * turns each saved state into a registered friend, and only after that does Tick begin to hand out
 * the day's boons, look once for due wishes and leave later checks to the friends' own timers. A
 * given item adds points, may raise the level through CheckForLevelUp and ReachLevel, and clears
 * the wishes that it fulfils. Each friend works on the state object that the save model holds, so
 * changing a friend changes what is saved. Lookups through Registered throw for an id that nobody
 * has registered.
 */
using System.Globalization;
using Amberlea.Cutscenes;
using Amberlea.Expeditions;
using Amberlea.Levels;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Friends;

/// <summary>The rules of friendship: points and levels, what a visit brings each day, wishes, and gifts in both directions.</summary>
public sealed class ForestFriendManager(
    ForestFriendListModel model,
    ForestFriend.Factory forestFriendFactory,
    DataStore dataStore,
    Inventory inventory,
    MilestoneManager milestoneManager,
    Lazy<ExpeditionManager> expeditionManager,
    TimeController timeController,
    IGameInitialisationCompleteAwaiter gameInitialisation,
    ModalDialogController modalDialogController,
    UpgradeModalDialogSceneController upgradeDialog,
    RequestModalDialogSceneController requestDialog,
    LargeItemFeedbackModalDialogSceneController giftDialog,
    CutsceneSceneController cutsceneSceneController,
    AnalyticsManager analyticsManager,
    ILocalisationProvider localisationProvider,
    IClock clock,
    SaveRestorer restorer,
    IWaits waits,
    IRandom random) : ITickable, IGameInitialisationCompleteListener
{
    /// <summary>In seconds.</summary>
    public const long TIME_BETWEEN_ITEM_REQUESTS = 14400;

    /// <summary>
    /// Multiplies the points of an item that has a preferred trait: one worth 3 points brings 6.
    /// </summary>
    private const float FRIENDSHIP_MUTLI_PERFECTGIFT = 2;
    /// <summary>
    /// A friend at level 0 has not been visited yet and gets no boon from the daily refresh.
    /// </summary>
    private const int MIN_FRIEND_LEVEL_FOR_BOON = 1;
    private const float DAILY_PROPORTION_NEW_GIFTS = 0.33f;

    /// <summary>
    /// Stands in when DrawRequestType finds no discovered item that suits the friend.
    /// </summary>
    private static readonly ID DEFAULT_REQUEST_ITEM_TYPE = new("FRUIT");
    private static readonly Color TITLE_TEXT_COLOR = new(1, 0.97f, 0.85f);
    private static readonly Color TITLE_RIBBON_COLOR = new(0.82f, 0.54f, 0.91f);

    /// <summary>
    /// Filled by RegisterForestFriend alone, and nothing here takes a friend out again.
    /// </summary>
    private readonly Dictionary<ID, ForestFriend> _allForestFriends = [];
    /// <summary>
    /// Set once the saved friends are registered. A refresh before that would find nobody and still
    /// store today's date, so the friends would get no new boons until the next day.
    /// </summary>
    private bool _canCheckForBoonRefresh;
    /// <summary>
    /// Asks Tick for a single pass over the friends' wishes after loading. From then on each
    /// friend's timer event asks for her own check.
    /// </summary>
    private bool _shouldCheckForRequestRefresh;
    /// <summary>
    /// Sums clock.Delta until it reaches 1, then starts again at 0, so the surplus of a long frame
    /// is dropped.
    /// </summary>
    private float _timeSinceLastSlowUpdate;

    public delegate void OnItemGiftedHandler(ID itemID);

    /// <summary>
    /// Carries the level just reached, so 1 after the first visit.
    /// </summary>
    public delegate void ForestFriendshipLevelIncreasedHandler(ID forestFriendID, int friendshipLevel);

    public delegate void OnForestFriendRequestAddedHandler(ID forestFriendID);

    public delegate void OnForestFriendRequestCompletedHandler(ID forestFriendID, ID requestID);

    public delegate void OnForestFriendRequestRemovedHandler(ID forestFriendID);

    /// <summary>The player has chosen a gift. The open house hands it to its friend.</summary>
    public event OnItemGiftedHandler? OnItemGifted;

    /// <summary>
    /// Raised while the new level is already set, but before its story wish, dialog and rewards are
    /// in place. A listener that needs those must not look for them yet.
    /// </summary>
    public event ForestFriendshipLevelIncreasedHandler? OnForestFriendshipLevelIncreased;

    public event Action? OnFriendshipAnimationStart;

    public event Action? OnFriendshipAnimationEnd;

    /// <summary>
    /// Raised from the callback of the wish's dialog and not when the wish is added, so
    /// ActiveRequests has held it for a while by then.
    /// </summary>
    public event OnForestFriendRequestAddedHandler? OnForestFriendRequestAdded;

    /// <summary>
    /// Raised once for each fulfilled wish, after the item has left the inventory and that wish has
    /// left ActiveRequests.
    /// </summary>
    public event OnForestFriendRequestCompletedHandler? OnForestFriendRequestCompleted;

    /// <summary>
    /// Raised for a wish that is turned down; a fulfilled one raises OnForestFriendRequestCompleted
    /// instead.
    /// </summary>
    public event OnForestFriendRequestRemovedHandler? OnForestFriendRequestRemoved;

    /// <summary>The friends of all open quarters, discovered or not.</summary>
    public IReadOnlyDictionary<ID, ForestFriend> ForestFriendCollection => _allForestFriends;

    /// <summary>
    /// Waits for both things on which Tick depends: the controlled time, which gives the date, and
    /// the finished game, which brings the saved friends.
    /// </summary>
    public Task InitialiseAsync() => waits.All(timeController.InitialisationAwaiter, gameInitialisation.WaitForInitialisationCompleted());

    /// <summary>
    /// Restore registers each friend while the saved list is being worked through. Her state is
    /// already in that list, so the TryAdd in RegisterForestFriend leaves it unchanged.
    /// </summary>
    public void OnGameInitialisationCompleted()
    {
        restorer.RestoreEach(model.AllForestFriendStates, (_, state) => Restore(state));
        _canCheckForBoonRefresh = _shouldCheckForRequestRefresh = true;
    }

    public void Tick()
    {
        // The day is read from timeController.Now, so nothing may be compared or stored before it
        // is initialised.
        if (!timeController.IsInitialised || !_canCheckForBoonRefresh)
            return;

        _timeSinceLastSlowUpdate += clock.Delta;
        if (_timeSinceLastSlowUpdate < 1)
            return;

        _timeSinceLastSlowUpdate = 0;
        // Comes before the wish check on purpose of order: a friend who has just received a
        // greeting or a gift counts as busy there, so a wish doesn't replace the boon of the day.
        CheckForBoonRefresh();
        if (!_shouldCheckForRequestRefresh)
            return;

        _shouldCheckForRequestRefresh = false;
        foreach (var id in _allForestFriends.Keys)
            CheckForRequestRefreshForForestFriendID(id);
    }

    /// <summary>
    /// The first friend under an id stays, since TryAdd leaves an existing entry alone. A newly met
    /// friend enters the save here, because her state object joins the model's list.
    /// </summary>
    public void RegisterForestFriend(ForestFriend forestFriend)
    {
        _allForestFriends.TryAdd(forestFriend.EntityID, forestFriend);
        model.AllForestFriendStates.TryAdd(forestFriend.EntityID, forestFriend.Model);
        // The event carries only the id, so the check looks the friend up again in
        // _allForestFriends.
        forestFriend.OnNextRequestTimerComplete += CheckForRequestRefreshForForestFriendID;
    }

    /// <summary>
    /// Answers 0 for an unregistered friend instead of throwing, the same as for one who has not
    /// been visited.
    /// </summary>
    public int GetFriendshipLevelForForestFriend(ID friendID) => _allForestFriends.GetValueOrDefault(friendID)?.FriendshipLevel ?? 0;

    /// <summary>The record of the level at which a friend stands. One who hasn't been met has none.</summary>
    public FriendshipLevelData GetLevelData(ID friendID)
    {
        var levels = DataOf(friendID).Levels;
        // Levels count from 1 and the list from 0: with 5 records, level 1 reads index 0 and level
        // 5 reads index 4. Level 0 would ask for index -1, so call this only after the first
        // visit.
        return levels[Math.Min(Registered(friendID).FriendshipLevel, levels.Count) - 1];
    }

    /// <summary>
    /// Registration is tested first, so an unregistered id gives false without a lookup of its
    /// data. A friend whose data names no token, or an empty one, is discovered as soon as she is
    /// registered.
    /// </summary>
    public bool IsForestFriendDiscovered(ID forestFriendID) =>
        _allForestFriends.ContainsKey(forestFriendID)
        && (DataOf(forestFriendID).RequiredDiscoverTokenID is not { } token || string.IsNullOrEmpty(token) || inventory.HasAny(token));

    /// <summary>
    /// A hidden friend gives None. A first visit or a waiting boon gives High whatever the bag
    /// holds, and only without either is the inventory searched.
    /// </summary>
    public AttentionLevel GetAttentionLevelForForestFriend(ID friendID)
    {
        if (!IsForestFriendDiscovered(friendID))
            return AttentionLevel.None;

        return _allForestFriends[friendID] is { FriendshipLevel: 0 } or { NextVisitBoon: not VisitBoon.None }
            ? AttentionLevel.High
            : GetInventoryAttentionLevelForForestFriend(friendID);
    }

    /// <summary>The friendship can't grow any more, and the friend has no further wishes.</summary>
    public bool IsFamily(ID forestFriendID) => Registered(forestFriendID).FriendshipLevel >= DataOf(forestFriendID).Levels.Count;

    /// <summary>High while the player holds something that the friend has wished for, or that would bring the two closer.</summary>
    public AttentionLevel GetInventoryAttentionLevelForForestFriend(ID forestFriendID)
    {
        var (requests, isFamily) = (Registered(forestFriendID).ActiveRequests, IsFamily(forestFriendID));
        // A special gift counts without any wish, but not at the last level. Any other item needs
        // at least 1 point and a matching wish, so an ordinary item worth 5 points gives None for
        // a friend who has wished for nothing.
        var hasGift = inventory.GetItems(InventoryCategoryType.Item).Keys.Select(ItemOf).Any(item =>
            (item.SpecialForestFriendGift && !isFamily)
                || (item.FriendshipPoints >= 1 && requests.Exists(request => request.DoesItemFulfillRequest(item))));
        return hasGift ? AttentionLevel.High : AttentionLevel.None;
    }

    public bool DoesRequireAttention() => _allForestFriends.Keys.Any(id => GetAttentionLevelForForestFriend(id) == AttentionLevel.High);

    /// <summary>
    /// One shared trait is enough, and an item without traits gives false.
    /// </summary>
    public bool DoesItemContainPreferredTraits(ID itemID, ID forestFriendID) =>
        ItemOf(itemID).ItemTraits?.Any(DataOf(forestFriendID).PreferredItemTraits.Contains) ?? false;

    /// <summary>
    /// One shared type is enough, and an item without types gives false; DrawRequestType relies on
    /// that.
    /// </summary>
    public bool DoesItemContainLegalItemTypes(ID itemID, ID forestFriendID) =>
        ItemOf(itemID).ItemTypes?.Any(DataOf(forestFriendID).LegalItemTypes.Contains) ?? false;

    /// <summary>The player has given this to the friend before.</summary>
    public bool IsGiftDiscoveredForForestFriend(ID itemID, ID forestFriendID) =>
        Registered(forestFriendID).GiftedItemLookup.GetValueOrDefault(itemID) > 0;

    /// <summary>
    /// A loved item that was never given gives false, so the preference shows only once the player
    /// has tried it.
    /// </summary>
    public bool IsGiftDiscoveredAndPerfect(ID itemID, ID forestFriendID) =>
        DoesItemContainPreferredTraits(itemID, forestFriendID) && IsGiftDiscoveredForForestFriend(itemID, forestFriendID);

    /// <summary>
    /// Mixes ids of items with ids of types, as a wish may name either; test an item against both
    /// its own id and its types.
    /// </summary>
    public HashSet<ID> GetCurrentGiftableItemTypesAndIDsForForestFriend(ID forestFriendID) =>
        [.. Registered(forestFriendID).ActiveRequests.Select(request => request.RequestID)];

    public QuipData GetFriendResponseToItem(ID forestFriendID, ID itemID)
    {
        var data = DataOf(Registered(forestFriendID).EntityID);
        // A preferred trait alone decides between the two lists; whether the item was given before
        // doesn't matter.
        return random.Pick(DoesItemContainPreferredTraits(itemID, forestFriendID) ? data.PerfectGiftResponses : data.GiftResponses);
    }

    /// <summary>The finished text of a wish for an item or a type of item.</summary>
    public string GetGeneratedRequestTextForItemType(ID itemTypeTag)
    {
        // An item wins over a type with the same id. Only a type that is no item returns its own
        // request text, and an id known as neither goes on below with the id itself as the text
        // key.
        if (!dataStore.Get<ItemData>().TryGet(itemTypeTag, out var item)
            && dataStore.Get<ItemTypeTagData>().TryGet(itemTypeTag, out var type))
            return Text(type.ItemTypeRequestText);

        var text = $"{Text("GIFT")} {UIConstants.OPEN_HIGHLIGHT}{Text(item?.Name ?? itemTypeTag)}{UIConstants.CLOSE_HIGHLIGHT}";
        return LanguageConnectionOperator.GetPolishedConnectedLocalizedContent(text, localisationProvider.LanguageCode);
    }

    /// <summary>
    /// Only passes the choice on. Points, inventory and wishes change in ItemGivenToForestFriend.
    /// </summary>
    public void OnItemGiftedToFriend(ID itemID) => OnItemGifted?.Invoke(itemID);

    public void FriendshipAnimationStart() => OnFriendshipAnimationStart?.Invoke();

    public void FriendshipAnimationEnd() => OnFriendshipAnimationEnd?.Invoke();

    /// <summary>Takes the item from the bag and gives it to the friend.</summary>
    /// <returns>The points that it brought.</returns>
    public int ItemGivenToForestFriend(ID itemID, ID forestFriendID)
    {
        var friend = Registered(forestFriendID);
        var item = ItemOf(itemID);
        var factor = DoesItemContainPreferredTraits(itemID, forestFriendID) ? FRIENDSHIP_MUTLI_PERFECTGIFT : 1;
        var points = (int)MathF.Ceiling(item.FriendshipPoints * factor);
        // Collected before the level check, which may add a story wish for the new level that this
        // gift must not fulfil. FindAll returns a list of its own, so the loop below can remove
        // from ActiveRequests.
        var fulfilled = friend.ActiveRequests.FindAll(request => request.DoesItemFulfillRequest(item));

        // An item never given counts as 0, so the first gift stores 1, and
        // IsGiftDiscoveredForForestFriend turns true.
        friend.GiftedItemLookup[itemID] = friend.GiftedItemLookup.GetValueOrDefault(itemID) + 1;
        inventory.RemoveAmount(itemID, 1);
        friend.FriendshipPoints += points;
        CheckForLevelUp(forestFriendID);
        foreach (var request in fulfilled)
        {
            analyticsManager.LogEvent("ForestFriendRequestFulfilled", [new("FriendID", forestFriendID), new("ItemID", request.RequestID)]);
            friend.ActiveRequests.Remove(request);
            OnForestFriendRequestCompleted?.Invoke(forestFriendID, request.RequestID);
        }

        // One timer starts however many wishes were fulfilled, and a gift that fulfilled none
        // leaves the present timer alone.
        if (fulfilled.Count > 0)
            friend.CreateNewNextRequestTimer();
        // This is the full worth of the gift, even when a level-up has just deducted points from
        // the friend.
        return points;
    }

    /// <summary>Raises the friendship by at most one level. The first one comes with the first visit.</summary>
    public void CheckForLevelUp(ID forestFriendID)
    {
        var friend = Registered(forestFriendID);
        // At level 0 there is no target to meet and nothing to deduct, so the first call leads
        // straight to level 1.
        if (friend.FriendshipLevel > 0)
        {
            if (IsFamily(forestFriendID) || friend.FriendshipPoints < GetLevelData(forestFriendID).TargetPoints)
                return;

            // Deducts the target of the level being left, so it must happen before the increment.
            // With a target of 10, 13 points leave 3 for the next level; if those are enough
            // again, it takes another call to rise further.
            friend.FriendshipPoints -= GetLevelData(forestFriendID).TargetPoints;
        }

        // From here GetLevelData returns the record of the new level, which ReachLevel needs.
        friend.FriendshipLevel++;
        ReachLevel(friend, GetLevelData(forestFriendID));
    }

    /// <summary>The player turns a wish down; the next one takes its usual time.</summary>
    public void RemoveForestFriendRequest(ID forestFriendID, ID requestID)
    {
        var friend = Registered(forestFriendID);
        // Wishes are equal when their RequestID is, so a new record with only that set finds the
        // stored one.
        if (friend.ActiveRequests.Remove(new() { RequestID = requestID }))
            OnForestFriendRequestRemoved?.Invoke(forestFriendID);
        // Outside the condition, so the whole wait starts anew whether or not a wish was found.
        friend.CreateNewNextRequestTimer();
    }

    /// <summary>Lets the next visit bring a wish, if one is due.</summary>
    public void CheckForRequestRefreshForForestFriendID(ID forestFriendID)
    {
        var friend = Registered(forestFriendID);
        // A waiting boon, a running timer or an open wish each hold the next wish back. A friend
        // without a timer passes that part, since the pattern doesn't match null.
        var isBusy = friend.NextVisitBoon != VisitBoon.None || friend.NextRequestTimer is { IsComplete: false }
            || friend.ActiveRequests.Count > 0;
        // After the first visit a friend has level 1 and 0 points, and wishes for nothing until a
        // gift brings points. At level 2 she may have 0 points again after the deduction, and is
        // no stranger.
        var isStranger = friend.FriendshipLevel <= 1 && friend.FriendshipPoints == 0;
        // Only announces a wish for the visit; AddRequestForForestFriend is what creates one.
        if (!isBusy && !isStranger && !IsFamily(forestFriendID))
            friend.NextVisitBoon = VisitBoon.Request;
    }

    /// <summary>Adds a wish and tells of it.</summary>
    /// <param name="predefinedItemType">None to draw a type of what the friend loves and the player knows.</param>
    public void AddRequestForForestFriend(ID forestFriendID, ID? predefinedItemType, bool isStorylineRequest)
    {
        var type = predefinedItemType ?? DrawRequestType(forestFriendID);
        // Stored before the dialog is queued, so the wish doesn't depend on the dialog being
        // answered.
        Registered(forestFriendID).ActiveRequests.Add(new() { RequestID = type, IsStoryLineRequest = isStorylineRequest });
        TellRequest(forestFriendID, type);
    }

    /// <summary>Gives the player the friend's gift of the day and shows it.</summary>
    public void AddGiftFromForestFriend(ID forestFriendID)
    {
        // Needs a friend of level 1 or more, as GetLevelData has no record for level 0.
        var gift = random.Pick(GetLevelData(forestFriendID).VisitRewards);
        modalDialogController.Enqueue(new RewardModalDialog(
            Text("ADD_GIFT_TITLE"),
            Text("REWARDS_COLON"),
            [new("TAP_TO_CONTINUE")],
            giftDialog,
            new([gift]),
            TITLE_TEXT_COLOR,
            TITLE_RIBBON_COLOR));
        // Added at once and not from the dialog, which only shows the gift.
        inventory.AddAmount(gift);
    }

    /// <summary>
    /// Older versions kept the first wish only once it had been told. A game that ended before left the friend without wishes for good.
    /// </summary>
    private static void RestoreFirstRequest(ForestFriend friend, ForestFriendData data)
    {
        // Fulfilling a wish leaves an entry in GiftedItemLookup, so an empty one shows that the
        // first wish was never fulfilled.
        if (friend is { FriendshipLevel: 1, FriendshipPoints: 0, ActiveRequests.Count: 0, GiftedItemLookup.Count: 0 }
            && data.Levels[0].PostCutsceneStorylineRequest is { } request)
        {
            // Goes straight into the list, without the dialog and event that TellRequest would
            // bring.
            friend.ActiveRequests.Add(new() { RequestID = request, IsStoryLineRequest = true });
        }
    }

    private void Restore(ForestFriendStateModel state)
    {
        var data = DataOf(state.EntityID);
        // A wish may name a type or an item, so an id that is no type is looked up as an item. The
        // result is unused: the lookup itself is the test.
        restorer.RestoreEach(state.ActiveRequests, request =>
        {
            if (!dataStore.Get<ItemTypeTagData>().Contains(request.RequestID))
                ItemOf(request.RequestID);
        });
        // With 5 levels in the data, a saved 7 becomes 5 and a saved -1 becomes 0.
        state.FriendshipLevel = Math.Clamp(state.FriendshipLevel, 0, data.Levels.Count);
        state.FriendshipPoints = SaveRestorer.LimitCount(state.FriendshipPoints);
        // An undefined value would count as a waiting boon, which marks the friend for attention
        // and holds back her wishes.
        if (!Enum.IsDefined(state.NextVisitBoon))
            state.NextVisitBoon = VisitBoon.None;
        // The corrections above come first, because Create registers the friend with this same
        // state.
        RestoreFirstRequest(forestFriendFactory.Create(state), data);
    }

    private void CheckForBoonRefresh()
    {
        var now = clock.ToLocal(timeController.Now);
        // Compares calendar days in local time, so a visit at 23:50 and one at 00:10 fall on
        // different days. A cleared save holds DateTime.MinValue and is refreshed on the first
        // pass.
        if (now.Date == model.LastBoonsRefreshedDate.Date)
            return;

        RefreshFirstVisitInbox();
        model.LastBoonsRefreshedDate = now;
    }

    /// <summary>A third of the friends have a gift today, the others a greeting.</summary>
    private void RefreshFirstVisitInbox()
    {
        foreach (var friend in _allForestFriends.Values)
            friend.NextVisitBoon = friend.FriendshipLevel >= MIN_FRIEND_LEVEL_FOR_BOON ? VisitBoon.Quip : VisitBoon.None;

        // Quip marks those who passed the level test just above. ToList fixes the choice before
        // the loop changes boons.
        var eligible = _allForestFriends.Values.Where(friend => friend.NextVisitBoon == VisitBoon.Quip).ToList();
        // Rounded up: 4 friends give 1.32 and so 2 gifts, and a single friend has one daily. With
        // nobody eligible the loop doesn't run, so Pick gets no empty list.
        for (var gifts = MathF.Ceiling(eligible.Count * DAILY_PROPORTION_NEW_GIFTS); gifts > 0; gifts--)
        {
            var giver = random.Pick(eligible);
            giver.NextVisitBoon = VisitBoon.Gift;
            // Keeps a friend from being drawn twice, which would leave fewer gifts than counted.
            eligible.Remove(giver);
        }
    }

    private ID DrawRequestType(ID forestFriendID)
    {
        // Distinct gives each type the same chance, however many known items carry it. Items
        // without types have failed the legal type test before SelectMany reads ItemTypes.
        var types = milestoneManager.DiscoveredItems
            .Where(id => inventory.TryGetItemCategory(id, out var category) && category == InventoryCategoryType.Item)
            .Where(id => DoesItemContainPreferredTraits(id, forestFriendID) && DoesItemContainLegalItemTypes(id, forestFriendID))
            .SelectMany(id => ItemOf(id).ItemTypes!)
            .Distinct()
            .ToList();
        return types.Count == 0 ? DEFAULT_REQUEST_ITEM_TYPE : random.Pick(types);
    }

    private void ReachLevel(ForestFriend friend, FriendshipLevelData level)
    {
        var id = friend.EntityID;
        analyticsManager.LogEvent(
            "ForsetFriendFriendshipLevelUp",
            [new("FriendID", id), new("Level", friend.FriendshipLevel.ToString(CultureInfo.InvariantCulture))]);
        OnForestFriendshipLevelIncreased?.Invoke(id, friend.FriendshipLevel);
        if (level.PostCutsceneCampaignID is { } campaign)
            expeditionManager.Value.AddCampaign(campaign);

        // The story hangs on a dialog, and is kept in case that the game is closed under it.
        var playCutscene = cutsceneSceneController.Announce(level.IntroCutscene);
        if (level.PostCutsceneStorylineRequest is { } request)
            friend.ActiveRequests.Add(new() { RequestID = request, IsStoryLineRequest = true });
        modalDialogController.Enqueue(new UpgradeModalDialog(
            Text("FRIENDSHIP_INCREASED_TITLE"),
            Text(level.RelationshipTitle),
            [new("CONTINUE")],
            upgradeDialog,
            level.LevelReachedRewards,
            Text("FRIENDSHIP_INCREASED_DESC"),
            _ =>
            {
                // The cutscene is started before the wish is told. The wish is in ActiveRequests
                // already, so this calls TellRequest; AddRequestForForestFriend would add it a
                // second time.
                playCutscene();
                if (level.PostCutsceneStorylineRequest is { } request)
                    TellRequest(id, request);
            },
            ImagePath: $"{id}_Full",
            BodyImagePath: "UPGRADE_NECTAR_GLOW",
            PlusImagePath: "UPGRADE_FRIEND_PLUS",
            DecorImagePath: "FRIENDSHIP_HEART_STROKE"));
        // Given now, while the dialog with the same rewards may still be waiting in the queue.
        if (level.LevelReachedRewards is { } rewards)
            inventory.AddItems(rewards);
        // Joins behind notes that are still waiting; a level without notes adds nothing.
        friend.VisitQuipQueue.AddRange(level.VisitNotes ?? []);
    }

    /// <summary>
    /// Announces and logs a wish but doesn't store it, so the caller must have added it to
    /// ActiveRequests.
    /// </summary>
    private void TellRequest(ID forestFriendID, ID type)
    {
        modalDialogController.Enqueue(new RequestModalDialog(
            Text("NEW_ERRAND_TITLE"),
            GetGeneratedRequestTextForItemType(type),
            [new("CONTINUE")],
            requestDialog,
            TITLE_TEXT_COLOR,
            TITLE_RIBBON_COLOR,
            _ => OnForestFriendRequestAdded?.Invoke(forestFriendID)));
        analyticsManager.LogEvent("ForsetFriendRequestAdded", [new("FriendID", forestFriendID), new("ItemID", type)]);
    }

    private ForestFriend Registered(ID id) => _allForestFriends.GetValueOrDefault(id)
        ?? throw new InvalidOperationException($"Forest Friend with id '{id}' not yet added to the known friends list.");

    private ForestFriendData DataOf(ID forestFriendID) => dataStore.Get<ForestFriendData>().Get(forestFriendID);

    private ItemData ItemOf(ID itemID) => dataStore.Get<ItemData>().Get(itemID);

    private string Text(string key) => localisationProvider.GetString(key);
}
