/*
 * Maps the share of time passed to the share of the way covered. Only the "In" curves are written
 * out as formulas; At derives the others from them. An "Out" ease is its "In" curve turned round,
 * 1 - f(1 - t), and an "InOut" ease joins both at half size, meeting at 0.5. A new curve therefore
 * needs one helper that runs from 0 to 1.
 */
namespace Engine;

/// <summary>How a movement spreads over its time. "In" begins gently, "Out" ends gently.</summary>
public enum Ease
{
    /// <summary>What a movement does that names none: <see cref="OutQuad"/>.</summary>
    Default,
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InElastic,
    OutElastic,
    InOutElastic,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
}

public static class Eases
{
    /// <summary>How far a back ease goes beyond its ends if nothing else is said: a tenth of the way.</summary>
    public const float OVERSHOOT = 1.70158f;

    private const float ELASTIC_PERIOD = 0.3f;

    /// <summary>Where a movement is, from 0 to 1, when a share of its time has passed. Back and elastic eases leave that range.</summary>
    public static float At(this Ease ease, float time, float overshoot = OVERSHOOT)
    {
        // Returning the ends directly makes each ease land exactly on 0 and 1, whatever rounding
        // its formula has.
        if (time <= 0)
            return 0;

        if (time >= 1)
            return 1;

        // Each member needs an arm, since a value without one throws. Only the back eases read
        // overshoot.
        return ease switch
        {
            Ease.Default => Out(Power(1 - time, 2)),
            Ease.Linear => time,
            Ease.InSine => Sine(time),
            Ease.OutSine => Out(Sine(1 - time)),
            Ease.InOutSine => time < 0.5f ? Sine(2 * time) / 2 : Out(Sine(2 - (2 * time)) / 2),
            Ease.InQuad => Power(time, 2),
            Ease.OutQuad => Out(Power(1 - time, 2)),
            Ease.InOutQuad => InOutPower(time, 2),
            Ease.InCubic => Power(time, 3),
            Ease.OutCubic => Out(Power(1 - time, 3)),
            Ease.InOutCubic => InOutPower(time, 3),
            Ease.InQuart => Power(time, 4),
            Ease.OutQuart => Out(Power(1 - time, 4)),
            Ease.InOutQuart => InOutPower(time, 4),
            Ease.InQuint => Power(time, 5),
            Ease.OutQuint => Out(Power(1 - time, 5)),
            Ease.InOutQuint => InOutPower(time, 5),
            Ease.InExpo => Expo(time),
            Ease.OutExpo => Out(Expo(1 - time)),
            Ease.InOutExpo => time < 0.5f ? Expo(2 * time) / 2 : Out(Expo(2 - (2 * time)) / 2),
            Ease.InCirc => Circ(time),
            Ease.OutCirc => Out(Circ(1 - time)),
            Ease.InOutCirc => time < 0.5f ? Circ(2 * time) / 2 : Out(Circ(2 - (2 * time)) / 2),
            Ease.InElastic => Elastic(time),
            Ease.OutElastic => Out(Elastic(1 - time)),
            Ease.InOutElastic => time < 0.5f ? Elastic(2 * time) / 2 : Out(Elastic(2 - (2 * time)) / 2),
            Ease.InBack => Back(time, overshoot),
            Ease.OutBack => Out(Back(1 - time, overshoot)),
            Ease.InOutBack => time < 0.5f ? Back(2 * time, overshoot * 1.525f) / 2 : Out(Back(2 - (2 * time), overshoot * 1.525f) / 2),
            Ease.InBounce => Bounce(time),
            Ease.OutBounce => Out(Bounce(1 - time)),
            Ease.InOutBounce => time < 0.5f ? Bounce(2 * time) / 2 : Out(Bounce(2 - (2 * time)) / 2),
        };
    }

    private static float Out(float mirrored) => 1 - mirrored;

    private static float Power(float time, int power)
    {
        // Starts with one factor, so the loop adds power - 1 more.
        var result = time;
        for (var i = 1; i < power; i++)
            result *= time;
        return result;
    }

    /// <summary>
    /// For power 2, time 0.25 gives 0.5 * 0.5 / 2 = 0.125, and time 0.75 gives the mirrored 1 -
    /// 0.125 = 0.875.
    /// </summary>
    private static float InOutPower(float time, int power) =>
        time < 0.5f ? Power(2 * time, power) / 2 : Out(Power(2 - (2 * time), power) / 2);

    private static float Sine(float time) => 1 - MathF.Cos(time * MathF.PI / 2);

    private static float Expo(float time) => time <= 0 ? 0 : MathF.Pow(2, 10 * (time - 1));

    private static float Circ(float time) => 1 - MathF.Sqrt(1 - (time * time));

    /// <summary>
    /// A sine wave whose swing doubles with each tenth of the time. The shift by a quarter period
    /// puts it on its peak at time 1, so the curve arrives at exactly the target.
    /// </summary>
    private static float Elastic(float time) =>
        time <= 0 ? 0 : -MathF.Pow(2, 10 * (time - 1)) * MathF.Sin((time - 1 - (ELASTIC_PERIOD / 4)) * 2 * MathF.PI / ELASTIC_PERIOD);

    /// <summary>
    /// Negative until time passes overshoot / (overshoot + 1), about 0.63 by default. InOutBack
    /// halves the curve, so it passes in 1.525 times the overshoot to keep the dip near a tenth.
    /// </summary>
    private static float Back(float time, float overshoot) => time * time * (((overshoot + 1) * time) - overshoot);

    private static float Bounce(float time)
    {
        var left = 1 - time;
        // Four arcs of a ball coming to rest, read backwards through left. 7.5625 is 2.75 squared,
        // so neighbouring arcs meet at height 1. Time 0.5 falls in the second arc: height
        // 0.765625, result 0.234375.
        var height = left switch
        {
            < 1 / 2.75f => 7.5625f * left * left,
            < 2 / 2.75f => (7.5625f * Power(left - (1.5f / 2.75f), 2)) + 0.75f,
            < 2.5f / 2.75f => (7.5625f * Power(left - (2.25f / 2.75f), 2)) + 0.9375f,
            _ => (7.5625f * Power(left - (2.625f / 2.75f), 2)) + 0.984375f,
        };
        return 1 - height;
    }
}
