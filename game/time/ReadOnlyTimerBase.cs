namespace Amberlea.Time;

/// <summary>Somebody else's timer, to look at.</summary>
public abstract class ReadOnlyTimerBase(TimerBase timer) : ITimer
{
    public bool IsValid => timer.IsValid;

    public double Duration => timer.Duration;

    public DateTime StartTime => timer.StartTime;

    public DateTime EndTime => timer.EndTime;

    public bool IsComplete => timer.IsComplete;

    public double SecondsElapsed => timer.SecondsElapsed;

    public double SecondsRemaining => timer.SecondsRemaining;

    public void Stop() => throw ReadOnly();

    public void HurryTimeByAmount(TimeSpan timeHurried) => throw ReadOnly();

    public void HurryTimerFully() => throw ReadOnly();

    private static NotSupportedException ReadOnly() => new("The timer is read only.");
}

public sealed class ListenOnlyTimer(Timer timer) : ReadOnlyTimerBase(timer)
{
    public event Action? OnTimeElapsed
    {
        add => timer.OnTimeElapsed += value;
        remove => timer.OnTimeElapsed -= value;
    }
}

public sealed class ListenOnlyRepeatingTimer(RepeatingTimer timer) : ReadOnlyTimerBase(timer)
{
    public event RepeatingTimer.TimeElapsedAccumulatedHandler? OnTimeElapsedAccumulated
    {
        add => timer.OnTimeElapsedAccumulated += value;
        remove => timer.OnTimeElapsedAccumulated -= value;
    }
}
