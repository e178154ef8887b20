using Engine;

namespace Quillon.Extensions;

/// <summary>Rolls, weighted choices and weighted orders. Those that take no generator use the running game's own source.</summary>
public static class RandomExtensions
{
    private const string EMPTY = "Tried to return result from empty list";

    /// <param name="percentChance">1 is always.</param>
    public static bool RandomChance(float percentChance) => Runtime.Current.Random.Unit() <= percentChance;

    public static bool FlipCoin() => RandomChance(0.5f);

    /// <summary>Chooses by weight. The first entry has a chance even without one: it takes the roll of 0.</summary>
    public static Func<T>? RandomWeightedAction<T>(params WeightedAction<T>[] actions)
    {
        var sum = actions.Sum(action => action.UpdateWeight());
        var roll = Runtime.Current.Random.Range(0, sum + 1);
        var chosen = At(actions, action => action.ActionWeight, roll);
        if (chosen is null)
            Log.Error("RandomWeightedAction failed to find an action!");
        return chosen?.ActionFunc;
    }

    /// <summary>Weights are shares of 1; what they leave of it gives the default value.</summary>
    public static Func<T> RandomPercentWeightedAction<T>(T defaultValue, params PercentWeightedAction<T>[] actions)
    {
        var sum = actions.Sum(action => action.UpdateWeight());
        var roll = Runtime.Current.Random.Range(0, Math.Max(sum, 1));
        foreach (var action in actions)
        {
            if (roll <= action.ActionWeight)
                return action.ActionFunc;

            roll -= action.ActionWeight;
        }

        return () => defaultValue;
    }

    public static Func<Component, IEnumerator<Wait>>? RandomWeightedRoutine(params WeightedRoutine[] routines)
    {
        var sum = routines.Sum(routine => routine.UpdateWeight());
        var roll = Runtime.Current.Random.Range(1, sum + 1);
        var chosen = At(routines, routine => routine.ActionWeight, roll);
        if (chosen is null)
            Log.Error($"RandomWeightedRoutine failed to find an action! Rolled a {roll}/{sum}");
        return chosen?.ActionFunc;
    }

    public static int NextInRange(this Random random, int min, int max) => (int)((random.NextDouble() * ((double)max - min)) + min);

    public static float NextInRange(this Random random, float min, float max) => (float)((random.NextDouble() * ((double)max - min)) + min);

    public static T? NextItem<T>(this Random random, IReadOnlyList<T>? list) =>
        list is null or { Count: 0 } ? default : list[random.NextInRange(0, list.Count)];

    /// <param name="accessor">The weight of an element; none may be negative, and one must be above 0.</param>
    /// <returns>-1 when the list is empty.</returns>
    public static int WeightedRandomIndex<T>(this Random random, IReadOnlyList<T> list, Func<T, float> accessor)
    {
        if (list.Count == 0)
        {
            Log.Warning(EMPTY);
            return -1;
        }

        var target = random.NextDouble() * list.Sum(item => (double)accessor(item));
        var sum = 0.0;
        for (var i = 0; i < list.Count; i++)
        {
            sum += accessor(list[i]);
            if (sum > target)
                return i;
        }

        throw new ArgumentOutOfRangeException(nameof(list), "No element of the list has a weight.");
    }

    /// <inheritdoc cref="WeightedRandomIndex{T}"/>
    public static int WeightedRandomIndex(this Random random, IReadOnlyList<float> list) =>
        random.WeightedRandomIndex(list, weight => weight);

    public static T? WeightedRandom<T>(this Random random, IReadOnlyList<T> list, Func<T, float> accessor) =>
        random.WeightedRandomIndex(list, accessor) is var index and >= 0 ? list[index] : default;

    /// <returns>As many indices as there are weights, each drawn anew.</returns>
    public static List<int> RandomOrder(this Random random, IReadOnlyList<int> weights) =>
        [.. weights.Select(_ => Math.Max(0, Draw(random, weights)))];

    /// <returns>Every index once, heavy ones rather early; once only weights of 0 are left, index 0 for each of them.</returns>
    public static List<int> RandomUniqueOrder(this Random random, IReadOnlyList<int> weights)
    {
        List<int> left = [.. weights];
        List<int> positions = [.. Enumerable.Range(0, weights.Count)];
        var order = new List<int>(weights.Count);
        foreach (var _ in weights)
        {
            var drawn = Draw(random, left);
            if (drawn < 0)
            {
                order.Add(0);
                continue;
            }

            order.Add(positions.Pop(drawn));
            left.RemoveAt(drawn);
        }

        return order;
    }

    private static int Draw(Random random, IReadOnlyList<int> weights)
    {
        var roll = random.NextInRange(0, weights.Sum());
        var sum = 0;
        for (var i = 0; i < weights.Count; i++)
        {
            sum += weights[i];
            if (sum > roll)
                return i;
        }

        return -1;
    }

    private static T? At<T>(T[] entries, Func<T, int> weight, int roll)
        where T : class
    {
        foreach (var entry in entries)
        {
            if (weight(entry) >= roll)
                return entry;

            roll -= weight(entry);
        }

        return null;
    }

    /// <summary>Something to do, and how likely it is; the weight function renews the weight before every choice.</summary>
    public sealed class WeightedAction<T>(int actionWeight, Func<T> actionFunc, Func<int>? weightFunc = null)
    {
        public int ActionWeight { get; private set; } = actionWeight;
        public Func<T> ActionFunc => actionFunc;
        public Func<int>? WeightFunc => weightFunc;

        public int UpdateWeight() => ActionWeight = weightFunc?.Invoke() ?? ActionWeight;
    }

    /// <inheritdoc cref="WeightedAction{T}"/>
    public sealed class PercentWeightedAction<T>(float actionWeight, Func<T> actionFunc, Func<float>? weightFunc = null)
    {
        public float ActionWeight { get; private set; } = actionWeight;
        public Func<T> ActionFunc => actionFunc;
        public Func<float>? WeightFunc => weightFunc;

        public float UpdateWeight() => ActionWeight = weightFunc?.Invoke() ?? ActionWeight;
    }

    /// <inheritdoc cref="WeightedAction{T}"/>
    public sealed class WeightedRoutine(int actionWeight, Func<Component, IEnumerator<Wait>> actionFunc, Func<int>? weightFunc = null)
    {
        public int ActionWeight { get; private set; } = actionWeight;
        public Func<Component, IEnumerator<Wait>> ActionFunc => actionFunc;
        public Func<int>? WeightFunc => weightFunc;

        public int UpdateWeight() => ActionWeight = weightFunc?.Invoke() ?? ActionWeight;
    }
}
