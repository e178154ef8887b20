/*
 * Keeps records in an OrderedDictionary, so that listing them follows the order they came in while
 * lookups go by key. Keys compare as ID does, without regard to case. A null or empty ID counts as
 * a caller's mistake and throws, even in TryGet and Contains, which otherwise answer false for
 * what isn't there.
 */
using System.Diagnostics.CodeAnalysis;

namespace Amberlea.Data;

/// <summary>Lets a store keep providers of every kind.</summary>
public abstract class DataProvider;

/// <summary>All records of one kind, in the order of their file, and found by their ID.</summary>
public sealed class DataProvider<T> : DataProvider
    where T : BaseData
{
    private readonly OrderedDictionary<ID, T> _itemLookup = [];

    public DataProvider(IEnumerable<T> items)
    {
        foreach (var item in items)
        {
            if (string.IsNullOrEmpty(item.ID?.Value))
                throw new ArgumentNullException(nameof(items), "Items were added containing an item with an invalid ID.");

            // Add throws on a second record with the same ID, also when only the case differs, so
            // one duplicate stops the whole provider from being made.
            _itemLookup.Add(item.ID, item);
        }
    }

    public IReadOnlyCollection<T> Items => _itemLookup.Values;

    public IReadOnlyCollection<ID> AllItemIDs => _itemLookup.Keys;

    public T Get(ID id) => TryGet(id, out var item)
        ? item
        : throw new KeyNotFoundException($"{GetType().Name}: The ID '{id}' was not found in the collection.");

    public bool TryGet(ID id, [MaybeNullWhen(false)] out T item)
    {
        if (string.IsNullOrEmpty(id?.Value))
            throw new ArgumentNullException(nameof(id), $"{GetType().Name}: Received {(id?.Value is null ? "null" : "empty")} id!");

        return _itemLookup.TryGetValue(id, out item);
    }

    public bool Contains(ID id) => string.IsNullOrEmpty(id?.Value)
        ? throw new ArgumentNullException(nameof(id))
        : _itemLookup.ContainsKey(id);
}
