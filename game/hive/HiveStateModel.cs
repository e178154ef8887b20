using Quillon.Keystrand.Data;

namespace Amberlea.Hive;

/// <summary>What the save keeps of the hive.</summary>
[SavedObject]
public sealed class HiveStateModel(MergeGridModel mergeGridData, MergeTableOfferModel mergeTableOfferData) : IDataBucket
{
    /// <summary>The stored bundles, in the order in which they came.</summary>
    [Saved] public List<ProcessedItemBundleModel> AllProcessedItemBundles { get; private set; } = [];

    [Saved(SkipDefault = true)] public ProcessedItemBundleModel? HoneyProcessedItemBundle { get; set; }
    [Saved(SkipDefault = true)] public ProcessedItemBundleModel? SeedProcessedItemBundle { get; set; }
    [Saved(SkipDefault = true)] public TimerBaseModel? HoneyCollectorTimerData { get; set; }
    [Saved(SkipDefault = true)] public TimerBaseModel? SeedCollectorTimerData { get; set; }

    /// <summary>The upgrade tokens that have been applied.</summary>
    [Saved] public HashSet<ID> AllProcessedUpgrades { get; private set; } = [];

    [Saved] public bool HasBeenVisited { get; set; }

    /// <summary>Tool parts that bundles have brought on the day <see cref="CurrentDayID"/>.</summary>
    [Saved] public int MineClearingItemsGivenToday { get; set; }

    [Saved] public string CurrentDayID { get; set; } = "";

    /// <summary>Counts roof and tower; mending the hive doesn't raise it.</summary>
    [Saved] public int HiveLevel { get; set; }

    [Saved("MergeTableMapData", Reuse = true)] public MergeGridModel MergeGridData { get; } = mergeGridData;
    [Saved(Reuse = true)] public MergeTableOfferModel MergeTableOfferData { get; } = mergeTableOfferData;

    public void Clear()
    {
        AllProcessedItemBundles.Clear();
        AllProcessedUpgrades.Clear();
        (HoneyProcessedItemBundle, SeedProcessedItemBundle, HoneyCollectorTimerData, SeedCollectorTimerData) = (null, null, null, null);
        (HasBeenVisited, MineClearingItemsGivenToday, CurrentDayID, HiveLevel) = (false, 0, "", 0);
        MergeGridData.Clear();
        MergeTableOfferData.Clear();
    }
}
