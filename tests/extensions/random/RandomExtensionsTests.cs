/*
 * Checks the helpers that choose by weight or by chance. Frequencies are tested by counting how
 * often an outcome turns up in many draws, while edge cases such as zero weights and empty lists
 * are checked exactly. Where a helper takes a Random, a fixed seed keeps the draws the same within
 * a runtime.
 */
using Amberlea.Tests.Engine;
using Quillon.Extensions;

namespace Amberlea.Tests.Extensions;

public sealed class RandomExtensionsTests : IDisposable
{
    /// <summary>
    /// With this many draws the standard deviation of a share is at most about 0.0065, so the
    /// margin of 0.03 is more than four times that.
    /// </summary>
    private const int DRAWS = 6000;

    private readonly TestRuntime _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Weights_decide_how_often_something_is_chosen()
    {
        // A weight of 0 counts as 1 here, which gives 1 / (1 + 5).
        AssertShare(
            1 / 6.0, () => RandomExtensions.RandomWeightedAction<string>(new(0, () => "first"), new(5, () => "second"))!() == "first");
        AssertShare(0.25, () => RandomExtensions.RandomPercentWeightedAction("none",
            new RandomExtensions.PercentWeightedAction<string>(0.25f, () => "some"))() == "some");
        // Shares that add up to more than 1 are scaled: 2 / (2 + 2) = 0.5.
        AssertShare(0.5, () => RandomExtensions.RandomPercentWeightedAction("none", new(2, () => "a"), new(2, () => "b"))() == "a");
        AssertShare(0.2, () => RandomExtensions.RandomWeightedRoutine(new(1, _ => null!),
            new(4, _ => new List<Wait>().GetEnumerator()))!(null!) is null);
        AssertShare(
            0.75, () => new WeightedDictionary<string>().GetWeightedValue(new Dictionary<string, int> { ["a"] = 3, ["b"] = 1 }) == "a");
        AssertShare(
            0.75,
            () => new WeightedDictionary<string>().GetWeightedValue(new Dictionary<string, float> { ["a"] = 1.5f, ["b"] = 0.5f }) == "a");
        AssertShare(0.3, () => RandomExtensions.RandomChance(0.3f));

        var random = new Random(4);
        AssertShare(0.1, () => random.WeightedRandomIndex([1, 9]) == 0);
        // The upper bound is left out, so only 3 and 4 can come.
        AssertShare(0.5, () => random.NextInRange(3, 5) == 3);

        static void AssertShare(double share, Func<bool> draw) =>
            Assert.InRange(Enumerable.Range(0, DRAWS).Count(_ => draw()) / (double)DRAWS, share - 0.03, share + 0.03);
    }

    [Fact]
    public void What_has_no_weight_comes_last_or_never()
    {
        var random = new Random(4);
        // This order may repeat an index, so the one with weight goes twice. The unique order uses
        // each index once and puts the weightless one last.
        Assert.Equal([1, 1], random.RandomOrder([0, 1]));
        Assert.Equal([1, 0], random.RandomUniqueOrder([0, 1]));
        Assert.Equal([0, 1, 2, 3], random.RandomUniqueOrder([1, 2, 3, 4]).Order());
        Assert.Equal((-1, null), (random.WeightedRandomIndex([]), random.WeightedRandom<string>([], _ => 1)));
        Assert.Null(new WeightedDictionary<string>().GetWeightedValue(new Dictionary<string, int> { ["a"] = 0 }));

        var weight = 0;
        // The function takes the place of the fixed 7, and the 1 read below is the result of its
        // first call.
        var action = new RandomExtensions.WeightedAction<int>(7, () => 1, () => ++weight);
        RandomExtensions.RandomWeightedAction(action);
        Assert.Equal(1, action.ActionWeight);
    }
}
