using Amberlea.Tutorials;
using Quillon.Extensions;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Hive;

/// <summary>The one authority over the merge table. Whatever changes on it is changed here and told as a list of records.</summary>
public sealed class MergeGridController
{
    /// <summary>The smallest cluster that merges.</summary>
    public const int MIN_MERGE_CELL_COUNT = 3;

    private const int PERFECT_MERGE_CELL_COUNT = 5;
    private const int NO_LIMIT = -1;

    private readonly IGridAdjacencyStrategy _adjacency;
    private readonly ItemManager _itemManager;
    private readonly SaveRestorer _restorer;
    private readonly MergeHelper _mergeHelper;
    private readonly AnalyticsManager _analyticsManager;
    private readonly Lazy<TutorialManager> _tutorialManager;
    private readonly Initialisation _initialisation;
    private readonly HashSet<Vector2Int> _unlockedCells = [];
    private MergeGridData? _board;

    public MergeGridController(
        ID dataID,
        IGridAdjacencyStrategy adjacency,
        MergeGridModel model,
        DataStore dataStore,
        ItemManager itemManager,
        SaveRestorer restorer,
        MergeHelper mergeHelper,
        AnalyticsManager analyticsManager,
        Lazy<TutorialManager> tutorialManager,
        IWaits waits)
    {
        (_adjacency, Model, _itemManager, _mergeHelper) = (adjacency, model, itemManager, mergeHelper);
        (_analyticsManager, _tutorialManager, _restorer) = (analyticsManager, tutorialManager, restorer);
        _initialisation = new(async () =>
        {
            await waits.All(dataStore.InitialisationAwaiter, mergeHelper.InitialisationAwaiter);
            _board = dataStore.Get<MergeGridData>().Get(dataID);
        });
    }

    /// <summary>Once for each operation, when the table has changed already.</summary>
    public event Action<IReadOnlyList<IMergeGridStateChangeRecord>>? OnGridChanged;

    /// <summary>Comes before the merge's <see cref="OnGridChanged"/>.</summary>
    public event Action<MergeResultData>? OnMergeCommitted;

    /// <summary>Also comes for the old sections at every start.</summary>
    public event Action<IReadOnlyCollection<Vector2Int>>? OnSectionUnlocked;

    public event Action<Vector2Int>? OnMergeTableOfferTapped;

    public MergeGridModel Model { get; }

    public IReadOnlyDictionary<Vector2Int, ID> AllGridItems => Model.AllGridCells;

    /// <summary>The table's full shape, locked cells too.</summary>
    public IReadOnlySet<Vector2Int> AllGridCells => Board.AllCellPositions;

    private MergeGridData Board => _board ?? throw new InvalidOperationException("MergeGridController has not finished initialising yet.");

    /// <summary>Every five give two new items, three of the rest one more, and what is left stays.</summary>
    public static ItemsFromMerge CalculateItemsFromMerge(int itemCount)
    {
        var (fives, rest) = Math.DivRem(itemCount, PERFECT_MERGE_CELL_COUNT);
        var (threes, left) = Math.DivRem(rest, MIN_MERGE_CELL_COUNT);
        return new((2 * fives) + threes, left);
    }

    public Task InitialiseAsync() => _initialisation.RunAsync();

    /// <summary>Comes once the saved sections are open, so that a piece whose cell is gone finds another one.</summary>
    public void RestoreItems() => _restorer.RestoreEach(
        Model.AllGridCells,
        (cell, itemID) =>
        {
            _mergeHelper.IsItemCollectable(itemID); // Fails for a piece that the game doesn't know.
            if (IsCellValid(cell))
                return;

            SetItem(GetAllEmptyCells()[0], itemID);
            SetItem(cell, itemID: null);
        },
        elsewhere: FindCellOffTheTable);

    public bool IsCellValid(Vector2Int cell) => AllGridCells.Contains(cell);

    public bool IsCellUnlocked(Vector2Int cell) => _unlockedCells.Contains(cell);

    public bool HasItem(Vector2Int cell) => AllGridItems.ContainsKey(cell);

    public ID? TryGetItem(Vector2Int cell) => AllGridItems.GetValueOrDefault(cell);

    public int GetItemCount(ID itemID) => AllGridItems.Values.Count(item => item == itemID);

    public bool HasAnyCollectableItems() => AllGridItems.Values.Any(_mergeHelper.IsItemCollectable);

    /// <summary>Changes a cell without telling anybody.</summary>
    public void SetItem(Vector2Int cell, ID? itemID)
    {
        if (itemID is null)
            Model.AllGridCells.Remove(cell);
        else
            Model.AllGridCells[cell] = itemID;
    }

