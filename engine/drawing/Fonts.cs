namespace Engine;

/// <summary>The fonts in a folder by file name, and the atlases on which their glyphs are drawn.</summary>
public sealed class Fonts(string folder)
{
    private const int MOST_ATLASES = 12;

    private readonly Dictionary<string, Font> _fonts = [];
    private readonly List<GlyphAtlas> _atlases = [];

    public Font this[string key]
    {
        get
        {
            if (!_fonts.TryGetValue(key, out var font))
                _fonts.Add(key, font = new(key, Read(key), this));
            return font;
        }
    }

    /// <summary>Fonts that write what another one can't, the first of them that can.</summary>
    public List<string> Substitutes { get; } = ["Baloo2-Medium"];

    internal Font? Substitute(int character)
    {
        foreach (var key in Substitutes)
        {
            if (this[key] is var font && font.Has(character))
                return font;
        }

        return null;
    }

    /// <summary>Finds a glyph a place. When very many sizes were used, all glyphs are given up and drawn anew as they are needed.</summary>
    internal DrawnGlyph? Place(DrawnGlyph glyph)
    {
        if (_atlases.Count > 0 && _atlases[^1].TryAdd(glyph))
            return glyph;

        var atlas = new GlyphAtlas();
        _atlases.Add(atlas);
        return atlas.TryAdd(glyph) ? glyph : null;
    }

    /// <summary>Called between frames, when no list refers to an atlas.</summary>
    internal void Tidy()
    {
        if (_atlases.Count <= MOST_ATLASES)
            return;

        foreach (var font in _fonts.Values)
            font.Forget();
        foreach (var atlas in _atlases)
            atlas.IsGone = true;
        _atlases.Clear();
    }

    private byte[]? Read(string key)
    {
        var file = Path.Combine(folder, key + ".ttf");
        if (File.Exists(file))
            return File.ReadAllBytes(file);

        Log.Warning($"There is no font \"{key}\": its text stays invisible.");
        return null;
    }
}
