using System.Globalization;
using Quillon.Extensions;

namespace Amberlea.Hive;

// The hive's supply: honey and seeds that come by the clock, and the bundles and loose pieces that it takes out of the inventory.
public sealed partial class HiveManager
{
    public static readonly ID HONEY_BUNDLE_ID = new("BUNDLE_HONEY");
    public static readonly ID SEEDS_BUNDLE_ID = new("BUNDLE_SEEDS");
    public static readonly ID TUTORIAL_SEEDS_BUNDLE_ID = new("BUNDLE_SEEDS_TUTORIAL");

    /// <summary>Odds and ends: gathers the loose items that can still merge.</summary>
    public static readonly ID MAKESHIFT_BUNDLE_ID = new("BUNDLE_MAKESHIFT");

    private const double HONEY_PRODUCTION_COOLDOWN = 3600;
    private const double SEED_PRODUCTION_COOLDOWN = 7200;
    private const int TUTORIAL_SEEDS_LEVEL_THRESHOLD = 4;
    private const float CHANCE_FOR_MINING_ITEM_FROM_BUNDLE = 0.4f;
    private const int NUM_MINING_ITEMS_PER_DAY = 10;

    /// <summary>The tool parts that turn up in bundles, and the share of each.</summary>
    private static readonly (ID Item, float Chance)[] MINING_ITEMS =
        [(new("ITEM_030"), 0.65f), (new("ITEM_031"), 0.05f), (new("ITEM_032"), 0.25f), (new("ITEM_033"), 0.05f)];

    /// <summary>The honey was poured, as far as it fitted.</summary>
    public event Action? OnHoneyBundleOpened;

    /// <summary>The seeds were poured, as far as they fitted.</summary>
    public event Action? OnSeedBundleOpened;

    /// <summary>A stored bundle was poured, as far as it fitted.</summary>
    public event Action? OnItemBundleOpened;

    /// <summary>The stored bundles, oldest first.</summary>
    public IReadOnlyList<ProcessedItemBundleModel> ProcessedItemBundleDataList => model.AllProcessedItemBundles;

    public ProcessedItemBundleModel HoneyProcessedItemBundleData => model.HoneyProcessedItemBundle ??= new() { BundleID = HONEY_BUNDLE_ID };

    public ProcessedItemBundleModel SeedsProcessedItemBundleData => model.SeedProcessedItemBundle ??= new() { BundleID = SEEDS_BUNDLE_ID };

    public Timer? HoneyCollectorTimer
    {
        get;
        private set => (field, model.HoneyCollectorTimerData) = (value, value?.Model);
    }

    public Timer? SeedCollectorTimer
    {
        get;
        private set => (field, model.SeedCollectorTimerData) = (value, value?.Model);
    }

    public bool IsHoneyBundleReady => TimeLeftUntilHoneyBundleReady() < 1;

    public bool IsSeedsBundleReady => TimeLeftUntilSeedsBundleReady() < 1;

    /// <returns>Whole seconds.</returns>
    public long TimeLeftUntilHoneyBundleReady() => (long)(HoneyCollectorTimer?.SecondsRemaining ?? 0);

    /// <returns>Whole seconds.</returns>
    public long TimeLeftUntilSeedsBundleReady() => (long)(SeedCollectorTimer?.SecondsRemaining ?? 0);

    /// <summary>The bundle comes by the clock: it is the honey or the seeds.</summary>
    public static bool IsGenerated(ID bundleID) => bundleID == HONEY_BUNDLE_ID || bundleID == SEEDS_BUNDLE_ID;

    /// <returns>Whole seconds until the honey or the seeds are ready.</returns>
    public long GetTimeLeft(ID bundleID) => bundleID == HONEY_BUNDLE_ID ? TimeLeftUntilHoneyBundleReady() : TimeLeftUntilSeedsBundleReady();

    /// <summary>Pours the honey if it is ready. The next begins to gather only when all of it lies on the table.</summary>
    public void GiveHoneyBundle()
    {
        if (!IsHoneyBundleReady)
            return;

        if (PourGenerated(HoneyProcessedItemBundleData))
        {
            // A bundle counts as ready up to a second before its timer ends, and that end must not clear the next timer.
            HoneyCollectorTimer?.Stop();
            HoneyCollectorTimer = timerFactory.Create(HONEY_PRODUCTION_COOLDOWN, () => HoneyCollectorTimer = null);
            model.HoneyProcessedItemBundle = new() { BundleID = HONEY_BUNDLE_ID };
        }

        audioController.FireAndForget("event:/SFX/HiveScene/Merge_Table_Honey_Tap");
        OnHoneyBundleOpened?.Invoke();
    }

    /// <summary>Pours the seeds like the honey. A beginner gets a simpler bundle, of which no rest is kept.</summary>
    public void GiveSeedsBundle()
    {
        if (!IsSeedsBundleReady)
            return;

        var isBeginner = milestoneManager.PlayerLevel < TUTORIAL_SEEDS_LEVEL_THRESHOLD;
        if (PourGenerated(isBeginner ? new() { BundleID = TUTORIAL_SEEDS_BUNDLE_ID } : SeedsProcessedItemBundleData))
        {
            SeedCollectorTimer?.Stop();
            SeedCollectorTimer = timerFactory.Create(SEED_PRODUCTION_COOLDOWN, () => SeedCollectorTimer = null);
            model.SeedProcessedItemBundle = new() { BundleID = SEEDS_BUNDLE_ID };
        }

        audioController.FireAndForget("event:/SFX/HiveScene/Merge_Table_Seed_Tap");
        OnSeedBundleOpened?.Invoke();
    }

