/*
 * Checks the observable dictionary and the read-only set: which changes raise the event, which
 * calls are refused with which error, and how both are stored as JSON. Each test builds its own
 * collections, so nothing passes from one to another. Events are either written down by a handler
 * and compared in order, or forbidden by a handler that fails the test.
 */
using System.Collections;
using Amberlea.Collections;
using static Amberlea.Collections.DictionaryChangeState;

namespace Amberlea.Tests.Extensions;

public class CollectionsTests
{
    [Fact]
    public void A_dictionary_tells_of_every_change_but_not_of_being_emptied()
    {
        var told = new List<(string, DictionaryChangeState, int, int)>();
        var stock = new ObservableDictionary<string, int>(StringComparer.OrdinalIgnoreCase);
        stock.OnValueChanged += (key, state, before, now) => told.Add((key, state, before, now));

        stock["A"] = 5;
        // The comparer ignores case, so this meets the entry "A". Writing the same 5 again still
        // counts as Changed, and the event carries the key as the caller spelt it.
        stock["a"] = 5;
        Assert.False(stock.TryAdd("a", 1));
        Assert.Throws<ArgumentException>(() => stock.Add("A", 1));
        // Removing a pair needs the value to match too: 4 is not 5, so the entry stays and nothing
        // is told.
        Assert.False(stock.Remove(new KeyValuePair<string, int>("A", 4)));
        Assert.True(stock.Remove("A"));
        Assert.False(stock.Remove("A"));
        ((IDictionary)stock)["B"] = 2;
        stock.Clear();
        Assert.Equal([("A", Added, 0, 5), ("a", Changed, 5, 5), ("A", Removed, 5, 0), ("B", Added, 0, 2)], told);

        // The list grows from 4 to 5 here only through C. After Reset the handler hears nothing
        // more, so D goes untold.
        stock["C"] = 1;
        stock.Reset();
        stock["D"] = 1;
        Assert.Equal(5, told.Count);
    }

    [Fact]
    public void A_dictionary_refuses_what_does_not_fit_it()
    {
        var stock = new ObservableDictionary<string, int> { ["A"] = 1 };
        IDictionary untyped = stock;
        // Attached after the first entry is in, so a refused call below must fail before it raises
        // the event.
        stock.OnValueChanged += (_, _, _, _) => Assert.Fail("Nothing has changed.");

        Assert.Equal(
            "The key (ITEM_999) does not exist in the dictionary.", Assert.Throws<KeyNotFoundException>(() => stock["ITEM_999"]).Message);
        Assert.Throws<KeyNotFoundException>(() => untyped[7]);
        Assert.StartsWith("Int32 is not compatible with String", Assert.Throws<ArgumentException>(() => untyped.Add(7, 7)).Message);
        // Null has no type name to put into the message, hence the leading space.
        Assert.StartsWith(" is not compatible with Int32", Assert.Throws<ArgumentException>(() => untyped["A"] = null).Message);
        Assert.Throws<ArgumentNullException>(() => stock[null!] = 1);
        Assert.StartsWith(
            "Capacity cannot be less than zero.",
            Assert.Throws<ArgumentOutOfRangeException>(() => new ObservableDictionary<string, int>(-1, null)).Message);
        Assert.False(untyped.Contains(7));
        Assert.Equal(1, stock["A"]);
    }

    [SavedObject]
    private sealed class Shelf
    {
        [Saved] public ObservableDictionary<string, int> Jars = new(StringComparer.OrdinalIgnoreCase);
        [Saved] public ReadOnlySet<int> Cells = new(new HashSet<int> { 9 });
    }

    [Fact]
    public void Both_collections_travel_as_plain_json()
    {
        var shelf = new Shelf();
        Json.Fill(shelf, """{"Jars":{"Clover":2},"Cells":[1,1,2]}""");

        // Filling keeps the comparer the field was made with, so another case still finds the jar.
        // In the set the 9 is replaced and the doubled 1 is merged.
        Assert.Equal(2, shelf.Jars["CLOVER"]);
        Assert.Equal("""{"Jars":{"Clover":2},"Cells":[1,2]}""", Json.Write(shelf));
    }

    [Fact]
    public void A_read_only_set_follows_its_owner_and_takes_no_orders()
    {
        var cells = new HashSet<int> { 1 };
        var view = new ReadOnlySet<int>(cells);
        // Added after the view was made, yet the view shows it, because it reads the owner's set.
        cells.Add(2);

        Assert.True(view.Contains(2) && view.IsSubsetOf([1, 2]) && !view.IsProperSubsetOf([1, 2]));
        foreach (var change in new Action<ISet<int>>[] { s => s.Add(3), s => s.Remove(1), s => s.Clear(), s => s.UnionWith([3]),
            s => s.ExceptWith([1]) })
            Assert.Throws<NotSupportedException>(() => change(view));
        Assert.Equal([1, 2], view);
        Assert.Equal("set", Assert.Throws<ArgumentNullException>(() => new ReadOnlySet<int>(null!)).ParamName);
    }
}
