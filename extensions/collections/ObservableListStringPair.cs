namespace Quillon.Lists;

/// <summary>Observable texts by key.</summary>
public class ObservableListStringPair : ObservableList<ObservableStringPair>
{
    public ObservableStringPair? GetKeyValue(string key, bool createIfMissing)
    {
        var pair = _items.Find(pair => pair.Key == key);
        if (pair is null && createIfMissing)
            Add(pair = new(key, ""));
        return pair;
    }

    public string? GetValue(string key) => GetKeyValue(key, false)?.Value;

    public void SetValue(string key, string? value)
    {
        if (GetKeyValue(key, false) is { } pair)
            pair.Value = value;
        else
            Add(new ObservableStringPair(key, value));
    }
}
