using System.Numerics;

namespace Amberlea.Garden;

/// <summary>A tilemap as a grid of cells: what is painted on a cell, and where it lies in the world.</summary>
public class GridView : Component
{
    public required Tilemap Tilemap { get; init; }

    /// <summary>Off for a map that only holds data.</summary>
    public bool ShowTilemapRenderer { get; init; } = true;

    public Vector2Int GridOrigin => Tilemap.Origin;

    public Vector2Int GridSize => Tilemap.Size;

    /// <summary>Every cell of the bounds, painted or not; x runs fastest.</summary>
    public IEnumerable<Vector2Int> AllPositionsWithin => Tilemap.AllPositionsWithin;

    public Tile? GetTile(Vector2Int cellPosition) => Tilemap.GetTile(cellPosition);

    public bool HasTile(Vector2Int cellPosition) => Tilemap.HasTile(cellPosition);

    public void SetTile(Vector2Int cellPosition, Tile tile) => Tilemap.SetTile(cellPosition, tile);

    public void RemoveTile(Vector2Int cellPosition) => Tilemap.SetTile(cellPosition, null);

    public Tile? GetTileAtWorldPosition(Vector2 worldPosition) => GetTile(ConvertWorldPositionToCellPosition(worldPosition));

    public Vector2Int ConvertWorldPositionToCellPosition(Vector2 worldPosition) => Tilemap.WorldToCell(worldPosition);

    /// <returns>The centre of the cell.</returns>
    public Vector2 ConvertCellPositionToWorldPosition(Vector2Int cellPosition) => Tilemap.CellToWorld(cellPosition);

    /// <summary>
    /// The cell under a point. Before the near edges that is a border cell; beyond the far edges, one just outside the grid.
    /// </summary>
    public Vector2Int GetClosestCellCoordinate(Vector2 worldPosition)
    {
        var cell = ConvertWorldPositionToCellPosition(worldPosition);
        var end = GridOrigin + GridSize;
        return new(Math.Clamp(cell.X, GridOrigin.X, end.X), Math.Clamp(cell.Y, GridOrigin.Y, end.Y));
    }

    public List<Vector2Int> GetAllTileCellPositions() => [.. AllPositionsWithin.Where(HasTile)];

    protected override void OnCreated() => Tilemap.Enabled = ShowTilemapRenderer;
}
