namespace Engine;

/// <summary>The fonts in a folder by file name, and the sheets on which their letters are drawn.</summary>
public sealed class Fonts(string folder)
{
    private const int MOST_SHEETS = 12;

    private readonly Dictionary<string, Font> _fonts = [];
    private readonly List<LetterSheet> _sheets = [];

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

    /// <summary>Finds a letter a place. When very many sizes were used, all letters are given up and drawn anew as they are needed.</summary>
    internal DrawnLetter? Place(DrawnLetter letter)
    {
        if (_sheets.Count > 0 && _sheets[^1].TryAdd(letter))
            return letter;

        var sheet = new LetterSheet();
        _sheets.Add(sheet);
        return sheet.TryAdd(letter) ? letter : null;
    }

    /// <summary>Called between frames, when no list refers to a sheet.</summary>
    internal void Tidy()
    {
        if (_sheets.Count <= MOST_SHEETS)
            return;

        foreach (var font in _fonts.Values)
            font.Forget();
        foreach (var sheet in _sheets)
            sheet.IsGone = true;
        _sheets.Clear();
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
