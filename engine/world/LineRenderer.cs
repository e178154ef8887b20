using System.Numerics;

namespace Engine;

/// <summary>A line through points in the world, drawn through or in dots.</summary>
public sealed class LineRenderer : WorldDrawable, ITinted
{
    private Vector2[] _points = [];

    /// <summary>In the object's own space.</summary>
    public IReadOnlyList<Vector2> Points
    {
        get => _points;
        set => _points = [.. value];
    }

    public Color Color { get; set; } = Color.White;

    /// <summary>In units of the world; the diameter of the dots.</summary>
    public float Thickness { get; set; } = 0.02f;

    /// <summary>From dot to dot; 0 draws the line through.</summary>
    public float DotSpacing { get; set; }

    public bool IsClosed { get; set; }

    public void SetEnds(Vector2 start, Vector2 end) => _points = [start, end];

    protected internal override void Draw(DrawList list)
    {
        if (Color.A <= 0 || _points.Length < 2)
            return;

        list.Begin(Key);
        var place = Transform.World * list.WorldView;
        if (DotSpacing <= 0)
        {
            list.Line(_points, Thickness, place, Color, IsClosed);
            return;
        }

        var next = 0f;
        for (var i = 1; i < _points.Length; i++)
        {
            var way = _points[i] - _points[i - 1];
            var length = way.Length();
            for (; next <= length; next += DotSpacing)
                list.Disc(_points[i - 1] + (length > 0 ? way * (next / length) : default), Thickness / 2, place, Color);
            next -= length;
        }
    }
}
