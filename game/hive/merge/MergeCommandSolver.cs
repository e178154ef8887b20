namespace Amberlea.Hive;

/// <summary>Decides which command a gesture on the merge table makes, if any.</summary>
public sealed class MergeCommandSolver(MergeGridController table, MergeHelper mergeHelper)
{
    public IMergeGridCommand? TryMove(Vector2Int origin, Vector2Int destination)
    {
        if (origin == destination || !IsCellValid(origin) || !IsCellValid(destination) || !table.HasItem(origin))
            return null;
        return IsMerge(origin, destination) ? new MergeCommand(origin, destination, table) : new MoveCommand(origin, destination, table);
    }

    /// <summary>Only what still merges can be thrown away: finished items are collected, and offers are declined.</summary>
    public ClearCommand? TryClear(Vector2Int target) =>
        IsCellValid(target) && table.TryGetItem(target) is { } item
        && !mergeHelper.IsMergeTableOffer(item) && !mergeHelper.IsItemCollectable(item)
            ? new(target, table)
            : null;

    public bool IsCellValid(Vector2Int cell) => table.IsCellValid(cell) && table.IsCellUnlocked(cell);

    public bool IsMerge(Vector2Int origin, Vector2Int destination) =>
        table.TryGetItem(origin) is { } item
        && mergeHelper.IsMergeable(item)
        && table.CalculateMatchCluster(origin, destination)?.Count >= MergeGridController.MIN_MERGE_CELL_COUNT;
}