    public void UnlockGridSection(string sectionID) => UnlockCells(Board.ExpansionGroups[sectionID]);

    public void UnlockCells(IReadOnlyCollection<Vector2Int> cells)
    {
        _unlockedCells.UnionWith(cells);
        OnSectionUnlocked?.Invoke(cells);
    }

    public int GetSectionCellCount(string sectionID) => Board.ExpansionGroups[sectionID].Count;

    public List<Vector2Int> GetAllEmptyCells() => [.. AllGridCells.Where(IsFree)];

    public int GetEmptyCellCount() => AllGridCells.Count(IsFree);

    /// <summary>The neighbours that belong to the table's shape, locked ones too.</summary>
    public List<Vector2Int> GetAdjacentCells(Vector2Int cell) =>
        [.. _adjacency.GetRelativeAdjacentCells(cell).Select(offset => cell + offset).Where(IsCellValid)];

    public List<Vector2Int>? GetAdjacentEmptyCells(Vector2Int cell) => IsCellValid(cell) ? GetAdjacentCells(cell).FindAll(IsFree) : null;

    /// <summary>Searches the unlocked cells breadth first and adds those that match, nearest first.</summary>
    /// <param name="matchLimit">Negative for no limit.</param>
    /// <param name="searchFailedMatches">The search also goes on through cells that don't match.</param>
    public void MatchCells(
        Vector2Int startCell,
        Predicate<Vector2Int> isMatch,
        ICollection<Vector2Int> matches,
        int matchLimit,
        IEnumerable<Vector2Int>? skipCells,
        bool searchFailedMatches)
    {
        if (matchLimit == 0 || !IsCellUnlocked(startCell))
            return;

        var queue = new Queue<Vector2Int>([startCell]);
        HashSet<Vector2Int> visited = [.. skipCells ?? [], startCell];
        var matchCount = 0;
        while (queue.TryDequeue(out var cell))
        {
            if (isMatch(cell))
            {
                matches.Add(cell);
                if (++matchCount == matchLimit)
                    return;
            }
            else if (!searchFailedMatches)
            {
                continue;
            }

            foreach (var neighbour in GetAdjacentCells(cell))
            {
                if (IsCellUnlocked(neighbour) && visited.Add(neighbour))
                    queue.Enqueue(neighbour);
            }
        }
    }

    /// <summary>The dragged item and all its like that hang together with the destination. The cell that it leaves links nothing.</summary>
    public List<Vector2Int>? CalculateMatchCluster(Vector2Int originCell, Vector2Int destinationCell)
    {
        if (originCell == destinationCell || !IsCellUnlocked(originCell) || !IsCellUnlocked(destinationCell))
            return null;
        if (TryGetItem(originCell) is not { } item || TryGetItem(destinationCell) != item)
            return null;

        List<Vector2Int> cluster = [originCell];
        MatchCells(destinationCell, cell => TryGetItem(cell) == item, cluster, NO_LIMIT, [originCell], searchFailedMatches: false);
        return cluster;
    }

    /// <summary>What a drop would merge. It doesn't ask whether the item becomes anything.</summary>
    public MergeResultData? PredictMerge(Vector2Int origin, Vector2Int destination, int minMatchClusterSize) =>
        CalculateMatchCluster(origin, destination) is { } cluster && cluster.Count >= minMatchClusterSize
            ? new(AllGridItems[destination], cluster, CalculateItemsFromMerge(cluster.Count), destination)
            : null;

    public void ExecuteMerge(MergeResultData? result)
    {
        if (result is null)
            return;

        // All that can fail comes first, so that a failed merge loses nothing.
        var (newCount, remainingCount) = result.ItemsFromMerge;
        var newItems = Enumerable.Range(0, newCount).Select(_ => DrawResult(result.MergeItemID)).ToList();
        var places = FindClosest(newCount + remainingCount, result.Destination, c => !HasItem(c) || result.CellsCleared.Contains(c));
        if (places is null || places.Count < newCount + remainingCount)
            throw new InvalidOperationException("Merge failed! Not enough empty cells!");

        List<IMergeGridStateChangeRecord> records = [];
        foreach (var cell in result.CellsCleared)
            records.Add(Take(cell, MergeGridItemRemovedSource.MERGED));
        for (var i = 0; i < newCount; i++)
            records.Add(Put(places[i], newItems[i], MergeGridItemOrigin.MERGE_RESULT));
        for (var i = newCount; i < places.Count; i++)
            records.Add(Put(places[i], result.MergeItemID, MergeGridItemOrigin.MERGE_REMAINDER));

        OnMergeCommitted?.Invoke(result);
        OnGridChanged?.Invoke(records);
    }

