using System.Runtime.Intrinsics;

namespace Amberlea.ContentBuild.Sounds;

/// <summary>Loudness as ears weigh it: low notes count less, high ones a little more (the K curve of broadcasting).</summary>
internal static class Loudness
{
    /// <returns>LUFS: for a one-shot of its loudest 0.4 seconds, for everything else of all parts that are not silence.</returns>
    public static double Measure(float[] left, float[] right, bool isOneShot)
    {
        var hop = Units.RATE / 10;
        var parts = new double[(left.Length / hop) + 5];

        // The two stages of the K curve, fitted to 44.1 kHz, for both sides at once.
        Vector128<double> a1 = default, a2 = default, b1 = default, b2 = default;
        for (var i = 0; i < left.Length; i++)
        {
            var x = Vector128.Create(left[i], (double)right[i]);
            var y = (x * 1.5308412) + a1;
            (a1, a2) = ((x * -2.6509799) + (y * 1.6636551) + a2, (x * 1.1690790) - (y * .7125954));
            var z = y + b1;
            (b1, b2) = ((y * -2) + (z * 1.9891697) + b2, y - (z * .9891990));
            parts[(i / hop) + 3] += Vector128.Dot(z, z);
        }

        var powers = new List<double>();
        for (var i = 3; i < parts.Length; i++)
            powers.Add((parts[i] + parts[i - 1] + parts[i - 2] + parts[i - 3]) / (4 * hop));
        if (isOneShot)
            return Level(powers.Max());

        var heard = powers.Where(p => Level(p) > -70).DefaultIfEmpty(0).ToList();
        var gate = Level(heard.Average()) - 10;
        return Level(heard.Where(p => Level(p) > gate).DefaultIfEmpty(0).Average());
    }

    private static double Level(double power) => -.691 + (10 * Math.Log10(power + 1e-20));
}
