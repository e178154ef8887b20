using System.Globalization;
using System.Text;
using StbTrueTypeSharp;

namespace Engine;

/// <summary>One cut of a typeface. All measures are in ems: multiply by the size of the text.</summary>
public sealed unsafe class Font
{
    private readonly StbTrueType.stbtt_fontinfo? _face;
    private readonly Fonts _owner;
    private readonly float _em;
    private readonly Dictionary<int, int> _glyphs = [];
    private readonly Dictionary<int, float> _advances = [];
    private readonly Dictionary<(int, int), float> _kernings = [];
    private readonly Dictionary<(int Glyph, int Pixels, int Edge), DrawnGlyph?> _drawn = [];

    internal Font(string key, byte[]? file, Fonts owner)
    {
        Key = key;
        _owner = owner;
        if (file is null)
            return;

        _face = StbTrueType.CreateFont(file, 0) ?? throw new InvalidDataException($"\"{key}\" is no TrueType font.");
        _em = StbTrueType.stbtt_ScaleForMappingEmToPixels(_face, 1);
        int ascent, descent, gap;
        StbTrueType.stbtt_GetFontVMetrics(_face, &ascent, &descent, &gap);
        (Ascent, Descent, LineHeight) = (ascent * _em, -descent * _em, (ascent - descent + gap) * _em);
    }

    public string Key { get; }

    /// <summary>It was found, and what is written with it can be seen.</summary>
    public bool IsThere => _face is not null;

    /// <summary>How far glyphs reach above the base line.</summary>
    public float Ascent { get; } = 0.95f;

    /// <summary>How far glyphs reach below the base line.</summary>
    public float Descent { get; } = 0.25f;

    /// <summary>From one base line to the next.</summary>
    public float LineHeight { get; } = 1.2f;

    /// <summary>The width of a line of text.</summary>
    public float Measure(ReadOnlySpan<char> text)
    {
        var width = 0f;
        var before = -1;
        foreach (var rune in text.EnumerateRunes())
        {
            var glyph = Glyph(rune.Value);
            width += Advance(glyph) + (before < 0 ? 0 : Kerning(before, glyph));
            before = glyph;
        }

        return width;
    }

    /// <summary>Whether the font can write a character.</summary>
    public bool Has(int character) => Glyph(character) != 0;

    /// <summary>The font's own number for a character.</summary>
    public int Glyph(int character)
    {
        if (_glyphs.TryGetValue(character, out var glyph))
            return glyph;

        glyph = _face is null ? 0 : StbTrueType.stbtt_FindGlyphIndex(_face, character);
        // Few fonts have all the blanks there are, such as the narrow one within French numbers.
        if (glyph == 0 && character != ' ' && Rune.GetUnicodeCategory(new(character)) == UnicodeCategory.SpaceSeparator)
            glyph = Glyph(' ');
        _glyphs.Add(character, glyph);
        return glyph;
    }

    /// <summary>How far a glyph moves the next one on.</summary>
    public float Advance(int glyph)
    {
        if (_advances.TryGetValue(glyph, out var advance))
            return advance;

        advance = 0.5f;
        if (_face is not null)
        {
            int width, bearing;
            StbTrueType.stbtt_GetGlyphHMetrics(_face, glyph, &width, &bearing);
            advance = width * _em;
        }

        _advances.Add(glyph, advance);
        return advance;
    }

    /// <summary>What two neighbours add to their distance.</summary>
    public float Kerning(int left, int right)
    {
        // Some fonts pull a V or a T into the space before it, until two words read as one.
        var space = Glyph(' ');
        if (left == space || right == space)
            return 0;

        if (!_kernings.TryGetValue((left, right), out var kerning))
            _kernings.Add((left, right), kerning = _face is null ? 0 : StbTrueType.stbtt_GetGlyphKernAdvance(_face, left, right) * _em);
        return kerning;
    }

