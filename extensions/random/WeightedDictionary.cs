using System.Numerics;
using Engine;

namespace Quillon.Extensions;

/// <summary>Chooses a key by its weight.</summary>
public sealed class WeightedDictionary<T>
    where T : notnull
{
    /// <returns>The type's empty value when nothing has a weight.</returns>
    public T? GetWeightedValue(IReadOnlyDictionary<T, int> weights) => At(weights, Runtime.Current.Random.Range(0, weights.Values.Sum()));

    /// <inheritdoc cref="GetWeightedValue(IReadOnlyDictionary{T, int})"/>
    public T? GetWeightedValue(IReadOnlyDictionary<T, float> weights) => At(weights, Runtime.Current.Random.Range(0, weights.Values.Sum()));

    private static T? At<TWeight>(IReadOnlyDictionary<T, TWeight> weights, TWeight roll)
        where TWeight : INumber<TWeight>
    {
        foreach (var (key, weight) in weights)
        {
            if (roll < weight)
                return key;

            roll -= weight;
        }

        return default;
    }
}
