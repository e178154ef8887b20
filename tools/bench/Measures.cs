using System.Diagnostics;

namespace Amberlea.Bench;

internal static class Measures
{
    /// <summary>The middle of many runs, so that what else the machine does hardly counts.</summary>
    public static double Median(IEnumerable<double> values)
    {
        var sorted = values.Order().ToArray();
        return sorted[sorted.Length / 2];
    }

    public static double Milliseconds(Action work)
    {
        var start = Stopwatch.GetTimestamp();
        work();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds;
    }
}
