namespace Amberlea.ContentBuild.Sounds;

/// <summary>Loudness as ears weigh it: low notes count less, high ones a little more (the K curve of broadcasting).</summary>
internal static class Loudness
{
    /// <returns>LUFS: for a one-shot of its loudest 0.4 seconds, for everything else of all parts that are not silence.</returns>
    public static double Measure(float[] left, float[] right, bool isOneShot)
    {
        var hop = Units.RATE / 10;
        var parts = new double[(left.Length / hop) + 5];
        foreach (var side in new[] { left, right })
        {
            // The two stages of the K curve, fitted to 44.1 kHz.
            double a1 = 0, a2 = 0, b1 = 0, b2 = 0;
            for (var i = 0; i < side.Length; i++)
            {
                double x = side[i], y = (1.5308412 * x) + a1;
                (a1, a2) = ((-2.6509799 * x) + (1.6636551 * y) + a2, (1.1690790 * x) - (.7125954 * y));
                var z = y + b1;
                (b1, b2) = ((-2 * y) + (1.9891697 * z) + b2, y - (.9891990 * z));
                parts[(i / hop) + 3] += z * z;
            }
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
