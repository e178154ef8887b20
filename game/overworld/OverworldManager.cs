using Amberlea.Cutscenes;
using Amberlea.Expeditions;
using Amberlea.Friends;
using Amberlea.Shop;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Overworld;

/// <summary>
/// Knows which quarters are open and which houses are found and rebuilt, turns a quarter's token into its stories, friends
/// and sites, and is where the map is asked for its sequences (see the README).
/// </summary>
public sealed class OverworldManager
{
    /// <summary>Who asks for a sequence holds the dialogs back under this object; the map lets them go at the end.</summary>
    public static readonly object SEQUENCE_STASH = new();

    [Inject] private readonly OverworldModel _model = null!;
    [Inject] private readonly DataStore _dataStore = null!;
    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly CutsceneSceneController _cutscenes = null!;
    [Inject] private readonly ModalDialogController _dialogs = null!;
    [Inject] private readonly LargeItemFeedbackModalDialogSceneController _rewardDialog = null!;
    [Inject] private readonly GenericModalDialogSceneController _genericDialog = null!;
    [Inject] private readonly OverworldSceneController _mapScene = null!;
    [Inject] private readonly ShopPanelSceneController _shopPanel = null!;
    [Inject] private readonly Lazy<OrderManager> _orders = null!;
    [Inject] private readonly Lazy<StoreItemSpotListController> _storeSpots = null!;
    [Inject] private readonly Lazy<ExpeditionManager> _expeditions = null!;
    [Inject] private readonly Lazy<ExpeditionCampaign.Factory> _campaignFactory = null!;
    [Inject] private readonly Lazy<ExpeditionSite.Factory> _siteFactory = null!;
    [Inject] private readonly Lazy<ForestFriend.Factory> _friendFactory = null!;
    [Inject] private readonly AnalyticsManager _analytics = null!;
    [Inject] private readonly ILocalisationProvider _texts = null!;

    private readonly List<ID> _generatedExpeditionLocations = [];
    private readonly Initialisation _initialisation;

    public OverworldManager() => _initialisation = new(SetUpAsync);

    public delegate void FogSectionUnlockedHandler(string fogSection, ID overworldLocationID);

    public delegate void OnDiscoveryLocationUnlockedHandler(ID expeditionID, ID locationID);

    public delegate void OnLocationRebuiltConsentHandler(ID upgradeTokenID, ID locationID);

    public delegate void OnSiteUpgradedHandler(ID locationID);

    public delegate void OnDiscoverLocationAnimationHandler(string locationID);

    /// <summary>A house was rebuilt with materials. One that a story mends raises nothing.</summary>
    public event Action? OnBuildingUnlock;

    public event FogSectionUnlockedHandler? FogSectionUnlocked;

    public event OnDiscoveryLocationUnlockedHandler? OnDiscoveringLocationUnlocked;

    public event OnLocationRebuiltConsentHandler? OnLocationRebuildConsent;

    public event OnSiteUpgradedHandler? OnSiteUpgraded;

    public event OnDiscoverLocationAnimationHandler? OnDiscoverLocationAnimationEnded;

    /// <summary>The token of the quarter that keeps its fog until the sequence lifts it.</summary>
    public string? FogSectionTransitionPlayingID { get; private set; }

    /// <summary>The place that stays hidden until its sequence shows it.</summary>
    public string? DiscoveryAnimationPlayingID { get; set; }

    /// <summary>The house that stays a ruin until its sequence rebuilds it.</summary>
    public string? RebuildAnimationPlayingID { get; set; }

    /// <summary>The site that keeps its old look until its sequence raises it.</summary>
    public string? SiteUpgradedAnimationPlayingID { get; set; }

    /// <summary>A story's cutscene plays before the map's sequence.</summary>
    public bool DiscoverAnimationCutscene { get; set; }

    public ID? DiscoverAnimationCutsceneExpeditionID { get; set; }

    /// <summary>A sequence is pending or playing.</summary>
    public bool AutoPanAnimationPlaying { get; set; }

