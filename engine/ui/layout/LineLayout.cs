using System.Numerics;

namespace Engine;

/// <summary>Places children one after another, each with the size that it has.</summary>
public sealed class LineLayout : LayoutGroup
{
    private bool _isColumn;
    private bool _stretches;
    private float _spacing;

    /// <summary>From top to bottom instead of from left to right.</summary>
    public bool IsColumn
    {
        get => _isColumn;
        set => Change(ref _isColumn, value);
    }

    /// <summary>Makes all children as wide as a column, or as high as a row.</summary>
    public bool Stretches
    {
        get => _stretches;
        set => Change(ref _stretches, value);
    }

    public float Spacing
    {
        get => _spacing;
        set => Change(ref _spacing, value);
    }

    protected override Vector2 Measure(List<UiRect> items, float width)
    {
        var (along, across) = (_spacing * Math.Max(0, items.Count - 1), 0f);
        foreach (var item in items)
        {
            var size = Turned(item.Size);
            along += size.X;
            across = Math.Max(across, size.Y);
        }

        return Turned(new(along, across));
    }

    protected override void Place(List<UiRect> items, Vector2 room, Vector2 corner)
    {
        var start = Turned(corner).X;
        var width = Turned(room).Y;
        var side = _isColumn ? Align.X : 1 - Align.Y;
        var first = _isColumn ? Padding.Left : Padding.Top;
        foreach (var item in items)
        {
            var size = Turned(item.Size);
            if (_stretches)
                size.Y = width;
            item.PlaceFromTop(Turned(new(start, first + ((width - size.Y) * side))), Turned(size));
            start += size.X + _spacing;
        }
    }

    /// <summary>Exchanges both directions in a column, so that the line always runs along x.</summary>
    private Vector2 Turned(Vector2 vector) => _isColumn ? new(vector.Y, vector.X) : vector;
}
