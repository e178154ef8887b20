namespace Amberlea.Hive;

/// <summary>One change of what lies on the merge table.</summary>
public interface IMergeGridStateChangeRecord;

/// <summary>An item appeared in an empty cell.</summary>
public readonly record struct MergeGridStateChangeRecord_Add(Vector2Int Cell, ID ItemID, MergeGridItemOrigin Origin)
    : IMergeGridStateChangeRecord;

/// <summary>An item went to an empty cell.</summary>
public readonly record struct MergeGridStateChangeRecord_Move(Vector2Int OldCell, Vector2Int NewCell) : IMergeGridStateChangeRecord;

/// <summary>Two cells exchanged what they held.</summary>
public readonly record struct MergeGridStateChangeRecord_Swap(Vector2Int CellA, Vector2Int CellB) : IMergeGridStateChangeRecord;

/// <summary>An item left the table.</summary>
public readonly record struct MergeGridStateChangeRecord_Remove(Vector2Int Cell, MergeGridItemRemovedSource RemovedSource)
    : IMergeGridStateChangeRecord;

public enum MergeGridItemOrigin
{
    /// <summary>It lay there when the table was opened.</summary>
    UNKNOWN = 0,
    MERGE_RESULT = 1,

    /// <summary>One of the merged kind that was left over.</summary>
    MERGE_REMAINDER = 2,

    /// <summary>From outside: a bundle or an offer.</summary>
    BUNDLE = 3,
}

public enum MergeGridItemRemovedSource
{
    UNKNOWN = 0,
    COLLECTED = 1,

    /// <summary>Thrown away or withdrawn.</summary>
    CLEARED = 2,
    MERGED = 3,
}
