using System.Collections;
using System.Diagnostics.CodeAnalysis;
using Engine;

namespace Quillon.Extensions;

/// <summary>Taking, choosing and mixing elements. Chance comes from the running game's own source.</summary>
public static class ListExtensions
{
    public static bool IsNullOrEmpty<T>([NotNullWhen(false)] this IEnumerable<T>? enumerable) => enumerable?.Any() != true;

    /// <summary>Takes the element out of the list.</summary>
    public static T Pop<T>(this IList<T> list, int index)
    {
        var item = list[index];
        list.RemoveAt(index);
        return item;
    }

    public static T? PopFirstOrDefault<T>(this IList<T> list, Func<T, bool> predicate)
    {
        for (var i = 0; i < list.Count; i++)
        {
            if (predicate(list[i]))
                return list.Pop(i);
        }

        return default;
    }

    /// <returns>Null when the list is empty.</returns>
    public static T? PopRandom<T>(this IList<T> list)
        where T : class =>
        list.Count == 0 ? null : list.Pop(RandomIndex(list.Count));

    public static T PopRandomStruct<T>(this IList<T> list)
        where T : struct =>
        list.Count == 0 ? throw new InvalidOperationException("List is empty.") : list.Pop(RandomIndex(list.Count));

    /// <returns>The type's empty value when the list is empty.</returns>
    public static T? RandomItem<T>(this IReadOnlyList<T> itemList) => itemList.Count == 0 ? default : itemList[RandomIndex(itemList.Count)];

    /// <inheritdoc cref="RandomItem{T}(IReadOnlyList{T})"/>
    public static T? RandomItem<T>(this IEnumerable<T> itemList) => itemList.ToList().RandomItem();

    /// <returns>A new list; every element changes places with any other once, which favours some orders a little.</returns>
    public static List<T> Shuffle<T>(this IReadOnlyList<T> deckList)
    {
        List<T> deck = [.. deckList];
        for (var i = 0; i < deck.Count; i++)
        {
            var other = RandomIndex(deck.Count);
            (deck[i], deck[other]) = (deck[other], deck[i]);
        }

        return deck;
    }

    /// <summary>Elements of different places in the list, in any order; if as many are asked for as there are, the list as it is.</summary>
    public static IEnumerable<T> UniqueRandomItems<T>(this IReadOnlyList<T> itemList, int count)
    {
        if (count >= itemList.Count)
        {
            foreach (var item in itemList)
                yield return item;
            yield break;
        }

        var picked = new HashSet<int>();
        while (picked.Count < count)
        {
            var index = RandomIndex(itemList.Count);
            if (picked.Add(index))
                yield return itemList[index];
        }
    }

    /// <inheritdoc cref="UniqueRandomItems{T}(IReadOnlyList{T}, int)"/>
    public static IEnumerable<T> UniqueRandomItems<T>(this IEnumerable<T> itemList, int count) =>
        itemList.ToList().UniqueRandomItems(count);

    public static string ToString(this IEnumerable collection, string separator) => string.Join(separator, collection.Cast<object?>());

    private static int RandomIndex(int count) => Runtime.Current.Random.Below(count);
}
