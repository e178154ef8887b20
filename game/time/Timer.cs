namespace Amberlea.Time;

/// <summary>Tells once that its time is over. If that was so before it was made, it tells while it's being made.</summary>
public sealed class Timer : TimerBase
{
    private static readonly double LONGEST_DURATION = TimeSpan.FromDays(366).TotalSeconds;

    private Timer(TimerBaseModel model, TimerServices services, Action? onTimeElapsedListener)
        : base(model, services)
    {
        // Nothing in the game takes so long, so the save is damaged. Whoever waits for this timer mustn't wait for ever.
        if (!(Math.Abs(model.Duration) <= LONGEST_DURATION))
            model.Duration = 0;

        OnTimeElapsed += onTimeElapsedListener;
        Start();
    }

    public event Action? OnTimeElapsed;

    public ListenOnlyTimer AsListenOnly() => new(this);

    public override void Stop()
    {
        OnTimeElapsed = null;
        base.Stop();
    }

    protected override void OnTimerFinished()
    {
        // Forgotten first: a listener that hurries the timer doesn't hear of it again.
        var listeners = OnTimeElapsed;
        OnTimeElapsed = null;
        listeners?.Invoke();
        OnTimeElapsed = null;
        Cleanup();
    }

    /// <summary>Starts new timers.</summary>
    public sealed class Factory(TimerServices services)
    {
        /// <param name="duration">In seconds.</param>
        public Timer Create(double duration, Action? onTimeElapsedListener) =>
            new(new(duration, services.Time.Now), services, onTimeElapsedListener);
    }

    /// <summary>Goes on with timers that a save has kept.</summary>
    public sealed class ExistingFactory(TimerServices services)
    {
        public Timer Create(TimerBaseModel model, Action? onTimeElapsedListener) => new(model, services, onTimeElapsedListener);

        /// <returns>The timer, if one was saved and still runs. One that has run out tells its listener at once.</returns>
        public Timer? Resume(TimerBaseModel? model, Action onTimeElapsedListener) =>
            model is not null && Create(model, onTimeElapsedListener) is { IsComplete: false } timer ? timer : null;
    }
}
