/*
 * Checks observable values and lists, a stored string table, a priority queue and a casted list
 * view. Where events matter, a handler writes each one into a list that is compared as a whole, so
 * their number and order count as much as their content. Some handlers also read the object that
 * raised the event, which pins down whether its state changes before or after the handler runs.
 */
using Quillon.Extensions;
using Quillon.Lists;

namespace Amberlea.Tests.Extensions;

public class ListsTests
{
    [Fact]
    public void An_observable_value_tells_only_of_real_changes()
    {
        var told = new List<(object?, object?)>();
        var volume = new ObservableFloat(0.5f);
        // The sum reads the new value back from the object: 0.75 + 0.75 = 1.5 shows that it is
        // stored before the handlers run.
        volume.OnValueUpdated += (before, now) => told.Add((before, now + volume.Value));
        volume.Value = 0.5f;
        volume.Value = 0.75f;
        // The second NaN stays silent although NaN == NaN is false, so the setter must not compare
        // with that operator alone.
        volume.Value = float.NaN;
        volume.Value = float.NaN;
        Assert.Equal([(0.5f, 1.5f), (0.75f, float.NaN)], told);

        told.Clear();
        var text = new ObservableString();
        text.OnValueUpdated += (before, now) => told.Add((before, now));
        // For a fresh string even null raises an event, with null on both sides. A change of case
        // alone counts as a change as well.
        text.Value = null;
        text.Value = "a";
        text.Value = "A";
        Assert.Equal([(null, null), (null, "a"), ("a", "A")], told);

        Assert.True(new ObservableInt(3).Equals(3) && new ObservableInt(3).Equals(new ObservableInt(3)));
        // Equality needs the same kind of value, so an int 3 is not a float 3.
        Assert.False(new ObservableInt(3).Equals(new ObservableFloat(3)));
        Assert.Null(new ObservableString().ToString());
    }

    [Fact]
    public void Observable_things_are_stored_by_both_json_forms_without_telling()
    {
        var counts = new ObservableListItemCount();
        counts.Increment("ROSE", 2);
        var pairs = new ObservableListStringPair();
        pairs.SetValue("a", "b");

        Assert.Equal("""{"_d":0.75}""", Json.Write(new ObservableFloat(0.75f)));
        Assert.Equal("""{"_d":null}""", PlainJson.Write(new ObservableString()));
        Assert.Equal("""{"_items":[{"K":"ROSE","V":2}],"Count":1,"TotalItemCount":1}""", Json.Write(counts));
        Assert.Equal("""{"_items":[{"k":"a","v":"b"}]}""", PlainJson.Write(pairs));

        counts.OnItemAdded += _ => Assert.Fail("Reading is no change.");
        // The stored Count of 9 is ignored: the list counts its own two entries, which replace the
        // old ones without raising an event.
        Json.Fill(counts, """{"_items":[{"K":"LILY","V":4},{"K":"ROSE","V":1}],"Count":9}""");
        Assert.Equal((2, 4), (counts.Count, counts.GetCount("LILY")));
        Assert.Equal("b", Json.Read<ObservableListStringPair>(Json.Write(pairs))!.GetValue("a"));
        Assert.Equal(0.2f, Json.Read<ObservableFloat>("""{"_d":0.2}""")!.Value);
    }

    [Fact]
    public void A_list_tells_what_came_and_went()
    {
        var told = new List<string>();
        var list = new ObservableListString();
        // The number after the item is the count at the moment of the event, which shows whether
        // the list has changed by then.
        list.OnItemAdded += item => told.Add($"+{item}{list.Count}");
        list.OnItemRemoved += item => told.Add($"-{item}{list.Count}");

        list.Add("a");
        list.Insert(0, "b");
        // Replacing by index raises no event, so the told list goes straight from +b2 to -a1.
        list[0] = "c";
        // An index past the end is passed over in silence, while a negative one throws, as the
        // last line checks.
        list.RemoveAt(5);
        Assert.False(list.Remove("b"));
        Assert.True(list.Remove("a"));
        list.Add("d");
        // Clear tells of each item while the count is still 2, so handlers run before the list is
        // emptied.
        list.Clear();

        Assert.Equal(["+a1", "+b2", "-a1", "+d2", "-c2", "-d2"], told);
        Assert.Throws<ArgumentOutOfRangeException>(() => list.RemoveAt(-1));
    }

