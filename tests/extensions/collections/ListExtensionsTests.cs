/*
 * Checks the list helpers that draw, shuffle, pop and look up elements. Random results are tested
 * by repetition, and drawn elements are sorted before they are compared, because their order is
 * left to chance. xUnit makes a new instance of the class for each test, so each one has its own
 * runtime and disposes of it.
 */
using Amberlea.Tests.Engine;
using Quillon.Extensions;

namespace Amberlea.Tests.Extensions;

public sealed class ListExtensionsTests : IDisposable
{
    private readonly TestRuntime _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Drawn_elements_never_repeat()
    {
        for (var round = 0; round < 50; round++)
        {
            List<string> left = ["a", "b", "c", "d"];
            var drawn = Enumerable.Range(0, 4).Select(_ => left.PopRandom()).ToList();
            Assert.Equal(["a", "b", "c", "d"], drawn.Order());
            Assert.Null(left.PopRandom());
            Assert.Equal(3, drawn.UniqueRandomItems(3).Distinct().Count());
        }

        // Asking for 5 out of 2 gives just the two, in their given order.
        Assert.Equal([1, 2], new[] { 1, 2 }.UniqueRandomItems(5));
        // An empty list of strings gives null above, but an int has no null to give, so this form
        // throws.
        Assert.Equal("List is empty.", Assert.Throws<InvalidOperationException>(() => new List<int>().PopRandomStruct()).Message);
    }

    [Fact]
    public void Shuffling_and_choosing_reach_every_element_and_leave_the_list_alone()
    {
        List<int> deck = [1, 2, 3];
        // Three cards have 3 * 2 * 1 = 6 orders, and 200 shuffles are ample to meet them all.
        Assert.Equal(6, Enumerable.Range(0, 200).Select(_ => deck.Shuffle().ToString("")).Distinct().Count());
        Assert.Equal(3, Enumerable.Range(0, 100).Select(_ => deck.RandomItem()).Distinct().Count());
        Assert.Equal([1, 2, 3], deck);
        Assert.Equal(0, new List<int>().RandomItem());
    }

    [Fact]
    public void Elements_are_taken_out_by_place_and_by_condition()
    {
        List<int> list = [1, 2, 3, 4];
        // The calls run from left to right: 1 goes by index, 4 by condition, and the third finds
        // nothing above 3 in [2, 3] and gives the default 0.
        Assert.Equal((1, 4, 0), (list.Pop(0), list.PopFirstOrDefault(n => n > 3), list.PopFirstOrDefault(n => n > 3)));
        Assert.Equal("2, 3", list.ToString(", "));

        var map = new Dictionary<int, List<int>>();
        Assert.Same(map.GetOrCreate(1), map.GetOrCreate(1));
        map.RemoveWhere(_ => true);
        Assert.True(map.IsNullOrEmpty());
    }
}
