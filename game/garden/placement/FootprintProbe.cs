namespace Amberlea.Garden;

/// <summary>Tries a footprint on the grid, and highlights it where it fits.</summary>
public sealed class FootprintProbe(BaseTileGridView gridView, GardenGridEntityViewListController views, GridViewHighlighter highlighter)
{
    private readonly List<Vector2Int> _cells = [];
    private readonly List<Vector2Int> _highlighted = [];

    /// <param name="footprint">An unknown one fits nowhere.</param>
    /// <param name="moved">The entity that would go there; its own cells count as free.</param>
    public bool Fits(FootprintData? footprint, Vector2Int gridPosition, GridEntityView? moved = null)
    {
        _cells.Clear();
        if (footprint is null)
            return false;

        _cells.AddRange(footprint.RelativeBaseTiles);
        for (var i = 0; i < _cells.Count; i++)
        {
            var cell = _cells[i] += gridPosition;
            if (!gridView.IsTileAccessible(cell) || (views.HasEntity(cell, out var other) && other != moved))
                return false;
        }

        return true;
    }

    /// <summary>Moves the highlight there if it fits, and takes it away if not.</summary>
    /// <inheritdoc cref="Fits"/>
    public bool Highlight(FootprintData? footprint, Vector2Int gridPosition, GridEntityView? moved = null)
    {
        var fits = Fits(footprint, gridPosition, moved);
        if (fits && _highlighted.Count > 0 && _highlighted[0] == _cells[0])
            return true;

        ClearHighlight();
        if (fits)
            _highlighted.AddRange(_cells);
        highlighter.HighlightTiles(_highlighted);
        return fits;
    }

    public void ClearHighlight()
    {
        highlighter.ResetTileColours(_highlighted);
        _highlighted.Clear();
    }
}