    public IReadOnlyList<ID> UnlockedGeneratedExpeditionLocations => _generatedExpeditionLocations;

    private DataProvider<OverworldSectionData> Sections => _dataStore.Get<OverworldSectionData>();

    private DataProvider<OverworldBuildingData> Buildings => _dataStore.Get<OverworldBuildingData>();

    private IEnumerable<ID> BuildingsOfOpenSections => Sections.Items.Where(IsOpen).SelectMany(section => section.Buildings ?? []);

    public Task InitialiseAsync() => _initialisation.RunAsync();

    /// <summary>Whether the quarter's content has been made. Its token is held a little earlier.</summary>
    public bool IsOverworldSectionUnlocked(ID sectionID)
    {
        if (Sections.TryGet(sectionID, out var section))
            return IsOpen(section);

        Log.Error($"IsOverworldSectionUnlocked: _sectionID not in Overworld Section List: {sectionID}");
        return false;
    }

    public bool IsBuildingDiscovered(ID buildingID) => Buildings.Get(buildingID).RequiredDiscoverTokenID is { } token
        ? _inventory.HasAny(token)
        : FindSectionIDForID(buildingID) is not { } section || IsOverworldSectionUnlocked(section);

    public bool IsBuildingRebuilt(ID buildingID) => Buildings.Get(buildingID).UpgradeTokenID is not { } token || _inventory.HasAny(token);

    public ID? FindSectionIDForID(ID locationID) => Sections.Items.FirstOrDefault(section => section.Contains(locationID))?.ID;

    public List<ID> GetDiscoveredUnbuiltBuildings() =>
        [.. BuildingsOfOpenSections.Where(id => IsBuildingDiscovered(id) && !IsBuildingRebuilt(id))];

    public List<ID> GetDiscoveredRebuiltBuildings() => [.. BuildingsOfOpenSections.Where(IsBuildingRebuilt)];

    public AttentionLevel GetAttentionLevelForBuilding(ID buildingID)
    {
        if (!Buildings.TryGet(buildingID, out var building))
            throw new ArgumentException($"OverworldManager buildingID '{buildingID}' not in building List", nameof(buildingID));
        if (!IsBuildingDiscovered(buildingID))
            return AttentionLevel.None;
        if (!IsBuildingRebuilt(buildingID))
            return CanAffordRebuild(buildingID) ? AttentionLevel.High : AttentionLevel.Low;

        var level = _orders.Value.GetAttentionLevelForBuildingID(buildingID.Value);
        return level == AttentionLevel.None && (building.StoreItemSpots ?? []).Any(HasUnseenOffer) ? AttentionLevel.Low : level;
    }

    public bool CanAffordRebuild(ID buildingID) => Buildings.Get(buildingID).RebuildCost is { } cost && _inventory.HasAmount(cost);

    /// <summary>
    /// Whether there is a new order, or one that can be filled, or a ruin that can be rebuilt. The neighbours write their first orders
    /// before there is a notice board to read them on.
    /// </summary>
    public bool DoesRequireAttention() =>
        (IsBuildingRebuilt(InWorldOrderBoardView.NOTICE_BOARD_BUILDING_ID)
            && _orders.Value.GetAttentionLevelForOrderBoardOrders() == AttentionLevel.High)
        || BuildingsOfOpenSections.Any(id => GetAttentionLevelForBuilding(id) == AttentionLevel.High);

    /// <summary>The quarters whose token is held, open or not yet.</summary>
    public List<UnlockSectionInfo> GetUnlockedSectionInfo() =>
        [.. Sections.Items.Where(IsHeld).Select(section => new UnlockSectionInfo(section.UpgradeToken, section.ID))];

    public List<ID> GetLockedPremiumSectionList() =>
        [.. Sections.Items.Where(section => section.SectionType == OverworldSectionType.PREMIUM && !IsHeld(section)).Select(s => s.ID)];

