namespace Amberlea.Hive;

/// <summary>One merge, before or after it has happened.</summary>
/// <param name="CellsCleared">The cluster: the dragged item, the one it was dropped on, then the rest, nearest first.</param>
/// <param name="Destination">Where the item was dropped; the first new item lands there.</param>
public sealed record MergeResultData(
    ID MergeItemID,
    IReadOnlyList<Vector2Int> CellsCleared,
    ItemsFromMerge ItemsFromMerge,
    Vector2Int Destination);

/// <summary>How many items a merge leaves: of the next kind, and of the merged one.</summary>
public readonly record struct ItemsFromMerge(int NumNewItems, int NumRemainingOldItems)
{
    /// <summary>Five or more were merged, which gives more than threes would.</summary>
    public bool IsPerfect => NumNewItems > 1;

    public override string ToString() => $"({NumNewItems}, {NumRemainingOldItems})";
}