    /// <summary>
    /// The size in pixels at which glyphs are drawn for a wanted one: a little larger at most, so that growing text needs few sizes.
    /// </summary>
    internal static int DrawnSize(float pixels)
    {
        var step = 1;
        while (step * 24 <= pixels)
            step *= 2;
        return Math.Max(1, (int)MathF.Ceiling((pixels - 0.01f) / step)) * step;
    }

    /// <summary>A glyph's place on an atlas; nothing for blanks.</summary>
    /// <param name="edge">Pixels by which the glyph is grown on all sides.</param>
    internal DrawnGlyph? Drawn(int glyph, int pixels, float edge)
    {
        var steps = (int)MathF.Round(edge * 4);
        if (!_drawn.TryGetValue((glyph, pixels, steps), out var drawn))
            _drawn.Add((glyph, pixels, steps), drawn = Place(glyph, pixels, steps / 4f));
        return drawn;
    }

    internal void Forget() => _drawn.Clear();

    /// <summary>Writes a glyph's cover, from 0 to 255, row by row from the top.</summary>
    internal void Draw(DrawnGlyph drawn, Span<byte> cover)
    {
        cover.Clear();
        var scale = _em * drawn.Pixels;
        var margin = Margin(drawn.Edge);
        fixed (byte* pixels = cover)
            StbTrueType.stbtt_MakeGlyphBitmap(
                _face,
                pixels + (margin * (drawn.Width + 1)),
                drawn.Width - (2 * margin),
                drawn.Height - (2 * margin),
                drawn.Width,
                scale,
                scale,
                drawn.Glyph);
        if (drawn.Edge > 0)
            Grow(cover, drawn.Width, drawn.Edge);
    }

    /// <summary>Lets a glyph swell on all sides: each pixel of its outline covers a disc around itself.</summary>
    private static void Grow(Span<byte> cover, int width, float edge)
    {
        var glyph = cover.ToArray();
        var reach = Margin(edge);
        for (var at = width + 1; at < glyph.Length - width - 1; at++)
        {
            if (glyph[at] == 0)
                continue;

            if (glyph[at - 1] + glyph[at + 1] + glyph[at - width] + glyph[at + width] == 4 * byte.MaxValue)
            {
                cover[at] = byte.MaxValue;
                continue;
            }

            var radius = edge + (glyph[at] / 255f);
            for (var y = -reach; y <= reach; y++)
            {
                for (var x = -reach; x <= reach; x++)
                {
                    var share = radius - MathF.Sqrt((x * x) + (y * y));
                    ref var pixel = ref cover[at + (y * width) + x];
                    if (share * 255 > pixel)
                        pixel = (byte)(Math.Min(1, share) * 255);
                }
            }
        }
    }

    private static int Margin(float edge) => edge == 0 ? 0 : (int)MathF.Ceiling(edge) + 1;

    private DrawnGlyph? Place(int glyph, int pixels, float edge)
    {
        if (_face is null || StbTrueType.stbtt_IsGlyphEmpty(_face, glyph) != 0)
            return null;

        int left, top, right, bottom;
        StbTrueType.stbtt_GetGlyphBitmapBox(_face, glyph, _em * pixels, _em * pixels, &left, &top, &right, &bottom);
        var margin = Margin(edge);
        return _owner.Place(
            new(this, glyph, pixels, edge, left - margin, top - margin, right - left + (2 * margin), bottom - top + (2 * margin)));
    }
}

/// <summary>A glyph as it was drawn at one size, and where it stands on its atlas.</summary>
/// <param name="OffsetX">From the start of the glyph to its left edge, in pixels.</param>
/// <param name="OffsetY">From the base line down to its upper edge.</param>
internal sealed record DrawnGlyph(Font Font, int Glyph, int Pixels, float Edge, int OffsetX, int OffsetY, int Width, int Height)
{
    public GlyphAtlas Atlas { get; set; } = null!;

    public int X { get; set; }

    public int Y { get; set; }
}