    public bool TryGetNextSectionToUnlock(out string sectionID)
    {
        sectionID = Sections.Items.FirstOrDefault(section => !IsHeld(section))?.ID.Value ?? "";
        return sectionID.Length > 0;
    }

    /// <summary>Opens every quarter whose token has come.</summary>
    public void CheckUpgradeInventory()
    {
        foreach (var section in Sections.Items.Where(section => IsHeld(section) && !IsOpen(section)))
        {
            ProcessSectionUnlock(section);
            _model.ProcessedSectionUnlocks.Add(section.UpgradeToken);
        }
    }

    public void SetFogUnlockTransitionID(string fogSection) => FogSectionTransitionPlayingID = fogSection;

    /// <param name="fogSection">The quarter's token.</param>
    /// <param name="overworldLocationID">Where the camera goes.</param>
    public void UnlockFogSection(string fogSection, ID overworldLocationID)
    {
        FogSectionTransitionPlayingID = fogSection;
        FogSectionUnlocked?.Invoke(fogSection, overworldLocationID);
    }

    public void SetDiscoverLocationForAnimation(ID expeditionID, ID locationID)
    {
        DiscoveryAnimationPlayingID = locationID.Value;
        OnDiscoveringLocationUnlocked?.Invoke(expeditionID, locationID);
    }

    public void SetRebuildLocationForAnimation(ID upgradeTokenID, ID locationID)
    {
        RebuildAnimationPlayingID = locationID.Value;
        OnLocationRebuildConsent?.Invoke(upgradeTokenID, locationID);
    }

    public void SetSiteUpgradedForAnimation(ID locationID)
    {
        SiteUpgradedAnimationPlayingID = locationID.Value;
        OnSiteUpgraded?.Invoke(locationID);
    }

    public void DiscoverAnimationEnded(string locationID) => OnDiscoverLocationAnimationEnded?.Invoke(locationID);

    public bool HasLocationBeenSeen(ID locationID) => _model.SeenLocations.Contains(locationID);

    public void AddSeenLocation(ID locationID) => _model.SeenLocations.Add(locationID);

    public void RemoveSeenLocation(ID locationID) => _model.SeenLocations.Remove(locationID);

    /// <summary>Pays for a ruin, hands out what was found in it and queues the dialog that shows it.</summary>
    public void RebuildBuildingViaRebuildUI(ID buildingID)
    {
        if (!Buildings.TryGet(buildingID, out var building))
        {
            Log.Error($"OverworldManager RebuildBuilding: buildingID not in building List: {buildingID}");
            return;
        }

        if (!CanAffordRebuild(buildingID))
        {
            Log.Error("OverworldManager Player doesn't have enough of the required items, or required items list is null. "
                + "A rebuild button should not have been interactable.");
            return;
        }

        var reward = building.RebuildReward ?? new([]);
        var playCutscene = _cutscenes.Announce(building.RebuildCutscene);
        _inventory.RemoveItems(building.RebuildCost!);
        _inventory.AddAmount(building.UpgradeTokenID!, 1);
        _analytics.LogEvent("WorkshopRebuilt", [new("WorkshopID", buildingID)]);
        _dialogs.Enqueue(new RewardModalDialog(
            _texts.GetString("REBUILD_REWARDS_TITLE"),
            _texts.GetString("REBUILD_DESC"),
            [new("TAP_TO_CONTINUE")],
            _rewardDialog,
            reward,
            TitleTextColor: new(0.49f, 0.25f, 0),
            TitleContainerColor: new(0.99f, 0.62f, 0.07f),
            Callback: _ => playCutscene()));
        _inventory.AddItems(reward);
        SetUpShopItemSpotsForBuilding(buildingID);
        OnBuildingUnlock?.Invoke();
    }

    /// <summary>Gives a store the spots that it lacks.</summary>
    public void SetUpShopItemSpotsForBuilding(ID buildingID)
    {
        var spots = _storeSpots.Value;
        foreach (var spot in (Buildings.Get(buildingID).StoreItemSpots ?? []).Where(id => !spots.AllStoreItemSpots.ContainsKey(id)))
            spots.AddNewStoreItemSpot(spot);
    }

