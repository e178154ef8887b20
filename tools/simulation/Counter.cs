namespace Amberlea.Simulation;

/// <summary>Counts things by ID; what was never counted is 0.</summary>
internal sealed class Counter : Dictionary<string, int>
{
    public new int this[string id]
    {
        get => TryGetValue(id, out var count) ? count : 0;
        set => base[id] = value;
    }
}

internal static class LuckExtensions
{
    public static T Pick<T>(this Random luck, IReadOnlyList<T> from) => from[luck.Next(from.Count)];
}
