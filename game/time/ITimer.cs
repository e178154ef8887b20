namespace Amberlea.Time;

/// <summary>A countdown by the server's clock.</summary>
public interface ITimer
{
    /// <summary>The clock is known, so the times can be read.</summary>
    bool IsValid { get; }

    /// <summary>In seconds.</summary>
    double Duration { get; }

    DateTime StartTime { get; }

    DateTime EndTime { get; }

    /// <summary>By the clock, whose steps are whole seconds: a listener may hear of the end a moment earlier.</summary>
    bool IsComplete { get; }

    double SecondsElapsed { get; }

    /// <summary>Falls below zero once the end has passed.</summary>
    double SecondsRemaining { get; }

    void Stop();

    void HurryTimeByAmount(TimeSpan timeHurried);

    void HurryTimerFully();
}

/// <summary>What a save keeps of a timer.</summary>
/// <param name="duration">In seconds.</param>
[SavedObject]
public sealed class TimerBaseModel(double duration, DateTime startTime)
{
    [Saved] public double Duration { get; set; } = duration;

    [Saved] public DateTime StartTime { get; set; } = startTime;
}