    /// <summary>Pours the newest stored bundle of a kind.</summary>
    /// <returns>False if there is none.</returns>
    public bool OpenStoredBundle(ID bundleID)
    {
        if (model.AllProcessedItemBundles.FindLast(stored => stored.BundleID == bundleID) is not { } bundle)
            return false;

        bundle.IsPartiallyOpened = true;
        if (bundleID != MAKESHIFT_BUNDLE_ID && bundle.CurrentBundleContents.Count == 0)
            GenerateBundleContents(bundle, dataStore.Get<ItemBundleData>().Get(bundleID));
        TryToOpen(bundle);
        return true;
    }

    /// <summary>Pours a stored bundle whose contents have been rolled. It is gone once it is empty.</summary>
    public void TryToOpen(ProcessedItemBundleModel bundle)
    {
        if (Pour(bundle))
            model.AllProcessedItemBundles.Remove(bundle);
        audioController.FireAndForget("event:/SFX/HiveScene/Open_Bundle");
        OnItemBundleOpened?.Invoke();
    }

    /// <summary>Rolls one entry of each of the record's selections, and now and then a tool part.</summary>
    public void GenerateBundleContents(ProcessedItemBundleModel bundle, ItemBundleData data)
    {
        ReadOnlyItemCollection?[] selections = [data.ItemSelection1, data.ItemSelection2, data.ItemSelection3];
        bundle.CurrentBundleContents =
            [.. selections.Where(selection => selection is { Count: > 0 }).Select(selection => selection!.RandomItem())];

        var today = timeController.Now.ToString("dd/MM/yyyy", CultureInfo.InvariantCulture);
        if (today != model.CurrentDayID)
            (model.CurrentDayID, model.MineClearingItemsGivenToday) = (today, 0);

        if (tutorialManager.Value.IsMainTutorialActive)
        {
            analyticsManager.LogEvent("ItemBundleOpened", [new("ItemID", data.ID)]);
        }
        else if (random.Unit() <= CHANCE_FOR_MINING_ITEM_FROM_BUNDLE && model.MineClearingItemsGivenToday < NUM_MINING_ITEMS_PER_DAY)
        {
            bundle.CurrentBundleContents.Add(new(DrawMiningItem(), amount: 1));
            model.MineClearingItemsGivenToday++;
        }
    }

    private ID DrawMiningItem()
    {
        var roll = random.Unit();
        foreach (var (item, chance) in MINING_ITEMS)
        {
            if ((roll -= chance) <= 0)
                return item;
        }

        return MINING_ITEMS[^1].Item;
    }

    private void Validate(ProcessedItemBundleModel bundle)
    {
        dataStore.Get<ItemBundleData>().Get(bundle.BundleID);
        inventory.Validate(bundle.CurrentBundleContents);
    }

    private void RestoreGenerators()
    {
        restorer.Restore(() => model.HoneyProcessedItemBundle, bundle => model.HoneyProcessedItemBundle = bundle, Validate);
        restorer.Restore(() => model.SeedProcessedItemBundle, bundle => model.SeedProcessedItemBundle = bundle, Validate);
        (model.HoneyProcessedItemBundle, model.SeedProcessedItemBundle) = (HoneyProcessedItemBundleData, SeedsProcessedItemBundleData);
        HoneyCollectorTimer = existingTimerFactory.Resume(model.HoneyCollectorTimerData, () => HoneyCollectorTimer = null);
        SeedCollectorTimer = existingTimerFactory.Resume(model.SeedCollectorTimerData, () => SeedCollectorTimer = null);
    }

    private bool PourGenerated(ProcessedItemBundleModel bundle)
    {
        if (!bundle.IsPartiallyOpened)
        {
            bundle.IsPartiallyOpened = true;
            GenerateBundleContents(bundle, dataStore.Get<ItemBundleData>().Get(bundle.BundleID));
        }

        return Pour(bundle);
    }

    /// <returns>Whether all of it found room. The rest stays in the bundle.</returns>
    private bool Pour(ProcessedItemBundleModel bundle)
    {
        var contents = bundle.CurrentBundleContents;
        while (contents is [.., var next])
        {
            var left = table.AddItems(next.ItemID, next.Amount, MergeGridItemOrigin.BUNDLE);
            if (left > 0)
            {
                contents[^1] = new(next.ItemID, left);
                return false;
            }

            contents.RemoveAt(contents.Count - 1);
        }

        return true;
    }

    private void TakeInBundles()
    {
        foreach (var bundleID in HeldItems(InventoryCategoryType.ItemBundle))
        {
            while (inventory.HasAny(bundleID))
            {
                model.AllProcessedItemBundles.Add(new() { BundleID = bundleID });
                inventory.RemoveAmount(bundleID, 1);
            }
        }
    }

    private void TakeInLooseItem(ID itemID)
    {
        var amount = inventory.GetAmount(itemID);
        if (amount == 0 || !mergeHelper.IsMergeable(itemID))
            return;

        var oddsAndEnds = model.AllProcessedItemBundles.Find(bundle => bundle.BundleID == MAKESHIFT_BUNDLE_ID);
        if (oddsAndEnds is null)
            model.AllProcessedItemBundles.Add(oddsAndEnds = new() { BundleID = MAKESHIFT_BUNDLE_ID, IsPartiallyOpened = true });
        oddsAndEnds.CurrentBundleContents.Add(new(itemID, amount));
        inventory.RemoveAmount(itemID, amount);
    }
}
