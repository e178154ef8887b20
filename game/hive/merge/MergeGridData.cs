namespace Amberlea.Hive;

/// <summary>The merge table's shape.</summary>
/// <param name="ExpansionGroups">The cells that each upgrade token opens.</param>
public sealed record MergeGridData(
    ID ID,
    IReadOnlySet<Vector2Int> AllCellPositions,
    IReadOnlyDictionary<string, IReadOnlyList<Vector2Int>> ExpansionGroups) : BaseData(ID);