    [Fact]
    public void Counts_grow_shrink_and_never_fall_below_nothing()
    {
        var told = new List<string>();
        var counts = new ObservableListItemCount();
        // The pair carries the new total, not the step: 3, then 3 + 2 = 5, then 5 - 1 = 4, then 4
        // - 4 = 0.
        counts.OnItemAdded += pair => told.Add($"+{pair.V}");
        counts.OnItemRemoved += pair => told.Add($"-{pair.V}");

        Assert.False(counts.Increment("ROSE", 0));
        Assert.True(counts.Increment("ROSE", 3));
        counts.Add(new() { K = "ROSE", V = 2 });
        // 5 - 6 would fall below zero, so the whole step is refused: the count stays at 5 and
        // nothing is told.
        Assert.False(counts.Increment("ROSE", -6));
        Assert.True(counts.Increment("ROSE", -1));
        Assert.True(counts.Increment("ROSE", -4));
        // A count that reaches exactly 0 loses its entry.
        Assert.False(counts.HasKey("ROSE"));
        counts.SetValue("rose", 1);
        // Turns 1 into -1 without an event, so the floor that Increment keeps does not hold here.
        counts.SetInverse("rose");

        Assert.Equal(["+3", "+5", "-4", "-0", "+1"], told);
        Assert.Equal(-1, counts.GetCount("rose"));
    }

    [Fact]
    public void The_first_time_of_a_key_stays()
    {
        var times = new ObservableListKeyTime();
        times.Add("ROSE", new SerializableDateTime(DateTime.UnixEpoch));
        times.Add("ROSE", new SerializableDateTime(DateTime.UnixEpoch.AddDays(1)));
        times.Add(new SerializableKeyTimePair { K = "LILY" });
        Assert.Equal((2, DateTime.UnixEpoch), (times.Count, times.GetValue("ROSE").DateTime));
        // LILY was added without a time and "rose" has no entry, as case matters. Both read as
        // DateTime.MinValue, so the value alone does not tell whether a key exists.
        Assert.Equal((DateTime.MinValue, DateTime.MinValue), (times.GetValue("LILY").DateTime, times.GetValue("rose").DateTime));
        times.RemoveByKey("ROSE");
        Assert.False(times.HasKey("ROSE"));
    }

    [Fact]
    public void A_stored_table_keeps_a_key_that_stands_twice()
    {
        var table = new SerializableStringDictionary();
        table.AddKeyValue("OLD", "gone");
        // Loading replaces what was there, so OLD is gone, and both entries for A are kept in
        // their order.
        table.LoadJson("""{"_dict":[{"K":"A","V":"first"},{"K":"A","V":"second"},{"K":"a","V":"small"}]}""");
        // The copy shares its entries with the table and Clone does not: after the next line the
        // copy reads "new" and the clone still "first".
        var (copy, clone) = (new SerializableStringDictionary(table), table.Clone());
        table.SetValue("A", "new");

        Assert.Equal(["K:A,V:new", "K:A,V:second", "K:a,V:small"], table.Select(entry => entry.ToString()));
        Assert.Equal(("new", "first", null), (copy.GetValue("A"), clone.GetValue("A"), table.GetValue("OLD")));
        // Only the first match is taken out, which brings the second entry for A to light.
        // SetValue above likewise changed just the first.
        table.RemoveKey("A");
        Assert.Equal("second", table.GetValue("A"));
        Assert.Equal("""{"_dict":[{"K":"A","V":"second"},{"K":"a","V":"small"}]}""", Json.Write(table));
    }

    private sealed class Dialog(int priority, string name = "") : IPrioritizable
    {
        public int Priority { get; set; } = priority;
        public override string ToString() => $"{name}{Priority}";
    }

    [Fact]
    public void The_lowest_priority_is_served_first_and_equal_ones_in_order()
    {
        var queue = new PriorityQueue<Dialog>();
        Assert.Equal("Attempted to dequeue from an empty queue.", Assert.Throws<InvalidOperationException>(queue.Dequeue).Message);

        var late = new Dialog(5);
        foreach (var dialog in new[] { late, new(1), new(2, "a"), new(2, "b"), new(3) })
            queue.Enqueue(dialog);
        // A priority changed while queued does not move the entry: it prints as 0 but still stands
        // last. The next Enqueue puts the queue in order again and brings it to the front.
        late.Priority = 0;
        Assert.Equal("1 a2 b2 3 0 count = 5", queue.ToString());

        queue.Enqueue(new(4));
        Assert.Equal("0 1 a2 b2 3 4 count = 6", queue.ToString());
        Assert.Same(late, queue.Peek());
        Assert.Same(late, queue.Dequeue());
        Assert.Equal(5, queue.Count);
    }

    [Fact]
    public void A_casted_list_is_a_view()
    {
        List<string> texts = ["a", "b"];
        var view = new CastedList<object?, string>(texts);
        view.Add("c");
        // The number is no string, so the list beneath receives null. For the same reason the
        // search for 5 below looks for null and finds it at index 2.
        view.Add(4);
        texts.Remove("a");

        Assert.Equal(["b", "c", null], view);
        Assert.Equal(["b", "c", null], view.ToArray());
        Assert.Equal(2, view.IndexOf(5));
    }
}
