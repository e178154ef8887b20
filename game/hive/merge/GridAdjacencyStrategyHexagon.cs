namespace Amberlea.Hive;

/// <summary>Tells which cells touch.</summary>
public interface IGridAdjacencyStrategy
{
    /// <summary>The offsets that lead from a cell to its neighbours.</summary>
    IReadOnlyList<Vector2Int> GetRelativeAdjacentCells(Vector2Int targetCell);
}

/// <summary>Hexagons in rows, every odd one shifted to the right. The order of the offsets decides every tie on the table.</summary>
public sealed class GridAdjacencyStrategyHexagon : IGridAdjacencyStrategy
{
    private static readonly Vector2Int[] ADJACENT_CELLS_EVEN = [new(0, 1), new(1, 0), new(-1, -1), new(0, -1), new(-1, 0), new(-1, 1)];
    private static readonly Vector2Int[] ADJACENT_CELLS_ODD = [new(0, 1), new(1, 0), new(1, -1), new(0, -1), new(-1, 0), new(1, 1)];

    public IReadOnlyList<Vector2Int> GetRelativeAdjacentCells(Vector2Int targetCell) =>
        (targetCell.Y & 1) == 0 ? ADJACENT_CELLS_EVEN : ADJACENT_CELLS_ODD;
}
