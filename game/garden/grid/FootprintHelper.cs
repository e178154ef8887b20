using System.Numerics;

namespace Amberlea.Garden;

/// <summary>The geometry of footprints on the isometric grid, measured from the centre of cell (0, 0).</summary>
public static class FootprintHelper
{
    public static readonly Vector2 CELL_SIZE = new(1, 0.5f);
    public static readonly ID ONE_CELL_FOOTPRINT_ID = new("Footprint1X1");

    /// <param name="position">In cells, which may be fractional.</param>
    public static Vector2 ConvertCellPosToWorldPos(Vector2 position) =>
        new Vector2(position.X - position.Y, position.X + position.Y) * CELL_SIZE / 2;

    /// <param name="forceParallelogram">Give the corners of the parallelogram from (0, 0), even where the footprint lacks them.</param>
    /// <returns>The leftmost, rightmost, bottom and top cell.</returns>
    public static Vector2Int[] GetFootprintBoundaryTiles(IReadOnlyCollection<Vector2Int> tiles, bool forceParallelogram)
    {
        if (tiles.Count < 2)
            return new Vector2Int[4];

        Vector2Int[] extremes =
            [tiles.MinBy(t => t.X - t.Y), tiles.MaxBy(t => t.X - t.Y), tiles.MinBy(t => t.X + t.Y), tiles.MaxBy(t => t.X + t.Y)];
        if (!forceParallelogram)
            return extremes;

        var (x, y) = (extremes.Max(t => t.X), extremes.Max(t => t.Y));
        return [new(0, y), new(x, 0), Vector2Int.Zero, new(x, y)];
    }

    /// <returns>The left, bottom, right and top corner of the footprint's outline.</returns>
    public static Vector2[] GetCorners(IReadOnlyCollection<Vector2Int> tiles)
    {
        var cells = GetFootprintBoundaryTiles(tiles, forceParallelogram: true);
        return [Corner(cells[0], -1, 0), Corner(cells[2], 0, -1), Corner(cells[1], 1, 0), Corner(cells[3], 0, 1)];

        static Vector2 Corner(Vector2Int cell, int x, int y) => ConvertCellPosToWorldPos(cell) + (new Vector2(x, y) * CELL_SIZE / 2);
    }

    /// <returns>The midpoints of the outline's lower left, lower right, upper left and upper right side.</returns>
    public static Vector2[] GetSideMidpoints(IReadOnlyCollection<Vector2Int> tiles)
    {
        var corners = GetCorners(tiles);
        var (left, bottom, right, top) = (corners[0], corners[1], corners[2], corners[3]);
        return [(left + bottom) / 2, (right + bottom) / 2, (left + top) / 2, (right + top) / 2];
    }
}
