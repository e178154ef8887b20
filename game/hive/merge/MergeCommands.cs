namespace Amberlea.Hive;

/// <summary>What a gesture on the merge table will do. It can be previewed while the item is still held.</summary>
public interface IMergeGridCommand
{
    /// <summary>Adds a record for each item that would move.</summary>
    void Predict(ICollection<MergeGridCommandChangeRecord> changedCells);

    void Execute();
}

/// <summary>Where an item would go. An end without a cell lies off the table.</summary>
public readonly record struct MergeGridCommandChangeRecord
{
    public MergeGridCommandChangeRecord(Vector2Int? origin, Vector2Int? destination)
    {
        if (origin == destination)
        {
            throw new InvalidOperationException(origin is null
                ? "Cannot create a MergeGridCommandChangeRecord with both the origin and destination being null!"
                : "Cannot create a MergeGridCommandChangeRecord in which no change occurs!");
        }

        (Origin, Destination) = (origin, destination);
    }

    public Vector2Int? Origin { get; }

    public Vector2Int? Destination { get; }

    /// <summary>The cell of the item that the record is about.</summary>
    public Vector2Int Cell => Origin ?? Destination ?? throw new InvalidOperationException("Change record contains no data.");
}

/// <summary>Merges the cluster at the destination, as it is at that moment.</summary>
public sealed record MergeCommand(Vector2Int Origin, Vector2Int Destination, MergeGridController MergeGridController) : IMergeGridCommand
{
    private MergeResultData? Result => MergeGridController.PredictMerge(Origin, Destination, MergeGridController.MIN_MERGE_CELL_COUNT);

    public void Predict(ICollection<MergeGridCommandChangeRecord> changedCells)
    {
        foreach (var cell in Result?.CellsCleared ?? [])
        {
            if (cell != Destination)
                changedCells.Add(new(cell, Destination));
        }
    }

    public void Execute() => MergeGridController.ExecuteMerge(Result);
}

/// <summary>Puts an item on a cell. What lies there steps aside, or changes places with it when there is no room.</summary>
public sealed record MoveCommand(Vector2Int Origin, Vector2Int Destination, MergeGridController MergeGridController) : IMergeGridCommand
{
    public enum MoveType
    {
        MOVE = 0,
        SWAP = 1,
        SHUNT = 2,
    }

    public (MoveType Type, Vector2Int ShuntCell) CalculateMoveType()
    {
        if (!MergeGridController.HasItem(Destination))
            return (MoveType.MOVE, Vector2Int.Zero);
        return MergeGridController.GetAdjacentEmptyCells(Destination) is [var free, ..]
            ? (MoveType.SHUNT, free)
            : (MoveType.SWAP, Vector2Int.Zero);
    }

    public void Predict(ICollection<MergeGridCommandChangeRecord> changedCells)
    {
        changedCells.Add(new(Origin, Destination));
        var (type, shuntCell) = CalculateMoveType();
        if (type != MoveType.MOVE)
            changedCells.Add(new(Destination, type == MoveType.SHUNT ? shuntCell : Origin));
    }

    public void Execute()
    {
        var (type, shuntCell) = CalculateMoveType();
        if (type == MoveType.SHUNT)
            MergeGridController.MoveItem(Destination, shuntCell);
        if (type == MoveType.SWAP)
            MergeGridController.SwapItems(Origin, Destination);
        else
            MergeGridController.MoveItem(Origin, Destination);
    }
}

/// <summary>Throws an item away.</summary>
public sealed record ClearCommand(Vector2Int Target, MergeGridController MergeGridController) : IMergeGridCommand
{
    public void Predict(ICollection<MergeGridCommandChangeRecord> changedCells) => changedCells.Add(new(Target, destination: null));

    public void Execute() => MergeGridController.RemoveItem(Target);
}
