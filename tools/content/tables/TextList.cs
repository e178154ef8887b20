namespace Amberlea.ContentBuild.Tables;

/// <summary>Texts in English by their keys, as they are gathered from tables.</summary>
public sealed class TextList
{
    private readonly Dictionary<string, string> _texts = new(StringComparer.OrdinalIgnoreCase);

    public IReadOnlyDictionary<string, string> All => _texts;

    /// <returns>The key.</returns>
    public string Add(Row row, string key, string english)
    {
        if (_texts.TryGetValue(key, out var other) && other != english)
            throw new ContentException(row.Place, $"The key {key} already stands for \"{other}\".");

        _texts[key] = english;
        return key;
    }
}
