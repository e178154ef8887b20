using System.Numerics;

namespace Quillon.Extensions.Animation;

/// <summary>Moves a number to a goal frame by frame: fast while it is far, and never slower than a lowest rate.</summary>
public sealed class ValueInterpolator
{
    public const float MIN_RATE = 0.2f;
    public const float RATE_MULT = 4;

    /// <summary>The lowest rate, as a share of the goal in a second.</summary>
    public float MinRate { get; set; } = MIN_RATE;

    /// <summary>The share of the way left that is covered in a second.</summary>
    public float RateMult { get; set; } = RATE_MULT;

    public float GoalValue { get; set; }

    public float CurrentValue { get; set; }

    public float LastValue { get; set; }

    /// <summary>Speeds the movement up or down, by how far the goal is away.</summary>
    public Func<float, float> EasingCurve { get; set; } = _ => 1;

    public float Update(float deltaTime)
    {
        var diff = GoalValue - CurrentValue;
        var ease = EasingCurve(diff);
        var step = Step(MathF.Abs(diff), ease * deltaTime, RateMult, MinRate * GoalValue);
        LastValue = CurrentValue;
        return CurrentValue += MathF.CopySign(step, diff);
    }

    /// <param name="minRate">Units in a second.</param>
    public static void Interpolate(
        Func<float> getIntended,
        Func<float> getCurrent,
        Action<float> set,
        float deltaTime,
        float rateMult = RATE_MULT,
        float minRate = MIN_RATE)
    {
        var (goal, current) = (getIntended(), getCurrent());
        var diff = goal - current;
        set(current + MathF.CopySign(Step(MathF.Abs(diff), deltaTime, rateMult, minRate), diff));
    }

    /// <inheritdoc cref="Interpolate(Func{float}, Func{float}, Action{float}, float, float, float)"/>
    public static void Interpolate(
        Func<Vector3> getIntended,
        Func<Vector3> getCurrent,
        Action<Vector3> set,
        float deltaTime,
        float rateMult = RATE_MULT,
        float minRate = MIN_RATE)
    {
        var (goal, current) = (getIntended(), getCurrent());
        var diff = goal - current;
        var distance = diff.Length() + 0.001f; // never 0
        set(current + (diff / distance * Step(distance, deltaTime, rateMult, minRate)));
    }

    /// <summary>For values such as angles: goes the shorter way round.</summary>
    /// <param name="loopMax">Where the values begin again at 0.</param>
    public static void InterpolateLooped(
        Func<float> getIntended,
        Func<float> getCurrent,
        Action<float> set,
        float loopMax,
        float deltaTime,
        float rateMult = RATE_MULT,
        float minRate = MIN_RATE)
    {
        var (goal, current) = (getIntended(), getCurrent());
        var backward = (goal - current - loopMax) % loopMax;
        var forward = (backward + loopMax) % loopMax;
        var diff = MathF.Abs(backward) > MathF.Abs(forward) ? forward : backward;
        set((current + MathF.CopySign(Step(MathF.Abs(diff), deltaTime, rateMult, minRate), diff) + loopMax) % loopMax);
    }

    private static float Step(float distance, float deltaTime, float rateMult, float minRate) =>
        MathF.Min(MathF.Max(deltaTime * minRate, distance * deltaTime * rateMult), distance);
}
