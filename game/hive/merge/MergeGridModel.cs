namespace Amberlea.Hive;

/// <summary>What the save keeps of the merge table. Which cells are open follows from the upgrades, so it isn't saved.</summary>
[SavedObject]
public sealed class MergeGridModel
{
    /// <summary>A cell without an entry is empty.</summary>
    [Saved] public Dictionary<Vector2Int, ID> AllGridCells { get; } = [];

    /// <summary>The table of saves older than version 9.</summary>
    [Saved(SkipDefault = true)] public List<HexTileModel>? AllHexTiles { get; set; }

    public void Clear()
    {
        AllGridCells.Clear();
        AllHexTiles?.Clear();
    }

    /// <summary>Do not use! Removed in V9.</summary>
    [SavedObject]
    public sealed class HexTileModel
    {
        [Saved] public ID? ItemID { get; set; }
        [Saved] public Vector2Int GridPosition { get; set; }
    }
}
