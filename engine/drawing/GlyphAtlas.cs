namespace Engine;

/// <summary>A texture that fills with glyphs as they are needed, row by row.</summary>
public sealed class GlyphAtlas : IAtlas
{
    private const int SIZE = 1024;
    private const int GAP = 2;

    private readonly List<DrawnGlyph> _new = [];
    private int _x = GAP;
    private int _y = GAP;
    private int _rowHeight;

    internal GlyphAtlas()
    {
    }

    public delegate void GlyphPixels(int x, int y, int width, int height, byte[] pixels);

    public int Width => SIZE;

    public int Height => SIZE;

    /// <summary>No longer used: its texture can go.</summary>
    public bool IsGone { get; internal set; }

    public bool HasNew => _new.Count > 0;

    /// <summary>Hands over the pixels of all glyphs that are new since the last call: four bytes each, white multiplied by cover.</summary>
    public void TakeNew(GlyphPixels take)
    {
        foreach (var glyph in _new)
        {
            var cover = new byte[glyph.Width * glyph.Height];
            glyph.Font.Draw(glyph, cover);
            var pixels = new byte[cover.Length * 4];
            for (var i = 0; i < pixels.Length; i++)
                pixels[i] = cover[i / 4];
            take(glyph.X, glyph.Y, glyph.Width, glyph.Height, pixels);
        }

        _new.Clear();
    }

    internal bool TryAdd(DrawnGlyph glyph)
    {
        if (_x + glyph.Width + GAP > SIZE)
            (_x, _y, _rowHeight) = (GAP, _y + _rowHeight + GAP, 0);
        if (_y + glyph.Height + GAP > SIZE || glyph.Width + (2 * GAP) > SIZE)
            return false;

        (glyph.Atlas, glyph.X, glyph.Y) = (this, _x, _y);
        _x += glyph.Width + GAP;
        _rowHeight = Math.Max(_rowHeight, glyph.Height);
        _new.Add(glyph);
        return true;
    }
}
