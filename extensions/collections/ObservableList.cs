using System.Collections;
using Engine;

namespace Quillon.Lists;

/// <summary>A list that tells its listeners what was added and removed.</summary>
[SavedObject]
public class ObservableList<T> : IList<T>
{
    [Saved] protected readonly List<T> _items = [];

    public delegate void OnItemChangedHandler(T item);

    public event OnItemChangedHandler? OnItemAdded;
    public event OnItemChangedHandler? OnItemRemoved;

    [Saved] public virtual int Count => _items.Count;

    public bool IsReadOnly => false;

    /// <summary>Replacing an item tells nobody.</summary>
    public T this[int index]
    {
        get => _items[index];
        set => _items[index] = value;
    }

    public bool Any() => Count > 0;

    public virtual void Add(T item)
    {
        _items.Add(item);
        TriggerOnItemAdded(item);
    }

    public virtual void Insert(int index, T item)
    {
        _items.Insert(index, item);
        TriggerOnItemAdded(item);
    }

    public int IndexOf(T item) => _items.IndexOf(item);

    public bool Contains(T item) => _items.Contains(item);

    /// <summary>An index behind the last item is ignored.</summary>
    public void RemoveAt(int index)
    {
        if (index >= _items.Count)
            return;

        var item = _items[index];
        _items.RemoveAt(index);
        TriggerOnItemRemoved(item);
    }

    public bool Remove(T item)
    {
        if (!_items.Remove(item))
            return false;

        TriggerOnItemRemoved(item);
        return true;
    }

    /// <summary>Listeners hear of every item while all are still in the list.</summary>
    public void Clear()
    {
        if (OnItemRemoved is not null)
        {
            foreach (var item in _items)
                TriggerOnItemRemoved(item);
        }

        _items.Clear();
    }

    void ICollection<T>.CopyTo(T[] array, int arrayIndex) => _items.CopyTo(array, arrayIndex);

    public IEnumerator<T> GetEnumerator() => _items.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    protected void TriggerOnItemAdded(T item) => OnItemAdded?.Invoke(item);

    protected void TriggerOnItemRemoved(T item) => OnItemRemoved?.Invoke(item);
}

public class ObservableListString : ObservableList<string>;

public class ObservableListKeyInt : ObservableList<SerializableKeyIntPair>;
