namespace Quillon.Extensions;

public static class DictionaryExtensions
{
    /// <summary>Fails at the first key that is there already; what was added before it stays.</summary>
    public static void AddRange<TKey, TValue>(this IDictionary<TKey, TValue> dict, IEnumerable<KeyValuePair<TKey, TValue>> dictionary)
    {
        foreach (var (key, value) in dictionary)
            dict.Add(key, value);
    }

    public static TValue GetOrCreate<TKey, TValue>(this IDictionary<TKey, TValue> dictionary, TKey key)
        where TValue : new()
    {
        if (!dictionary.TryGetValue(key, out var value))
            dictionary.Add(key, value = new());
        return value;
    }

    public static void RemoveKeys<TKey, TValue>(this IDictionary<TKey, TValue> dict, IEnumerable<TKey> keys)
    {
        foreach (var key in keys)
            dict.Remove(key);
    }

    public static void RemoveWhere<TKey, TValue>(this IDictionary<TKey, TValue> dict, Func<KeyValuePair<TKey, TValue>, bool> func) =>
        dict.RemoveKeys(dict.Where(func).Select(pair => pair.Key).ToList());
}

public static class HashsetExtensions
{
    public static void AddRange<T>(this ISet<T> set, IEnumerable<T> items) => set.UnionWith(items);
}

public static class IEnumerableExt
{
    public static IEnumerable<T> Yield<T>(this T item)
    {
        yield return item;
    }
}
