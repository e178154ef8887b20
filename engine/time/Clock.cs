namespace Engine;

/// <summary>The times of one running game. They move only from frame to frame.</summary>
public interface IClock
{
    /// <summary>Scaled game time since the start. It gains at most <see cref="Clock.MAX_STEP"/> a frame.</summary>
    double GameSeconds { get; }

    /// <summary>Real seconds since the start, time spent suspended included.</summary>
    double SecondsSinceStart { get; }

    /// <summary>Game seconds since the last frame.</summary>
    float Delta { get; }

    /// <summary>Real seconds since the last frame.</summary>
    float UnscaledDelta { get; }

    float TimeScale { get; set; }

    long Frame { get; }

    /// <summary>What the device's own calendar says; the player can set it as she likes.</summary>
    DateTimeOffset DeviceTime { get; }

    /// <summary>What the device's clock shows at a moment of universal time, such as the server's.</summary>
    DateTime ToLocal(DateTime universal);
}

/// <inheritdoc/>
public sealed class Clock(TimeProvider calendar) : IClock
{
    public const double MAX_STEP = 0.1;

    public double GameSeconds { get; private set; }

    public double SecondsSinceStart { get; private set; }

    public float Delta { get; private set; }

    public float UnscaledDelta { get; private set; }

    public float TimeScale { get; set; } = 1;

    public long Frame { get; private set; }

    public DateTimeOffset DeviceTime => calendar.GetLocalNow();

    public DateTime ToLocal(DateTime universal) =>
        TimeZoneInfo.ConvertTimeFromUtc(DateTime.SpecifyKind(universal, DateTimeKind.Utc), calendar.LocalTimeZone);

    internal void Advance(double seconds)
    {
        var step = Math.Min(seconds, MAX_STEP) * TimeScale;
        Frame++;
        Delta = (float)step;
        UnscaledDelta = (float)seconds;
        GameSeconds += step;
        SecondsSinceStart += seconds;
    }
}
