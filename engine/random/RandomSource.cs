namespace Engine;

public interface IRandom
{
    /// <summary>
    /// A whole number from <paramref name="min"/> up to, but without, <paramref name="limit"/>; <paramref name="min"/> if there is none
    /// between.
    /// </summary>
    int Range(int min, int limit);

    /// <summary>A number between both ends, the ends included.</summary>
    float Range(float min, float max);
}

/// <summary>A seeded source of chance: the same seed gives the same numbers on every machine.</summary>
public sealed class RandomSource(int seed) : IRandom
{
    private readonly Random _random = new(seed);

    public int Range(int min, int limit) => limit > min ? _random.Next(min, limit) : min;

    public float Range(float min, float max) => min + ((max - min) * (_random.Next(0x1000001) / (float)0x1000000));
}

public static class RandomSourceExtensions
{
    /// <summary>A whole number from 0 up to, but without, <paramref name="limit"/>.</summary>
    public static int Below(this IRandom random, int limit) => random.Range(0, limit);

    /// <summary>One of a list that isn't empty, each as likely as the next.</summary>
    public static T Pick<T>(this IRandom random, IReadOnlyList<T> list) => list[random.Below(list.Count)];

    /// <summary>A number from 0 to 1, both included.</summary>
    public static float Unit(this IRandom random) => random.Range(0f, 1f);
}
