using System.Collections;
using Engine;

namespace Quillon.Lists;

/// <summary>
/// Values by text key, stored as the plain list of entries that it is: a key may stand in it twice, and the first one answers.
/// Looking up walks the list; whoever asks often copies it into a dictionary.
/// </summary>
[SavedObject]
public class SerializableDictionary<T, TKeyValue> : IEnumerable<TKeyValue>
    where TKeyValue : SerializableKeyValuePair<T>, new()
{
    [Saved] protected readonly List<TKeyValue> _dict = [];

    public SerializableDictionary() { }

    /// <summary>Both dictionaries share the entries that there are now, not those that come.</summary>
    public SerializableDictionary(SerializableDictionary<T, TKeyValue> toClone) => _dict.AddRange(toClone._dict);

    public SerializableDictionary(Dictionary<string, T> toClone)
    {
        foreach (var (key, value) in toClone)
            AddKeyValue(key, value);
    }

    public int Count => _dict.Count;

    public T? GetValue(string? key) => Find(key) is { } entry ? entry.V : default;

    public void SetValue(string? key, T? value)
    {
        if (Find(key) is { } entry)
            entry.V = value;
        else
            AddKeyValue(key, value);
    }

    /// <summary>Adds an entry even if the key has one.</summary>
    public void AddKeyValue(string? key, T? value) => _dict.Add(new() { K = key, V = value });

    public void RemoveKey(string? key)
    {
        if (Find(key) is { } entry)
            _dict.Remove(entry);
    }

    public bool ContainsKey(string? key) => Find(key) is not null;

    /// <returns>The key of the entry.</returns>
    public string? GetItem(int index) => _dict[index].K;

    /// <summary>Takes the entries of the text in place of its own.</summary>
    public void LoadJson(string json) => PlainJson.Fill(this, json);

    public void Clear() => _dict.Clear();

    public IEnumerator<TKeyValue> GetEnumerator() => _dict.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private TKeyValue? Find(string? key) => _dict.Find(entry => entry.K == key);
}

public class SerializableIntDictionary : SerializableDictionary<int, SerializableKeyIntPair>
{
    public SerializableIntDictionary() { }
    public SerializableIntDictionary(SerializableIntDictionary toClone) : base(toClone) { }
    public SerializableIntDictionary(Dictionary<string, int> toClone) : base(toClone) { }
}

public class SerializableStringDictionary : SerializableDictionary<string, SerializableKeyStringPair>
{
    public SerializableStringDictionary() { }
    public SerializableStringDictionary(SerializableStringDictionary toClone) : base(toClone) { }
    public SerializableStringDictionary(Dictionary<string, string> toClone) : base(toClone) { }

    /// <returns>A copy that shares nothing.</returns>
    public SerializableStringDictionary Clone()
    {
        var clone = new SerializableStringDictionary();
        foreach (var entry in _dict)
            clone.AddKeyValue(entry.K, entry.V);
        return clone;
    }
}
