namespace Amberlea.ContentBuild.Sounds;

/// <summary>From decibels and note numbers to what is computed with.</summary>
internal static class Units
{
    public const int RATE = Engine.Sound.RATE;

    public static double Gain(double decibels) => Math.Pow(10, decibels / 20);

    public static double Decibels(double gain) => 20 * Math.Log10(gain);

    public static double Hertz(double pitch) => 440 * Math.Pow(2, (pitch - 69) / 12);

    /// <summary>A number that stays the same for the same text, on every machine and in every run.</summary>
    public static int Seed(string text) => (int)(text.Aggregate(2166136261u, (hash, c) => (hash ^ c) * 16777619u) & 0x7fffffff);
}
