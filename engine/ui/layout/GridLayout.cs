using System.Numerics;

namespace Engine;

/// <summary>Places children of one size in rows, or in columns if the number of rows is settled.</summary>
public sealed class GridLayout : LayoutGroup
{
    private Vector2 _cellSize = new(100);
    private Vector2 _spacing;
    private int _columns;
    private int _rows;
    private bool _alignsLastRow;

    public Vector2 CellSize
    {
        get => _cellSize;
        set => Change(ref _cellSize, value);
    }

    public Vector2 Spacing
    {
        get => _spacing;
        set => Change(ref _spacing, value);
    }

    /// <summary>How many stand side by side; 0 for as many as there is room for.</summary>
    public int Columns
    {
        get => _columns;
        set => Change(ref _columns, value);
    }

    /// <summary>If not 0, columns of so many are filled one after another.</summary>
    public int Rows
    {
        get => _rows;
        set => Change(ref _rows, value);
    }

    /// <summary>A last row that isn't full is aligned like the whole; otherwise it begins at the left.</summary>
    public bool AlignsLastRow
    {
        get => _alignsLastRow;
        set => Change(ref _alignsLastRow, value);
    }

    protected override Vector2 Measure(List<UiRect> items, float width)
    {
        if (items.Count == 0)
            return Vector2.Zero;

        var (columns, rows) = Shape(items.Count, width);
        return (new Vector2(columns, rows) * (_cellSize + _spacing)) - _spacing;
    }

    protected override void Place(List<UiRect> items, Vector2 room, Vector2 corner)
    {
        var (columns, rows) = Shape(items.Count, room.X);
        var missing = _alignsLastRow && _rows == 0 ? (columns * rows) - items.Count : 0;
        for (var i = 0; i < items.Count; i++)
        {
            var cell = _rows > 0
                ? new Vector2(i / _rows, i % _rows)
                : new Vector2((i % columns) + (i / columns == rows - 1 ? missing * Align.X : 0), i / columns);
            items[i].PlaceFromTop(corner + (cell * (_cellSize + _spacing)), _cellSize);
        }
    }

    private (int Columns, int Rows) Shape(int count, float width)
    {
        if (_rows > 0)
            return ((count + _rows - 1) / _rows, Math.Min(count, _rows));

        var fitting = _columns > 0
            ? _columns
            : float.IsFinite(width) ? (int)((width + _spacing.X + 0.01f) / (_cellSize.X + _spacing.X)) : count;
        var columns = Math.Clamp(fitting, 1, count);
        return (columns, (count + columns - 1) / columns);
    }
}
