using System.Numerics;
using static Amberlea.ContentBuild.Sounds.Units;

namespace Amberlea.ContentBuild.Sounds;

/// <summary>What the sounds of a category have to keep.</summary>
/// <param name="Shortest">Seconds, as <paramref name="Longest"/>.</param>
/// <param name="Begins">Seconds after which a one-shot is heard at the latest.</param>
/// <param name="Harsh">The most energy from 2.5 to 6 kHz, in decibels of the whole.</param>
/// <param name="Sharp">The same above 6 kHz.</param>
internal sealed record Limits(double Shortest, double Longest, double Begins, double Harsh, double Sharp)
{
    public static Limits Read(string[] words)
    {
        var lasts = Notation.Figures(words, "lasts", 0, 1000);
        return new(
            lasts[0],
            lasts[^1],
            Notation.Figure(words, "begins", 1000),
            Notation.Figure(words, "harsh", 0),
            Notation.Figure(words, "sharp", 0));
    }
}

/// <summary>Listens to a finished sound with figures, and says what is wrong with it.</summary>
internal static class Listener
{
    private const int WINDOW = 2048;
    private const int MOST_WINDOWS = 100;

    /// <summary>Loops up to this length are parts of the interface and follow no rule for theirs.</summary>
    private const double SHORT_LOOP_SECONDS = 10;

    public static IEnumerable<string> Faults(Mix mix, int frames, bool isLoop, double loudness, Category category)
    {
        var limits = category.Limits;
        var (left, right) = (mix.Left.AsMemory(0, frames), mix.Right.AsMemory(0, frames));
        var seconds = (double)frames / RATE;
        if (Math.Abs(mix.Measure() - loudness) > .5)
            yield return $"its loudness is {mix.Measure():F1}, not {loudness:F1}: too much of it is peaks";
        if ((!isLoop || seconds > SHORT_LOOP_SECONDS) && (seconds < limits.Shortest || seconds > limits.Longest))
            yield return $"it lasts {seconds:F2} s";
        if (isLoop && Seam(left.Span, right.Span) > 1.05)
            yield return "it clicks where it begins again";

        if (!isLoop)
        {
            var (begins, body) = Beginning(left.Span, right.Span);
            if (begins > limits.Begins)
                yield return $"it begins after {begins * 1000:F0} ms";
            if (body < 2)
                yield return "it is a click without a body";
        }

        var (harsh, sharp, phone) = Colours(left.Span, right.Span);
        if (harsh > limits.Harsh)
            yield return $"it is harsh: {harsh:F0} dB lie between 2.5 and 6 kHz";
        if (sharp > limits.Sharp)
            yield return $"it is sharp: {sharp:F0} dB lie above 6 kHz";
        if (phone < -9)
            yield return $"it hardly sounds on a telephone: {phone:F0} dB lie above 400 Hz";
    }

    /// <summary>The jump from the last sample to the first against the largest step around it.</summary>
    private static double Seam(ReadOnlySpan<float> left, ReadOnlySpan<float> right) => Math.Max(Seam(left), Seam(right));

    private static double Seam(ReadOnlySpan<float> side)
    {
        var around = 1e-6f;
        for (var i = 1; i < Math.Min(4000, side.Length); i++)
            around = Math.Max(around, Math.Max(Math.Abs(side[i] - side[i - 1]), Math.Abs(side[^i] - side[^(i + 1)])));
        return Math.Abs(side[0] - side[^1]) / around;
    }

    /// <summary>When it is first heard, and how much more there is behind its first ten milliseconds, in decibels.</summary>
    private static (double Seconds, double Body) Beginning(ReadOnlySpan<float> left, ReadOnlySpan<float> right)
    {
        var sizes = new float[left.Length];
        for (var i = 0; i < sizes.Length; i++)
            sizes[i] = Math.Max(Math.Abs(left[i]), Math.Abs(right[i]));
        var peak = sizes.Max();
        var first = Array.FindIndex(sizes, x => x > peak * .01);
        double start = 0, later = 0;
        for (var i = first; i < Math.Min(sizes.Length, first + (RATE * 3 / 10)); i++)
            if (i < first + (RATE / 100))
                start += sizes[i] * sizes[i];
            else
                later += sizes[i] * sizes[i];
        return ((double)first / RATE, 10 * Math.Log10((later / (start + 1e-12)) + 1e-6));
    }

    private static (double Harsh, double Sharp, double Phone) Colours(ReadOnlySpan<float> left, ReadOnlySpan<float> right)
    {
        double all = 1e-20, harsh = 0, sharp = 0, phone = 0;
        var window = new Complex[WINDOW];
        for (var at = -WINDOW / 2; at < left.Length; at += Math.Max(WINDOW / 2, left.Length / MOST_WINDOWS))
        {
            for (var i = 0; i < WINDOW; i++)
                window[i] = at + i >= 0 && at + i < left.Length
                    ? (left[at + i] + right[at + i]) * (.5 - (.5 * Math.Cos(2 * Math.PI * i / WINDOW)))
                    : 0;
            Transform(window);
            for (var i = 1; i < WINDOW / 2; i++)
            {
                var hertz = i * (double)RATE / WINDOW;
                var energy = (window[i].Real * window[i].Real) + (window[i].Imaginary * window[i].Imaginary);
                all += energy;
                phone += hertz > 400 ? energy : 0;
                harsh += hertz is > 2500 and < 6000 ? energy : 0;
                sharp += hertz >= 6000 ? energy : 0;
            }
        }

        return (Share(harsh), Share(sharp), Share(phone));

        double Share(double part) => 10 * Math.Log10((part / all) + 1e-12);
    }

    /// <summary>The fast Fourier transform, in place.</summary>
    private static void Transform(Complex[] values)
    {
        for (int i = 1, j = 0; i < values.Length; i++)
        {
            var bit = values.Length >> 1;
            for (; (j & bit) != 0; bit >>= 1)
                j ^= bit;
            j ^= bit;
            if (i < j)
                (values[i], values[j]) = (values[j], values[i]);
        }

        for (var half = 1; half < values.Length; half *= 2)
        {
            var turn = Complex.FromPolarCoordinates(1, -Math.PI / half);
            for (var i = 0; i < values.Length; i += half * 2)
            {
                var w = Complex.One;
                for (var k = i; k < i + half; k++, w *= turn)
                    (values[k], values[k + half]) = (values[k] + (values[k + half] * w), values[k] - (values[k + half] * w));
            }
        }
    }
}
