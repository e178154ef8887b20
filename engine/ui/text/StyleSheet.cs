namespace Engine;

/// <summary>
/// Named bundles of markup for rich text: with "price" for <c>&lt;color=#2A6F43&gt;&lt;b&gt;</c> a text says <c>&lt;style=price&gt;</c>.
/// </summary>
public sealed class StyleSheet
{
    private readonly Dictionary<string, string> _marks = new(StringComparer.Ordinal);

    public string this[string name]
    {
        set => _marks[name] = value;
    }

    /// <summary>Reads a sheet from an object of names and markup.</summary>
    public static StyleSheet Read(string json)
    {
        var sheet = new StyleSheet();
        foreach (var (name, markup) in Json.Read<Dictionary<string, string>>(json) ?? [])
            sheet[name] = markup;
        return sheet;
    }

    public string? Find(string name) => _marks.GetValueOrDefault(name);
}
