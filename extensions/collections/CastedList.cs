using System.Collections;

namespace Quillon.Lists;

/// <summary>
/// Shows a list of a derived type as a list of its base, without a copy.
/// What is written through it and isn't of the derived type becomes null.
/// </summary>
public sealed class CastedList<TTo, TFrom>(IList<TFrom> baseList) : IList<TTo>
    where TFrom : class, TTo
{
    public IList<TFrom> BaseList => baseList;

    public int Count => baseList.Count;

    public bool IsReadOnly => baseList.IsReadOnly;

    public TTo this[int index]
    {
        get => baseList[index];
        set => baseList[index] = Cast(value);
    }

    public void Add(TTo item) => baseList.Add(Cast(item));

    public void Insert(int index, TTo item) => baseList.Insert(index, Cast(item));

    public bool Contains(TTo item) => baseList.Contains(Cast(item));

    public int IndexOf(TTo item) => baseList.IndexOf(Cast(item));

    public bool Remove(TTo item) => baseList.Remove(Cast(item));

    public void RemoveAt(int index) => baseList.RemoveAt(index);

    public void Clear() => baseList.Clear();

    public void CopyTo(TTo[] array, int arrayIndex)
    {
        foreach (var item in baseList)
            array[arrayIndex++] = item;
    }

    public IEnumerator<TTo> GetEnumerator() => new CastedEnumerator<TTo, TFrom>(baseList.GetEnumerator());

    IEnumerator IEnumerable.GetEnumerator() => baseList.GetEnumerator();

    private static TFrom Cast(TTo item) => (item as TFrom)!;
}

public sealed class CastedEnumerator<TTo, TFrom>(IEnumerator<TFrom> baseEnumerator) : IEnumerator<TTo>
    where TFrom : class, TTo
{
    public IEnumerator<TFrom> BaseEnumerator => baseEnumerator;

    public TTo Current => baseEnumerator.Current;

    object? IEnumerator.Current => baseEnumerator.Current;

    public bool MoveNext() => baseEnumerator.MoveNext();

    public void Reset() => baseEnumerator.Reset();

    public void Dispose() => baseEnumerator.Dispose();
}

public static class ListExtensions
{
    /// <summary>Presents a list as one of its elements' base type, without a copy.</summary>
    public static IList<TTo> CastList<TFrom, TTo>(this IList<TFrom> list)
        where TFrom : class, TTo =>
        new CastedList<TTo, TFrom>(list);
}
