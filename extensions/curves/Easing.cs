/*
 * Maps a progress value k to an eased one through static functions that keep no state. The nested
 * classes pass k straight to the engine's matching ease, except Elastic, which computes its own
 * curve from a decaying power of two and a sine. None of the functions clamps k itself.
 */
using Engine;

namespace Quillon.Extensions;

/// <summary>The engine's eases as functions, for values that no tween moves.</summary>
public static class Easing
{
    public static float Linear(float k) => k;

    public static class Quadratic
    {
        public static float In(float k) => Ease.InQuad.At(k);
        public static float Out(float k) => Ease.OutQuad.At(k);
        public static float InOut(float k) => Ease.InOutQuad.At(k);
    }

    public static class Cubic
    {
        public static float In(float k) => Ease.InCubic.At(k);
        public static float Out(float k) => Ease.OutCubic.At(k);
        public static float InOut(float k) => Ease.InOutCubic.At(k);
    }

    public static class Quartic
    {
        public static float In(float k) => Ease.InQuart.At(k);
        public static float Out(float k) => Ease.OutQuart.At(k);
        public static float InOut(float k) => Ease.InOutQuart.At(k);
    }

    public static class Quintic
    {
        public static float In(float k) => Ease.InQuint.At(k);
        public static float Out(float k) => Ease.OutQuint.At(k);
        public static float InOut(float k) => Ease.InOutQuint.At(k);
    }

    public static class Sinusoidal
    {
        public static float In(float k) => Ease.InSine.At(k);
        public static float Out(float k) => Ease.OutSine.At(k);
        public static float InOut(float k) => Ease.InOutSine.At(k);
    }

    public static class Exponential
    {
        public static float In(float k) => Ease.InExpo.At(k);
        public static float Out(float k) => Ease.OutExpo.At(k);
        public static float InOut(float k) => Ease.InOutExpo.At(k);
    }

    public static class Circular
    {
        public static float In(float k) => Ease.InCirc.At(k);
        public static float Out(float k) => Ease.OutCirc.At(k);
        public static float InOut(float k) => Ease.InOutCirc.At(k);
    }

    /// <summary>Swings more slowly than the engine's.</summary>
    public static class Elastic
    {
        /// <summary>
        /// Length of one swing in units of k, so two and a half swings fit between 0 and 1.
        /// </summary>
        private const float PERIOD = 0.4f;

        /// <summary>
        /// The ends are pinned because the formula misses 0 by about 0.001 at k = 0. In between it
        /// swings below 0 and back: k = 0.8 gives -0.25 * 1 = -0.25.
        /// </summary>
        public static float In(float k) => k is 0 or 1 ? k : -MathF.Pow(2, 10 * (k - 1)) * Swing(k - 1);

        /// <summary>
        /// Mirrors In, as Out(k) = 1 - In(1 - k): k = 0.2 gives 0.25 * 1 + 1 = 1.25.
        /// </summary>
        public static float Out(float k) => k is 0 or 1 ? k : (MathF.Pow(2, -10 * k) * Swing(k)) + 1;

        public static float InOut(float k)
        {
            // Stretches k to -1 to 1, so the sign tells the halves apart. They meet at 0.5: k =
            // 0.4 gives -0.125 and k = 0.6 gives 1.125.
            var e = (2 * k) - 1;
            return e < 0 ? -0.5f * MathF.Pow(2, 10 * e) * Swing(e) : (0.5f * MathF.Pow(2, -10 * e) * Swing(e)) + 1;
        }

        /// <summary>
        /// The shift of 0.1 is a quarter of PERIOD, which puts a trough of -1 at k = 0. That makes
        /// both halves of InOut meet; changing PERIOD means changing the shift too.
        /// </summary>
        private static float Swing(float k) => MathF.Sin((k - 0.1f) * 2 * MathF.PI / PERIOD);
    }

    public static class Back
    {
        public static float In(float k) => Ease.InBack.At(k);
        public static float Out(float k) => Ease.OutBack.At(k);
        public static float InOut(float k) => Ease.InOutBack.At(k);
    }

    public static class Bounce
    {
        public static float In(float k) => Ease.InBounce.At(k);
        public static float Out(float k) => Ease.OutBounce.At(k);
        public static float InOut(float k) => Ease.InOutBounce.At(k);
    }
}
