namespace Amberlea.Simulation;

/// <summary>When and how long somebody plays, and between which days that should bring her to the last level.</summary>
/// <param name="Days">After so many she gives up.</param>
internal sealed record Rhythm(string Name, int Days, IReadOnlyList<Visit> Visits, double EarliestEnd, double LatestEnd)
{
    public static readonly IReadOnlyList<Visit> FIRST_DAY = [new(18, 35), new(21.5, 10)];

    public static readonly Rhythm CALM = new("four short visits a day", 30, [new(8, 8), new(12.5, 8), new(18, 10), new(21.5, 10)], 14, 21);
    public static readonly Rhythm EVENING = new("two visits a day", 60, [new(7.5, 6), new(20, 28)], 21, 45);

    /// <summary>By this time of day everybody has closed the game.</summary>
    public static readonly TimeSpan BEDTIME = TimeSpan.FromHours(22);
}

internal readonly record struct Visit(double Hour, int Minutes);
