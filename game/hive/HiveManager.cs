using System.Globalization;
using Amberlea.Bees;
using Amberlea.Levels;
using Amberlea.Recipes;
using Amberlea.Tutorials;
using Quillon.Keystrand.Localisation;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Hive;

/// <summary>Runs the hive: its upgrades, its merge mode, and whether it wants the player. Its bundles have a file of their own.</summary>
public sealed partial class HiveManager(
    HiveStateModel model,
    TimeController timeController,
    DataStore dataStore,
    Inventory inventory,
    SaveRestorer restorer,
    RecipeManager recipeManager,
    MilestoneManager milestoneManager,
    BeeListController beeListController,
    MergeGridController table,
    MergeHelper mergeHelper,
    AnalyticsManager analyticsManager,
    Lazy<TutorialManager> tutorialManager,
    Timer.Factory timerFactory,
    Timer.ExistingFactory existingTimerFactory,
    AudioController audioController,
    Lazy<IGameInitialisationCompleteAwaiter> gameInitialisation,
    UpgradeModalDialogSceneController upgradeDialog,
    ILocalisationProvider localisationProvider,
    ModalDialogController modalDialogController,
    IRandom random,
    IWaits waits) : IGameInitialisationCompleteListener
{
    public static readonly ID HIVE_MERGE_TABLE_ID = new("HiveMergeTable");

    /// <summary>Professor Quill, with whom the hive opens. Merges are his chores.</summary>
    public static readonly ID FIRST_CRAFTER_ID = new("BEE_CRAFTER_01");

    /// <summary>Each opens the section of the table that has its name.</summary>
    public static readonly IReadOnlyList<ID> MERGE_TABLE_UPGRADES =
    [
        MilestoneManager.STARTING_HIVE_UPGRADE_ID,
        .. Enumerable.Range(1, 25).Select(n => new ID(string.Create(CultureInfo.InvariantCulture, $"UPGRADE_MERGETABLE_{n:000}"))),
    ];

    public static readonly IReadOnlyList<ID> HIVE_UPGRADES =
        [MilestoneManager.STARTING_HIVE_UPGRADE_ID, new("UPGRADE_HIVE_002"), new("UPGRADE_HIVE_003")];

    private readonly TaskCompletionSource _tableRestored = new();

    public delegate void MergeModeStateChangedDelegate(bool isEnteringMergeMode);

    public delegate void OnTooltipSceneChangeHandler(string locationToPan);

    public delegate void OnUpgradeTokenEarnedHandler(string upgradeTokenID);

    public event MergeModeStateChangedDelegate? OnMergeModeStateChanged;

    /// <summary>Somebody wants to show the player a place of the hive in which she stands.</summary>
    public event OnTooltipSceneChangeHandler? OnTooltipSceneChange;

    /// <summary>A section of the table has opened for the first time.</summary>
    public event OnUpgradeTokenEarnedHandler? OnUpgradeTokenEarned;

    public bool IsInitialised => timeController.IsInitialised;

    public IReadOnlySet<ID> AllProcessedUpgrades => model.AllProcessedUpgrades;

    public int HiveLevel => model.HiveLevel;

    public bool HasBeenVisited
    {
        get => model.HasBeenVisited;
        set => model.HasBeenVisited = value;
    }

    public MergeGridModel MergeGridData => model.MergeGridData;

    public bool MergeTableUnlocked { get; private set; }

    public bool IsHiveUnlocked => inventory.HasAny(FIRST_CRAFTER_ID);

    /// <summary>The player is at the table, which fills the screen.</summary>
    public bool IsInMergeMode { get; private set; }

    public Task InitialiseAsync() => waits.All(
        dataStore.InitialisationAwaiter,
        timeController.InitialisationAwaiter,
        beeListController.InitialiseAsync(),
        gameInitialisation.Value.WaitForInitialisationCompleted(),
        _tableRestored.Task);

    public void OnGameInitialisationCompleted()
    {
        restorer.RestoreEach(model.AllProcessedItemBundles, Validate);
        RestoreGenerators();
        MergeTableUnlocked = inventory.HasAny(MilestoneManager.STARTING_HIVE_UPGRADE_ID);
        inventory.OnItemChanged += HandleItemChanged;
        TakeInBundles();
        foreach (var itemID in HeldItems(InventoryCategoryType.Item))
            TakeInLooseItem(itemID);
        RestoreTableAsync().Forget();
    }

    public void EnterMergeMode(bool isEnteringMergeMode)
    {
        if (isEnteringMergeMode == IsInMergeMode)
            return;

        IsInMergeMode = isEnteringMergeMode;
        OnMergeModeStateChanged?.Invoke(isEnteringMergeMode);
    }

    public void TooltipSceneChange(string? location)
    {
        if (!string.IsNullOrEmpty(location))
            OnTooltipSceneChange?.Invoke(location);
    }

    public ID? GetBeeIDForCraftingStationID(ID stationID) => dataStore.Get<HiveStationData>().Get(stationID).BeeID;

    /// <summary>The pages of a station's recipe book that the player has, in their order.</summary>
    public IReadOnlyList<ID> GetListOfUnlockedRecipeGroupsForStation(ID stationID)
    {
        if (!dataStore.Get<HiveStationData>().TryGet(stationID, out var station))
            throw new InvalidOperationException($"HiveStationData not found for ID: {stationID}");

        var later = (station.RecipeGroupUpgradeToken ?? []).Zip(station.RecipeGroupForUnlock ?? [], (token, group) => (token, group));
        return [.. station.StartingRecipeGroups, .. later.Where(page => inventory.HasAny(page.token)).Select(page => page.group)];
    }

    /// <summary>That of the station's loudest page; none while it has no bee.</summary>
    public AttentionLevel GetAttentionLevelForHiveStationID(ID stationID) =>
        GetBeeIDForCraftingStationID(stationID) is { } bee && beeListController.IsBeeUnlocked(bee)
            ? GetListOfUnlockedRecipeGroupsForStation(stationID)
                .Select(recipeManager.GetAttentionLevelForRecipeGroup).DefaultIfEmpty().Max()
            : AttentionLevel.None;

    /// <summary>There is something to do in the hive.</summary>
    public bool DoesRequireAttention() =>
        (MergeTableUnlocked && (IsHoneyBundleReady || IsSeedsBundleReady))
        || dataStore.Get<HiveStationData>().AllItemIDs.Any(station => GetAttentionLevelForHiveStationID(station) == AttentionLevel.High)
        || (table.GetEmptyCellCount() > 0 && ProcessedItemBundleDataList.Any(bundle => !bundle.IsPartiallyOpened));

    /// <summary>The table is ready only after the game's start has ended, so tokens that came before wait until then.</summary>
    private async Task RestoreTableAsync()
    {
        await table.InitialiseAsync();
        table.OnSectionUnlocked += _ => MergeTableUnlocked = true;
        foreach (var token in MERGE_TABLE_UPGRADES.Where(model.AllProcessedUpgrades.Contains))
            table.UnlockGridSection(token);
        table.RestoreItems();
        ApplyNewUpgrades();
        table.MoveItemsToUnlockedCells();
        _tableRestored.SetResult();
    }

    private void HandleItemChanged(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount)
    {
        if (category == InventoryCategoryType.ItemBundle && newAmount > oldAmount)
            TakeInBundles();
        else if (category == InventoryCategoryType.Item && newAmount > oldAmount)
            TakeInLooseItem(itemID);
        else if (category == InventoryCategoryType.UpgradeToken && _tableRestored.Task.IsCompleted)
            ApplyNewUpgrades();
    }

    /// <summary>A copy, since the inventory changes while it is walked.</summary>
    private List<ID> HeldItems(InventoryCategoryType category) => [.. inventory.GetItems(category).Keys];

    private void ApplyNewUpgrades()
    {
        var held = HeldItems(InventoryCategoryType.UpgradeToken);
        foreach (var token in MERGE_TABLE_UPGRADES.Union(HIVE_UPGRADES).Where(held.Contains))
        {
            if (!model.AllProcessedUpgrades.Add(token))
                continue;

            if (MERGE_TABLE_UPGRADES.Contains(token))
                EnlargeTable(token);
            else
                RaiseHiveLevel();
        }
    }

    private void EnlargeTable(ID token)
    {
        table.UnlockGridSection(token);
        OnUpgradeTokenEarned?.Invoke(token);
        if (token == MilestoneManager.STARTING_HIVE_UPGRADE_ID)
            return;

        var cells = table.GetSectionCellCount(token).ToString(CultureInfo.InvariantCulture);
        ShowUpgrade("MERGE_TABLE_UPGRADED_TITLE", localisationProvider.GetString("MERGE_TABLE_UPGRADED_DESC", cells), "UPGRADE_MERGE");
    }

    private void RaiseHiveLevel()
    {
        model.HiveLevel = Math.Min(model.HiveLevel + 1, HIVE_UPGRADES.Count);
        ShowUpgrade("HIVE_UPGRADED_TITLE", "HIVE_UPGRADED_DESC", "UPGRADE_HIVE");
    }

    private void ShowUpgrade(string title, string body, string pictures) => modalDialogController.Enqueue(
        new UpgradeModalDialog(title, body, [new("CONTINUE")], upgradeDialog)
        {
            ImagePath = $"{pictures}_ITEM",
            BodyImagePath = "UPGRADE_MERGE_GLOW",
            PlusImagePath = $"{pictures}_PLUS",
            DecorImagePath = "NAV_HIVE_ACTIVE",
        });
}
