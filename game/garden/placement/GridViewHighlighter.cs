namespace Amberlea.Garden;

/// <summary>
/// Shows the grid while the edit menu is open. It tints cells by replacing the tiles of the base grid, whose tilemap is hidden otherwise.
/// </summary>
public sealed class GridViewHighlighter : Component
{
    private const string CELL_PICTURE = "placement-cell";

    [Inject] private readonly ITileOccupationChecker _tileOccupationChecker = null!;
    private BaseTileGridView _gridView = null!;
    private GridRenderer _lines = null!;
    private Tile _occupiedTile = null!;
    private Tile _highlightedTile = null!;

    public bool IsTileRendererEnabled
    {
        get => _gridView.Tilemap.Enabled;
        set => _gridView.Tilemap.Enabled = value;
    }

    /// <summary>The look of a free cell, for the base grid's accessible tile.</summary>
    public static Tile CreateFreeTile(PictureIndex pictures) =>
        new() { Name = "Free", Picture = pictures.Find(CELL_PICTURE), Color = Palette.CELL_ALLOWED };

    /// <param name="gridView">Painted already.</param>
    public static GridViewHighlighter Build(BaseTileGridView gridView)
    {
        var highlighter = gridView.Object.Add<GridViewHighlighter>();
        var picture = gridView.Object.Runtime.Pictures.Find(CELL_PICTURE);
        highlighter._gridView = gridView;
        highlighter._occupiedTile = new() { Name = "Occupied", Picture = picture, Color = Palette.CELL_FORBIDDEN };
        highlighter._highlightedTile = new() { Name = "Highlighted", Picture = picture, Color = Palette.CELL_CHOSEN.WithAlpha(0.9f) };
        highlighter._lines = GridRenderer.CreateLines(gridView);
        highlighter._lines.Object.Active = false;
        return highlighter;
    }

    /// <summary>Fades the lines in and gives every accessible cell its resting tint.</summary>
    public void Setup()
    {
        if (!IsTileRendererEnabled)
            throw new InvalidOperationException("TileRenderer must be enabled to setup GridViewHighlighter!");
        if (!Object.IsActiveInTree)
            throw new InvalidOperationException("TileRenderer must be active in the hierarchy to setup GridViewHighlighter!");

        SetGridLinesShowing(true);
        ResetTileColours(_gridView.GetAllTileCellPositions());
    }

    public void Hide() => SetGridLinesShowing(false);

    public void HighlightTile(Vector2Int cellPosition, bool canHighlightOccupiedTile)
    {
        if (canHighlightOccupiedTile || !_tileOccupationChecker.IsTileOccupied(cellPosition))
            Tint(cellPosition, _highlightedTile);
        else
            ResetTileColour(cellPosition);
    }

    public void HighlightTiles(IReadOnlyList<Vector2Int> cells)
    {
        for (var i = 0; i < cells.Count; i++)
            HighlightTile(cells[i], canHighlightOccupiedTile: true);
    }

    public void ResetTileColour(Vector2Int cellPosition) =>
        Tint(cellPosition, _tileOccupationChecker.IsTileOccupied(cellPosition) ? _occupiedTile : _gridView.AccessibleTile);

    public void ResetTileColours(IReadOnlyList<Vector2Int> cells)
    {
        for (var i = 0; i < cells.Count; i++)
            ResetTileColour(cells[i]);
    }

    public void SetGridLinesShowing(bool shouldShow)
    {
        if (shouldShow == _lines.Object.Active)
            return;

        Tweens.Kill(_lines);
        _lines.Object.Active = true;
        if (shouldShow)
            _lines.FadeTo(GridRenderer.SHOWN_ALPHA, 0.35, Ease.InOutQuad);
        else
            _lines.FadeTo(0, 0.25, Ease.InOutQuad).OnCompleted(() => _lines.Object.Active = false);
    }

    /// <summary>Any tile but the inaccessible one counts as open ground, so blocked cells are never painted.</summary>
    private void Tint(Vector2Int cell, Tile tile)
    {
        if (_gridView.IsTileAccessible(cell) && _gridView.GetTile(cell) != tile)
            _gridView.SetTile(cell, tile);
    }
}
