using Engine;

namespace Quillon.Lists;

/// <summary>Counts things by key. Listeners hear of a pair when its count grows or shrinks.</summary>
public class ObservableListItemCount : ObservableListKeyInt
{
    /// <summary>How many keys have a count, not their sum.</summary>
    [Saved] public int TotalItemCount => _items.Count;

    /// <summary>Adds the pair's count to that of its key.</summary>
    public override void Add(SerializableKeyIntPair item) => Increment(item.K, item.V);

    /// <param name="count">Negative to take away.</param>
    /// <returns>False when there is less than would be taken away, or nothing to begin a new key with.</returns>
    public bool Increment(string? key, int count)
    {
        var pair = GetPair(key);
        if (pair is null)
        {
            if (count < 1)
                return false;

            base.Add(new() { K = key, V = count });
            return true;
        }

        if (pair.V + (long)count < 0 && count < 0)
            return false;

        pair.V += count;
        if (count >= 0)
            TriggerOnItemAdded(pair);
        else if (pair.V == 0)
            Remove(pair);
        else
            TriggerOnItemRemoved(pair);
        return true;
    }

    public int GetCount(string? key) => GetPair(key)?.V ?? 0;

    /// <summary>Sets the count of a known key to anything and tells nobody; a new key begins as with <see cref="Increment"/>.</summary>
    public void SetValue(string? key, int value)
    {
        if (GetPair(key) is { } pair)
            pair.V = value;
        else
            Increment(key, value);
    }

    public void SetInverse(string? key)
    {
        if (GetPair(key) is { } pair)
            pair.V = -pair.V;
    }

    public bool HasKey(string? key) => GetPair(key) is not null;

    public bool ContainKey(string? key) => HasKey(key);

    public void RemoveByKey(string? key)
    {
        if (GetPair(key) is { } pair)
            Remove(pair);
    }

    protected SerializableKeyIntPair? GetPair(string? key) => _items.Find(pair => pair.K == key);
}
