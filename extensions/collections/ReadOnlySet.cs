using System.Collections;
using Newtonsoft.Json;

namespace Amberlea.Collections;

/// <summary>A view of a set that follows its changes and can't make any.</summary>
[method: Engine.Inject]
public sealed class ReadOnlySet<T>(ISet<T> set) : IReadOnlySet<T>, ISet<T>
{
    private readonly ISet<T> _set = set ?? throw new ArgumentNullException(nameof(set));

    /// <summary>Holds its own copy; this is how a set is read from JSON.</summary>
    [JsonConstructor]
    private ReadOnlySet(IEnumerable<T> collection) : this(new HashSet<T>(collection)) { }

    public int Count => _set.Count;

    public bool IsReadOnly => true;

    public bool Contains(T item) => _set.Contains(item);
    public void CopyTo(T[] array, int arrayIndex) => _set.CopyTo(array, arrayIndex);
    public bool IsSubsetOf(IEnumerable<T> other) => _set.IsSubsetOf(other);
    public bool IsSupersetOf(IEnumerable<T> other) => _set.IsSupersetOf(other);
    public bool IsProperSupersetOf(IEnumerable<T> other) => _set.IsProperSupersetOf(other);
    public bool IsProperSubsetOf(IEnumerable<T> other) => _set.IsProperSubsetOf(other);
    public bool Overlaps(IEnumerable<T> other) => _set.Overlaps(other);
    public bool SetEquals(IEnumerable<T> other) => _set.SetEquals(other);

    public IEnumerator<T> GetEnumerator() => _set.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    bool ISet<T>.Add(T item) => throw Fixed();
    void ICollection<T>.Add(T item) => throw Fixed();
    bool ICollection<T>.Remove(T item) => throw Fixed();
    void ICollection<T>.Clear() => throw Fixed();
    void ISet<T>.UnionWith(IEnumerable<T> other) => throw Fixed();
    void ISet<T>.IntersectWith(IEnumerable<T> other) => throw Fixed();
    void ISet<T>.ExceptWith(IEnumerable<T> other) => throw Fixed();
    void ISet<T>.SymmetricExceptWith(IEnumerable<T> other) => throw Fixed();

    private static NotSupportedException Fixed() => new("This set can't be changed through its read-only view.");
}
