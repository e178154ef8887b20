namespace Engine;

/// <summary>Named bundles of marks for rich text: with "price" for <c>&lt;color=#2A6F43&gt;&lt;b&gt;</c> a text says <c>&lt;style=price&gt;</c>.</summary>
public sealed class StyleSheet
{
    private readonly Dictionary<string, string> _marks = new(StringComparer.Ordinal);

    public string this[string name]
    {
        set => _marks[name] = value;
    }

    /// <summary>Reads a sheet from an object of names and marks.</summary>
    public static StyleSheet Read(string json)
    {
        var sheet = new StyleSheet();
        foreach (var (name, marks) in Json.Read<Dictionary<string, string>>(json) ?? [])
            sheet[name] = marks;
        return sheet;
    }

    public string? Find(string name) => _marks.GetValueOrDefault(name);
}
