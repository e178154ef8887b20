namespace Engine;

/// <summary>How long a tween takes: a time, or a speed that makes the time depend on the way.</summary>
public readonly record struct Pace
{
    private readonly double _seconds;
    private readonly double _speed;

    private Pace(double seconds, double speed) => (_seconds, _speed) = (seconds, speed);

    public static implicit operator Pace(double seconds) => new(Math.Max(0, seconds), 0);

    public static implicit operator Pace(TimeSpan time) => time.TotalSeconds;

    /// <summary>Units of the tweened value a second.</summary>
    public static Pace PerSecond(double units) =>
        units > 0 ? new(0, units) : throw new ArgumentOutOfRangeException(nameof(units), units, "A speed must be above 0.");

    internal double SecondsFor(double way) => _speed > 0 ? way / _speed : _seconds;
}
