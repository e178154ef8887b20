using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// The picture of one frame: everything to be drawn, as four-cornered pieces in the window's pixels, origin lower left.
/// Between two calls of <see cref="Begin"/> the order of the calls is the order of drawing.
/// </summary>
public sealed class DrawList
{
    /// <summary>Half the width over which edges fade, in pixels.</summary>
    private const float SMOOTH = 0.5f;

    private readonly List<Item> _items = [];
    private readonly List<DrawPiece> _pieces = [];
    private readonly List<DrawPiece> _sorted = [];
    private readonly Stack<Rect> _clips = new();
    private Vector2[] _scratch = new Vector2[192];
    private DrawVertex[] _vertices = new DrawVertex[4096];
    private int _vertexCount;
    private DrawKey _key;
    private Rect _clip;
    private bool _begun;

    /// <summary>Turns points of the world into pixels, as the main camera sees them.</summary>
    public Matrix3x2 WorldView { get; internal set; } = Matrix3x2.Identity;

    /// <summary>
    /// A flat colour over what follows, its opacity saying how far it hides the picture's own colours. It ends with the
    /// next <see cref="Begin"/>.
    /// </summary>
    public Color Cover { get; set; }

    /// <summary>What follows adds light to what lies behind instead of covering it. It ends with the next <see cref="Begin"/>.</summary>
    public bool Glows { get; set; }

    /// <summary>What to draw, once the list is sorted.</summary>
    public ReadOnlySpan<DrawPiece> Pieces => CollectionsMarshal.AsSpan(_sorted);

    /// <summary>The corners of all pieces, four for each quarter: lower left, upper left, upper right, lower right.</summary>
    public ReadOnlySpan<DrawVertex> Vertices => _vertices.AsSpan(0, _vertexCount);

    /// <summary>The part of the window that can be seen now.</summary>
    public Rect Clip
    {
        get => _clip;
        internal set => _clip = value;
    }

    /// <summary>What is drawn from now on stands here in the order.</summary>
    public void Begin(DrawKey key)
    {
        _key = key;
        _begun = false;
        Cover = default;
        Glows = false;
    }

    /// <summary>Shows only what lies within the rectangle, until <see cref="PopClip"/>.</summary>
    public void PushClip(Rect pixels)
    {
        _clips.Push(_clip);
        _clip = _clip.Cut(pixels);
    }

    public void PopClip() => _clip = _clips.Pop();

    /// <summary>Draws a whole picture by its pivot.</summary>
    /// <param name="place">From units of the picture (see <paramref name="unitsPerPixel"/>) to pixels of the window.</param>
    /// <param name="unitsPerPixel">
    /// The size of one of its pixels: <see cref="PictureSizes.WorldUnit"/> or <see cref="PictureSizes.CanvasUnit"/>.
    /// </param>
    public void Picture(Picture picture, in Matrix3x2 place, Color tint, float unitsPerPixel, bool flipX = false, bool flipY = false)
    {
        var left = -picture.PivotX * unitsPerPixel;
        var top = picture.PivotY * unitsPerPixel;
        var right = left + (picture.Width * unitsPerPixel);
        var bottom = top - (picture.Height * unitsPerPixel);
        if (flipX)
            (left, right) = (-left, -right);
        if (flipY)
            (top, bottom) = (-top, -bottom);
        var page = picture.Page;
        float width = page.Width, height = page.Height;
        Quad(page, place, left, bottom, right, top, Packed(tint), picture.X / width, (picture.Y + picture.Height) / height,
            (picture.X + picture.Width) / width, picture.Y / height);
    }

    /// <summary>Stretches a picture, or a part of it, over a rectangle.</summary>
    /// <param name="part">Shares of the picture, origin lower left; all of it by default.</param>
    public void Picture(Picture picture, Rect rect, in Matrix3x2 place, Color tint, Rect? part = null)
    {
        var page = picture.Page;
        var shares = part ?? new(0, 0, 1, 1);
        var left = (picture.X + (shares.X * picture.Width)) / page.Width;
        var right = (picture.X + (shares.Right * picture.Width)) / page.Width;
        var bottom = (picture.Y + ((1 - shares.Y) * picture.Height)) / page.Height;
        var top = (picture.Y + ((1 - shares.Top) * picture.Height)) / page.Height;
        Quad(page, place, rect.X, rect.Y, rect.Right, rect.Top, Packed(tint), left, bottom, right, top);
    }