    private async Task SetUpAsync()
    {
        await _dataStore.InitialisationAwaiter;
        await _inventory.InitialisationAwaiter;
        await _expeditions.Value.InitialiseAsync();
        await _storeSpots.Value.InitialiseAsync();
        foreach (var section in Sections.Items.Where(section => IsHeld(section) && IsOpen(section)))
        {
            Settle(section);
            foreach (var building in (section.Buildings ?? []).Where(id => IsBuildingDiscovered(id) && IsBuildingRebuilt(id)))
                SetUpShopItemSpotsForBuilding(building);
        }

        _inventory.OnItemChanged += HandleItemChanged;
        CheckUpgradeInventory();
    }

    private void ProcessSectionUnlock(OverworldSectionData section)
    {
        foreach (var campaign in section.Campaigns ?? [])
            _campaignFactory.Value.Create(campaign);
        Settle(section);
    }

    /// <summary>Brings the quarter's friends and sites, as far as they aren't there. A damaged save may have lost them.</summary>
    private void Settle(OverworldSectionData section)
    {
        foreach (var friend in section.ForestFriends ?? [])
            _friendFactory.Value.Create(friend);
        foreach (var site in (section.ExpeditionSites ?? []).Where(id => !_expeditions.Value.ExpeditionSites.ContainsKey(id.Value)))
            _siteFactory.Value.Create(site);
        _generatedExpeditionLocations.AddRange(section.GeneratedExpeditionLocations ?? []);
    }

    private void HandleItemChanged(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount)
    {
        // The house plays its cutscene once the map has shown it.
        foreach (var house in Buildings.Items.Where(house => house.RequiredDiscoverTokenID == itemID))
            _cutscenes.Announce(house.DiscoverCutscene);
        if (itemID == ShopOfferController.PREMIUM_ISLAND_UPGRADE_TOKEN_ID)
        {
            _dialogs.Enqueue(new(
                "PREMIUM_ISLAND_PURCHASED_TITLE", "PREMIUM_ISLAND_PURCHASED_BODY", [new("OKAY")], _genericDialog, _ => ShowIsland()));
        }
    }

    private void ShowIsland()
    {
        var token = ShopOfferController.PREMIUM_ISLAND_UPGRADE_TOKEN_ID.Value;
        if (_shopPanel.IsLoadingOrLoaded)
            _shopPanel.CloseMenuAsync().Forget();
        _dialogs.AddDialogStash(SEQUENCE_STASH);
        if (_mapScene.IsLoaded)
        {
            UnlockFogSection(token, ShopOfferController.PREMIUM_ISLAND_LOCATION_ID);
            return;
        }

        _mapScene.OnSceneLoaded += LiftMist;
        if (_mapScene.IsLoading)
            return;

        SetFogUnlockTransitionID(token);
        _mapScene.SwitchToSceneAsync().Forget();

        void LiftMist()
        {
            _mapScene.OnSceneLoaded -= LiftMist;
            (DiscoverAnimationCutscene, DiscoverAnimationCutsceneExpeditionID) = (false, null);
            UnlockFogSection(token, ShopOfferController.PREMIUM_ISLAND_LOCATION_ID);
        }
    }

    private bool HasUnseenOffer(ID spotID) =>
        _storeSpots.Value.AllStoreItemSpots.GetValueOrDefault(spotID) is { Seen: false, CurrentItemID: not null };

    private bool IsHeld(OverworldSectionData section) => _inventory.HasAny(section.UpgradeToken);

    private bool IsOpen(OverworldSectionData section) => _model.ProcessedSectionUnlocks.Contains(section.UpgradeToken);

    /// <param name="UpgradeKey">The token that opens the quarter.</param>
    public readonly record struct UnlockSectionInfo(ID UpgradeKey, ID SectionID);
}
