using Quillon.Extensions;

namespace Quillon.Lists;

/// <summary>Remembers a time for each key; the first one stays.</summary>
public class ObservableListKeyTime : ObservableList<SerializableKeyTimePair>
{
    public void Add(string? key, SerializableDateTime time)
    {
        if (!HasKey(key))
            Add(new SerializableKeyTimePair { K = key, V = time });
    }

    /// <returns>The earliest time there is for a key without one.</returns>
    public SerializableDateTime GetValue(string? key) => GetPair(key)?.V ?? new(DateTime.MinValue);

    public bool HasKey(string? key) => GetPair(key) is not null;

    public void RemoveByKey(string? key)
    {
        if (GetPair(key) is { } pair)
            Remove(pair);
    }

    protected SerializableKeyTimePair? GetPair(string? key) => _items.Find(pair => pair.K == key);
}