    /// <summary>Stretches a picture over a rectangle; its border keeps its size, unless both sides of it don't fit.</summary>
    public void Sliced(Picture picture, Rect rect, in Matrix3x2 place, Color tint, float unitsPerPixel)
    {
        var border = picture.Border;
        if (border.IsEmpty)
        {
            Picture(picture, rect, place, tint);
            return;
        }

        // A piece that stretches one way only grows with its other side, so that its round ends stay round.
        if (border.Top + border.Bottom == 0)
            unitsPerPixel = rect.Height / picture.Height;
        else if (border.Left + border.Right == 0)
            unitsPerPixel = rect.Width / picture.Width;

        var across = Math.Min(unitsPerPixel, rect.Width / Math.Max(1, border.Left + border.Right));
        var down = Math.Min(unitsPerPixel, rect.Height / Math.Max(1, border.Top + border.Bottom));
        var unit = Math.Min(across, down);
        ReadOnlySpan<float> xs = [rect.X, rect.X + (border.Left * unit), rect.Right - (border.Right * unit), rect.Right];
        ReadOnlySpan<float> ys = [rect.Y, rect.Y + (border.Bottom * unit), rect.Top - (border.Top * unit), rect.Top];
        var (innerLeft, innerRight) = Inner(picture.X + border.Left, picture.X + picture.Width - border.Right, (xs[2] - xs[1]) / unit);
        var (innerTop, innerBottom) = Inner(picture.Y + border.Top, picture.Y + picture.Height - border.Bottom, (ys[2] - ys[1]) / unit);
        ReadOnlySpan<(float From, float To)> us =
        [
            (picture.X, picture.X + border.Left),
            (innerLeft, innerRight),
            (picture.X + picture.Width - border.Right, picture.X + picture.Width),
        ];
        ReadOnlySpan<(float From, float To)> vs =
        [
            (picture.Y + picture.Height, picture.Y + picture.Height - border.Bottom),
            (innerBottom, innerTop),
            (picture.Y + border.Top, picture.Y),
        ];
        float width = picture.Page.Width, height = picture.Page.Height;
        var color = Packed(tint);
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
            {
                if (xs[column + 1] > xs[column] && ys[row + 1] > ys[row])
                    Quad(picture.Page, place, xs[column], ys[row], xs[column + 1], ys[row + 1], color, us[column].From / width,
                        vs[row].From / height, us[column].To / width, vs[row].To / height);
            }
        }
    }

    /// <summary>Writes one line of text in one style.</summary>
    /// <param name="start">The left end of its base line.</param>
    /// <param name="size">The height of an em, in the units of <paramref name="place"/>.</param>
    /// <param name="edge">The width of a rim around the glyphs in <paramref name="edgeColor"/>; 0 for none.</param>
    public void Text(
        Font font,
        float size,
        ReadOnlySpan<char> text,
        Vector2 start,
        in Matrix3x2 place,
        Color color,
        float edge = 0,
        Color edgeColor = default)
    {
        var scale = MathF.Sqrt(Math.Abs(place.GetDeterminant()));
        if (size * scale < 1 || color.A <= 0 && edge <= 0)
            return;

        if (edge > 0 && edgeColor.A > 0)
            Glyphs(font, size, text, start, place, scale, Packed(edgeColor), edge);
        if (color.A > 0)
            Glyphs(font, size, text, start, place, scale, Packed(color), 0);
    }

    /// <summary>Fills a rectangle with plain colour.</summary>
    public void Fill(Rect rect, in Matrix3x2 place, Color color) =>
        Quad(null, place, rect.X, rect.Y, rect.Right, rect.Top, Packed(color), 0, 0, 0, 0);

    /// <summary>Fills a convex shape with plain colour and smooth edges.</summary>
    public void Fill(ReadOnlySpan<Vector2> corners, in Matrix3x2 place, Color color)
    {
        var count = corners.Length;
        if (count < 3 || color.A <= 0)
            return;

        var points = Scratch(count * 3);
        var inner = points[..count];
        var outer = points.Slice(count, count);
        var at = points.Slice(2 * count, count);
        var area = 0f;
        for (var i = 0; i < count; i++)
            at[i] = Vector2.Transform(corners[i], place);
        for (var i = 0; i < count; i++)
            area += Cross(at[i], at[(i + 1) % count]);

        // The outermost pixel fades, half of it inside the shape and half outside.
        var outwards = area > 0 ? SMOOTH : -SMOOTH;
        for (var i = 0; i < count; i++)
        {
            var side = Side(at[(i + count - 1) % count], at[i], at[(i + 1) % count]) * outwards;
            (inner[i], outer[i]) = (at[i] - side, at[i] + side);
        }

        var packed = Packed(color);
        for (var i = 1; i + 1 < count; i += 2)
            Corners(
                null,
                Plain(inner[0], packed),
                Plain(inner[i], packed),
                Plain(inner[i + 1], packed),
                Plain(inner[Math.Min(i + 2, count - 1)], packed));
        for (var i = 0; i < count; i++)
        {
            var next = (i + 1) % count;
            Corners(null, Plain(inner[i], packed), Plain(outer[i], 0), Plain(outer[next], 0), Plain(inner[next], packed));
        }
    }

    /// <summary>Fills a circle with plain colour.</summary>
    public void Disc(Vector2 centre, float radius, in Matrix3x2 place, Color color)
    {
        const int CORNERS = 16;
        Span<Vector2> corners = stackalloc Vector2[CORNERS];
        for (var i = 0; i < CORNERS; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / CORNERS);
            corners[i] = centre + (new Vector2(cos, sin) * radius);
        }

        Fill(corners, place, color);
    }

    /// <summary>Fills a four-cornered shape; each corner has its own colour and the colours run into each other.</summary>
    public void Fill(
        Vector2 a, Color colorA, Vector2 b, Color colorB, Vector2 c, Color colorC, Vector2 d, Color colorD, in Matrix3x2 place) =>
        Corners(
            null,
            Plain(Vector2.Transform(a, place), Packed(colorA)),
            Plain(Vector2.Transform(b, place), Packed(colorB)),
            Plain(Vector2.Transform(c, place), Packed(colorC)),
            Plain(Vector2.Transform(d, place), Packed(colorD)));

    /// <summary>Draws a four-cornered part of a picture.</summary>
    /// <param name="shares">The corners' places in the picture, from 0, 0 lower left to 1, 1 upper right.</param>
    public void Picture(Picture picture, ReadOnlySpan<Vector2> corners, ReadOnlySpan<Vector2> shares, in Matrix3x2 place, Color tint)
    {
        Debug.Assert(corners.Length == 4 && shares.Length == 4, "A part has four corners.");
        var color = Packed(tint);
        Corners(
            picture.Page,
            Textured(picture, corners[0], shares[0], place, color),
            Textured(picture, corners[1], shares[1], place, color),
            Textured(picture, corners[2], shares[2], place, color),
            Textured(picture, corners[3], shares[3], place, color));
    }

    /// <summary>Draws a line through points, evenly thick and with smooth edges.</summary>
    public void Line(ReadOnlySpan<Vector2> points, float thickness, in Matrix3x2 place, Color color, bool closed = false)
    {
        var count = points.Length;
        if (count < 2 || color.A <= 0)
            return;

        // A line thinner than a pixel is a pale one.
        var half = thickness * MathF.Sqrt(Math.Abs(place.GetDeterminant())) / 2;
        var packed = Packed(half < SMOOTH ? color.WithAlpha(color.A * half / SMOOTH) : color);
        half = Math.Max(half, SMOOTH);
        var at = Scratch(count);
        for (var i = 0; i < count; i++)
            at[i] = Vector2.Transform(points[i], place);

        var last = default(Vector2);
        for (var i = 0; i < (closed ? count + 1 : count); i++)
        {
            var (here, before, after) = (at[i % count], (i + count - 1) % count, (i + 1) % count);
            var side = Side(closed || i > 0 ? at[before] : here, here, closed || i < count - 1 ? at[after] : here);
            if (i > 0)
            {
                var from = at[i - 1];
                var (lastInner, lastOuter, inner, outer) = (
                    last * (half - SMOOTH), last * (half + SMOOTH), side * (half - SMOOTH), side * (half + SMOOTH));
                Corners(
                    null,
                    Plain(from - lastInner, packed),
                    Plain(from + lastInner, packed),
                    Plain(here + inner, packed),
                    Plain(here - inner, packed));
                Corners(
                    null, Plain(from + lastInner, packed), Plain(from + lastOuter, 0), Plain(here + outer, 0), Plain(here + inner, packed));
                Corners(
                    null, Plain(from - lastInner, packed), Plain(from - lastOuter, 0), Plain(here - outer, 0), Plain(here - inner, packed));
            }

            last = side;
        }
    }

    internal void Clear(Vector2 window)
    {
        _items.Clear();
        _pieces.Clear();
        _sorted.Clear();
        _clips.Clear();
        _vertexCount = 0;
        _clip = new(Vector2.Zero, window);
        Begin(default);
    }

    internal void Sort()
    {
        var items = CollectionsMarshal.AsSpan(_items);
        items.Sort();
        var pieces = CollectionsMarshal.AsSpan(_pieces);
        foreach (ref readonly var item in items)
        {
            for (var i = item.FirstPiece; i < item.EndPiece; i++)
                _sorted.Add(pieces[i]);
        }
    }

    /// <summary>What is taken of a picture's middle. Squeezed hard it would blur, so then only its centre is.</summary>
    private static (float From, float To) Inner(float from, float to, float shown)
    {
        const float HARDEST = 4;
        var centre = (from + to) / 2;
        return shown * HARDEST < to - from ? (centre - (shown / 2), centre + (shown / 2)) : (from, to);
    }

    private static DrawVertex Plain(Vector2 pixel, uint color) => new(pixel.X, pixel.Y, 0, color, 0, 0);

    private static DrawVertex Textured(Picture picture, Vector2 point, Vector2 share, in Matrix3x2 place, uint color)
    {
        var at = Vector2.Transform(point, place);
        return new(
            at.X,
            at.Y,
            0,
            color,
            (picture.X + (share.X * picture.Width)) / picture.Page.Width,
            (picture.Y + ((1 - share.Y) * picture.Height)) / picture.Page.Height);
    }

    /// <summary>From a corner to the right of the way through it, as long as keeps the edges one unit away, but never far out.</summary>
    private static Vector2 Side(Vector2 before, Vector2 corner, Vector2 after)
    {
        var arriving = Direction(corner - before);
        var leaving = Direction(after - corner);
        if (arriving == Vector2.Zero)
            arriving = leaving;
        if (leaving == Vector2.Zero)
            leaving = arriving;
        var middle = Direction(arriving + leaving);
        if (middle == Vector2.Zero)
            middle = arriving;
        return new Vector2(middle.Y, -middle.X) / Math.Max(0.4f, Vector2.Dot(middle, arriving));
    }

    private static float Cross(Vector2 a, Vector2 b) => (a.X * b.Y) - (a.Y * b.X);

    private static Vector2 Direction(Vector2 way) => way.LengthSquared() < 1e-12f ? Vector2.Zero : Vector2.Normalize(way);

    private Span<Vector2> Scratch(int count)
    {
        if (_scratch.Length < count)
            _scratch = new Vector2[count * 2];
        return _scratch.AsSpan(0, count);
    }

    private uint Packed(Color color) => Glows ? color.Glowing() : color.Premultiplied();

    private void Glyphs(
        Font font, float size, ReadOnlySpan<char> text, Vector2 start, in Matrix3x2 place, float scale, uint color, float edge)
    {
        var pixels = Font.DrawnSize(size * scale);
        var unit = size / pixels;
        var x = start.X;
        var before = -1;
        foreach (var rune in text.EnumerateRunes())
        {
            var glyph = font.Glyph(rune.Value);
            if (before >= 0)
                x += font.Kerning(before, glyph) * size;
            before = glyph;
            if (font.Drawn(glyph, pixels, edge / unit) is { Width: > 0 } drawn)
            {
                float width = drawn.Atlas.Width, height = drawn.Atlas.Height;
                var left = x + (drawn.OffsetX * unit);
                var top = start.Y - (drawn.OffsetY * unit);
                Quad(drawn.Atlas, place, left, top - (drawn.Height * unit), left + (drawn.Width * unit), top, color, drawn.X / width,
                    (drawn.Y + drawn.Height) / height, (drawn.X + drawn.Width) / width, drawn.Y / height);
            }

            x += font.Advance(glyph) * size;
        }
    }

    private void Quad(IAtlas? atlas, in Matrix3x2 place, float left, float bottom, float right, float top, uint color, float u0, float v0,
        float u1, float v1)
    {
        // Two multiplications for each edge instead of a transformation for each corner.
        float leftX = (left * place.M11) + place.M31, leftY = (left * place.M12) + place.M32;
        float rightX = (right * place.M11) + place.M31, rightY = (right * place.M12) + place.M32;
        float bottomX = bottom * place.M21, bottomY = bottom * place.M22;
        float topX = top * place.M21, topY = top * place.M22;
        var cover = -Cover.A;
        Corners(
            atlas,
            new(leftX + bottomX, leftY + bottomY, cover, color, u0, v0),
            new(leftX + topX, leftY + topY, cover, color, u0, v1),
            new(rightX + topX, rightY + topY, cover, color, u1, v1),
            new(rightX + bottomX, rightY + bottomY, cover, color, u1, v0));
    }

    private void Corners(IAtlas? atlas, in DrawVertex a, in DrawVertex b, in DrawVertex c, in DrawVertex d)
    {
        if (MathF.Max(MathF.Max(a.X, b.X), MathF.Max(c.X, d.X)) < _clip.X
            || MathF.Min(MathF.Min(a.X, b.X), MathF.Min(c.X, d.X)) > _clip.Right
            || MathF.Max(MathF.Max(a.Y, b.Y), MathF.Max(c.Y, d.Y)) < _clip.Y
            || MathF.Min(MathF.Min(a.Y, b.Y), MathF.Min(c.Y, d.Y)) > _clip.Top)
            return;

        if (_vertexCount + 4 > _vertices.Length)
            Array.Resize(ref _vertices, _vertices.Length * 2);
        var vertices = _vertices.AsSpan(_vertexCount, 4);
        vertices[0] = a;
        vertices[1] = b;
        vertices[2] = c;
        vertices[3] = d;

        var pieces = CollectionsMarshal.AsSpan(_pieces);
        if (_begun && pieces[^1] is var last && ReferenceEquals(last.Atlas, atlas) && last.Clip == _clip && last.Cover == Cover)
        {
            pieces[^1] = last with { VertexCount = last.VertexCount + 4 };
        }
        else
        {
            _pieces.Add(new(atlas, _clip, Cover, _vertexCount, 4));
            if (_begun)
                CollectionsMarshal.AsSpan(_items)[^1].EndPiece++;
            else
                _items.Add(new(_key, _items.Count, _pieces.Count - 1, _pieces.Count));
            _begun = true;
        }

        _vertexCount += 4;
    }

    private struct Item(DrawKey key, int age, int firstPiece, int endPiece) : IComparable<Item>
    {
        private readonly DrawKey _key = key;
        private readonly int _age = age;

        public readonly int FirstPiece = firstPiece;

        public int EndPiece = endPiece;

        public readonly int CompareTo(Item other) => _key.CompareTo(other._key) is not 0 and var order ? order : _age.CompareTo(other._age);
    }
}
