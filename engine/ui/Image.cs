using System.Numerics;

namespace Engine;

public enum FillDirection
{
    Right,
    Left,
    Up,
    Down,

    /// <summary>Clockwise from the top.</summary>
    Round,
}

/// <summary>A picture in a rectangle. One with a border is stretched between it; without a picture there is plain colour.</summary>
public class Image : Graphic
{
    public Image() => TakesTaps = true;

    public Picture? Picture { get; set; }

    /// <summary>Stays within the rectangle without being distorted.</summary>
    public bool KeepsShape { get; set; }

    /// <summary>Fills the whole rectangle without being distorted; what doesn't fit stands over its edges.</summary>
    public bool Overflows { get; set; }

    /// <summary>How much of it is shown, from 0 to 1.</summary>
    public float Fill { get; set; } = 1;

    public FillDirection FillDirection { get; set; }

    /// <summary>A flat colour over the picture's own, its opacity saying how far it hides them: for flashes and silhouettes.</summary>
    public Color Cover { get; set; }

    /// <summary>Makes the border thicker or thinner than it was drawn.</summary>
    public float BorderScale { get; set; } = 1;

    /// <summary>The size at which the picture was drawn, in units of the canvas.</summary>
    public Vector2 NaturalSize => Picture is { } picture ? new Vector2(picture.Width, picture.Height) * picture.CanvasUnit() : Vector2.Zero;

    public void TakeNaturalSize() => Rect.Size = NaturalSize;

    protected internal override void Draw(DrawList list, in Matrix3x2 place, float alpha)
    {
        var tint = Color.WithAlpha(Color.A * alpha);
        var fill = Math.Clamp(Fill, 0, 1);
        if (tint.A <= 0 || fill == 0)
            return;

        list.Cover = Cover;
        var rect = KeepsShape || Overflows ? Fitted(Rect.Rect) : Rect.Rect;
        if (Picture is null)
            list.Fill(Part(rect, fill), place, tint);
        else if (fill == 1)
            list.Sliced(Picture, rect, place, tint, Picture.CanvasUnit() * BorderScale);
        else if (FillDirection == FillDirection.Round)
            DrawSector(list, Picture, rect, place, tint, fill);
        else
            DrawPart(list, Picture, rect, place, tint, fill);
        list.Cover = default;
    }

    private Rect Fitted(Rect rect)
    {
        var natural = NaturalSize;
        if (natural.X <= 0 || natural.Y <= 0)
            return rect;

        var (width, height) = (rect.Width / natural.X, rect.Height / natural.Y);
        var size = natural * (Overflows ? Math.Max(width, height) : Math.Min(width, height));
        return new(rect.Centre - (size / 2), size);
    }

    private Rect Part(Rect rect, float fill) => FillDirection switch
    {
        FillDirection.Right => rect with { Width = rect.Width * fill },
        FillDirection.Left => rect with { X = rect.Right - (rect.Width * fill), Width = rect.Width * fill },
        FillDirection.Up => rect with { Height = rect.Height * fill },
        FillDirection.Down => rect with { Y = rect.Top - (rect.Height * fill), Height = rect.Height * fill },
        FillDirection.Round => rect,
    };

    private void DrawPart(DrawList list, Picture picture, Rect rect, in Matrix3x2 place, Color tint, float fill)
    {
        if (picture.Border.IsEmpty)
        {
            list.Picture(picture, Part(rect, fill), place, tint, Part(new(0, 0, 1, 1), fill));
            return;
        }

        // A bordered picture is cut, so that its rounded end stays where it is until the fill reaches it.
        list.PushClip(Part(rect, fill).Around(place));
        list.Sliced(picture, rect, place, tint, picture.CanvasUnit() * BorderScale);
        list.PopClip();
    }

    private static void DrawSector(DrawList list, Picture picture, Rect rect, in Matrix3x2 place, Color tint, float fill)
    {
        Span<Vector2> corners = stackalloc Vector2[4];
        Span<Vector2> shares = stackalloc Vector2[4];
        const int STEPS = 8;
        for (var i = 0; i < STEPS && i < fill * STEPS; i++)
        {
            var end = Math.Min(i + 1, fill * STEPS);
            shares[0] = new(0.5f);
            shares[1] = Edge(i / (float)STEPS);
            shares[2] = Edge((i + end) / 2 / STEPS);
            shares[3] = Edge(end / STEPS);
            for (var k = 0; k < 4; k++)
                corners[k] = rect.Min + (shares[k] * rect.Size);
            list.Picture(picture, corners, shares, place, tint);
        }
    }

    /// <summary>Where a hand that has made a part of its round points at the edge of a square.</summary>
    private static Vector2 Edge(float part)
    {
        var (x, y) = MathF.SinCos(part * MathF.Tau);
        return new Vector2(0.5f) + (new Vector2(x, y) / (2 * Math.Max(Math.Abs(x), Math.Abs(y))));
    }
}
