using Engine;

namespace Quillon.Extensions;

/// <summary>Chooses a key by its weight.</summary>
public sealed class WeightedDictionary<T>
    where T : notnull
{
    /// <returns>The type's empty value when nothing has a weight.</returns>
    public T? GetWeightedValue(IReadOnlyDictionary<T, int> weights)
    {
        var roll = Runtime.Current.Random.Range(0, weights.Values.Sum());
        foreach (var (key, weight) in weights)
        {
            if (roll < weight)
                return key;

            roll -= weight;
        }

        return default;
    }

    /// <inheritdoc cref="GetWeightedValue(IReadOnlyDictionary{T, int})"/>
    public T? GetWeightedValue(IReadOnlyDictionary<T, float> weights)
    {
        var roll = Runtime.Current.Random.Range(0, weights.Values.Sum());
        foreach (var (key, weight) in weights)
        {
            if (roll < weight)
                return key;

            roll -= weight;
        }

        return default;
    }
}
