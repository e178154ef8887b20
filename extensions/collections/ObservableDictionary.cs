using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Engine;

namespace Amberlea.Collections;

public enum DictionaryChangeState
{
    Added = 0,
    Removed = 1,
    Changed = 2,
}

/// <summary>A dictionary that reports every change of an entry, with its old and new value. Emptying it is silent.</summary>
public class ObservableDictionary<TKey, TValue> : IDictionary<TKey, TValue>, IDictionary, IReadOnlyDictionary<TKey, TValue>
    where TKey : notnull
{
    private readonly Dictionary<TKey, TValue> _dictionary;

    [Inject]
    public ObservableDictionary() => _dictionary = [];

    public ObservableDictionary(IEqualityComparer<TKey>? comparer) => _dictionary = new(comparer);

    public ObservableDictionary(int capacity, IEqualityComparer<TKey>? comparer)
    {
        if (capacity < 0)
            throw new ArgumentOutOfRangeException(nameof(capacity), "Capacity cannot be less than zero.");

        _dictionary = new(capacity, comparer);
    }

    public ObservableDictionary(IDictionary<TKey, TValue> dictionary, IEqualityComparer<TKey>? comparer)
    {
        if (dictionary is null)
            throw new ArgumentNullException(nameof(dictionary), "Dictionary to copy from cannot be null.");

        _dictionary = new(dictionary, comparer);
    }

    public delegate void ValueChangedHandler(TKey key, DictionaryChangeState state, TValue? oldValue, TValue? newValue);

    public event ValueChangedHandler? OnValueChanged;

    public int Count => _dictionary.Count;

    public Dictionary<TKey, TValue>.KeyCollection Keys => _dictionary.Keys;

    public Dictionary<TKey, TValue>.ValueCollection Values => _dictionary.Values;

    /// <summary>The same entries; nobody is told of what is changed through it.</summary>
    public IDictionary<TKey, TValue> Unobserved => _dictionary;

    public IEqualityComparer<TKey> Comparer => _dictionary.Comparer;

    public bool IsReadOnly => false;

    ICollection<TKey> IDictionary<TKey, TValue>.Keys => Keys;
    ICollection<TValue> IDictionary<TKey, TValue>.Values => Values;
    IEnumerable<TKey> IReadOnlyDictionary<TKey, TValue>.Keys => Keys;
    IEnumerable<TValue> IReadOnlyDictionary<TKey, TValue>.Values => Values;
    ICollection IDictionary.Keys => Keys;
    ICollection IDictionary.Values => Values;
    bool IDictionary.IsFixedSize => false;
    bool ICollection.IsSynchronized => ((ICollection)_dictionary).IsSynchronized;
    object ICollection.SyncRoot => ((ICollection)_dictionary).SyncRoot;

    /// <summary>Setting reports even a value that equals the old one.</summary>
    public TValue this[TKey key]
    {
        get => _dictionary.TryGetValue(key, out var value) ? value : throw Missing(key);
        set
        {
            var state = _dictionary.TryGetValue(key, out var oldValue) ? DictionaryChangeState.Changed : DictionaryChangeState.Added;
            _dictionary[key] = value;
            OnValueChanged?.Invoke(key, state, oldValue, value);
        }
    }

    object? IDictionary.this[object key]
    {
        get => key is TKey typed ? this[typed] : throw Missing(key);
        set => this[TypedKey(key)] = TypedValue(value);
    }

    public void Add(TKey key, TValue value)
    {
        _dictionary.Add(key, value);
        OnValueChanged?.Invoke(key, DictionaryChangeState.Added, default, value);
    }

    public void Add(KeyValuePair<TKey, TValue> item) => Add(item.Key, item.Value);

    void IDictionary.Add(object key, object? value) => Add(TypedKey(key), TypedValue(value));

    public bool TryAdd(TKey key, TValue value)
    {
        if (ContainsKey(key))
            return false;

        Add(key, value);
        return true;
    }

    public bool Remove(TKey key)
    {
        if (!_dictionary.Remove(key, out var oldValue))
            return false;

        OnValueChanged?.Invoke(key, DictionaryChangeState.Removed, oldValue, default);
        return true;
    }

    /// <summary>Removes the entry only if it holds the pair's value.</summary>
    public bool Remove(KeyValuePair<TKey, TValue> item) => Contains(item) && Remove(item.Key);

    void IDictionary.Remove(object key)
    {
        if (key is TKey typed)
            Remove(typed);
    }

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => _dictionary.TryGetValue(key, out value);

    public bool ContainsKey(TKey key) => _dictionary.ContainsKey(key);

    public bool ContainsValue(TValue value) => _dictionary.ContainsValue(value);

    public bool Contains(KeyValuePair<TKey, TValue> item) => ((ICollection<KeyValuePair<TKey, TValue>>)_dictionary).Contains(item);

    bool IDictionary.Contains(object key) => key is TKey typed && ContainsKey(typed);

    /// <summary>Tells nobody; the listeners stay.</summary>
    public void Clear() => _dictionary.Clear();

    public void ClearEventListeners() => OnValueChanged = null;

    public void Reset()
    {
        Clear();
        ClearEventListeners();
    }

    public void CopyTo(KeyValuePair<TKey, TValue>[] array, int arrayIndex) =>
        ((ICollection<KeyValuePair<TKey, TValue>>)_dictionary).CopyTo(array, arrayIndex);

    void ICollection.CopyTo(Array array, int index) => ((ICollection)_dictionary).CopyTo(array, index);

    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() => _dictionary.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    IDictionaryEnumerator IDictionary.GetEnumerator() => ((IDictionary)_dictionary).GetEnumerator();

    private static KeyNotFoundException Missing(object? key) => new($"The key ({key}) does not exist in the dictionary.");

    private static TKey TypedKey(object key)
    {
        ArgumentNullException.ThrowIfNull(key);
        return key is TKey typed
            ? typed
            : throw new ArgumentException($"{key.GetType().Name} is not compatible with {typeof(TKey).Name}", nameof(key));
    }

    private static TValue TypedValue(object? value) => value switch
    {
        TValue typed => typed,
        null when default(TValue) is null => default!,
        _ => throw new ArgumentException($"{value?.GetType().Name} is not compatible with {typeof(TValue).Name}", nameof(value)),
    };
}