    /// <returns>At most so many, nearest first; nothing when there is none.</returns>
    public List<Vector2Int>? GetClosestEmptyCells(int count, Vector2Int targetCell) => FindClosest(count, targetCell, IsFree);

    public bool TryGetClosestEmptyCell(Vector2Int cell, out Vector2Int closest)
    {
        var found = GetClosestEmptyCells(count: 1, cell);
        closest = found?[0] ?? Vector2Int.Zero;
        return found is not null;
    }

    /// <summary>Pours items onto the table, in a clump about a random free cell, and in further ones where free cells lie apart.</summary>
    /// <returns>How many found no room.</returns>
    public int AddItems(ID itemID, int count, MergeGridItemOrigin origin)
    {
        List<IMergeGridStateChangeRecord> records = [];
        while (records.Count < count && GetAllEmptyCells() is [_, ..] empty)
        {
            foreach (var cell in GetClosestEmptyCells(count - records.Count, empty.RandomItem())!)
                records.Add(Put(cell, itemID, origin));
        }

        if (records.Count > 0)
            OnGridChanged?.Invoke(records);
        return count - records.Count;
    }

    /// <summary>Saves keep things where an earlier shape of the table had unlocked cells.</summary>
    public void MoveItemsToUnlockedCells()
    {
        foreach (var cell in AllGridItems.Keys.Where(cell => !IsCellUnlocked(cell)).ToList())
        {
            if (GetAllEmptyCells() is [var free, ..])
                MoveItem(cell, free);
        }
    }

    public void MoveItem(Vector2Int origin, Vector2Int destination)
    {
        var item = TryGetItem(origin) ?? throw new ArgumentException($"Invalid origin: {origin}", nameof(origin));
        if (TryGetItem(destination) is { } occupant)
            throw new InvalidOperationException($"Cannot move an item to a non-empty cell! destination {destination} contains {occupant}");

        SetItem(destination, item);
        SetItem(origin, itemID: null);
        Announce(new MergeGridStateChangeRecord_Move(origin, destination));
    }

    public void SwapItems(Vector2Int origin, Vector2Int destination)
    {
        var (first, second) = (TryGetItem(origin), TryGetItem(destination));
        SetItem(origin, second);
        SetItem(destination, first);
        Announce(new MergeGridStateChangeRecord_Swap(origin, destination));
    }

    public void RemoveItem(Vector2Int target) => Announce(Take(target, MergeGridItemRemovedSource.CLEARED));

    /// <summary>Answers a tap: a finished item goes into the inventory, an offer asks to be shown.</summary>
    /// <returns>Whether something was collected.</returns>
    public bool TryCollectItem(Vector2Int cell)
    {
        if (TryGetItem(cell) is not { } item)
            return false;
        if (!_mergeHelper.IsItemCollectable(item))
        {
            if (_mergeHelper.IsMergeTableOffer(item))
                OnMergeTableOfferTapped?.Invoke(cell);
            return false;
        }

        _itemManager.AddAmount(item, 1, MergeHelper.GetCellContextID(cell));
        if (_tutorialManager.Value.IsMainTutorialActive)
            _analyticsManager.LogEvent("MergeItemCollected", [new("ItemID", item)]);
        Announce(Take(cell, MergeGridItemRemovedSource.COLLECTED));
        return true;
    }

    private Vector2Int FindCellOffTheTable(Vector2Int cell)
    {
        while (IsCellValid(cell) || HasItem(cell))
            cell += new Vector2Int(1, 0);
        return cell;
    }

    private bool IsFree(Vector2Int cell) => IsCellUnlocked(cell) && !HasItem(cell);

    private List<Vector2Int>? FindClosest(int count, Vector2Int target, Predicate<Vector2Int> isMatch)
    {
        List<Vector2Int> found = [];
        if (IsCellValid(target))
            MatchCells(target, isMatch, found, count, skipCells: null, searchFailedMatches: true);
        return found.Count > 0 ? found : null;
    }

    private ID DrawResult(ID itemID) =>
        _mergeHelper.GetMergeResultItemID(itemID) ?? throw new InvalidOperationException($"No valid merge result for item {itemID}");

    private MergeGridStateChangeRecord_Add Put(Vector2Int cell, ID itemID, MergeGridItemOrigin origin)
    {
        SetItem(cell, itemID);
        return new(cell, itemID, origin);
    }

    private MergeGridStateChangeRecord_Remove Take(Vector2Int cell, MergeGridItemRemovedSource source)
    {
        SetItem(cell, itemID: null);
        return new(cell, source);
    }

    private void Announce(IMergeGridStateChangeRecord record) => OnGridChanged?.Invoke([record]);
}
