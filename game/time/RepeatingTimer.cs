namespace Amberlea.Time;

/// <summary>Tells at the end of every period. Periods that passed while nobody waited are counted and told together.</summary>
public sealed class RepeatingTimer : TimerBase
{
    private const double EARLIEST_END = 0.95;
    private const double TOLERANCE_SECONDS = 0.001;

    private bool _isTelling;
    private bool _isStopped;

    private RepeatingTimer(TimerBaseModel model, TimerServices services, TimeElapsedAccumulatedHandler? onTimeElapsedListener)
        : base(Checked(model), services)
    {
        OnTimeElapsedAccumulated += onTimeElapsedListener;
        Start();
    }

    public delegate void TimeElapsedAccumulatedHandler(int numTimesCompleted);

    public event TimeElapsedAccumulatedHandler? OnTimeElapsedAccumulated;

    public ListenOnlyRepeatingTimer AsListenOnly() => new(this);

    public override void Stop()
    {
        _isStopped = true;
        OnTimeElapsedAccumulated = null;
        base.Stop();
    }

    protected override void ResetTimer()
    {
        // What a listener changes counts from the next period, which begins when all have been told.
        if (!_isTelling)
            base.ResetTimer();
    }

    protected override void OnTimerFinished()
    {
        var (elapsed, period) = (SecondsElapsed, Model.Duration);
        if (elapsed < period * EARLIEST_END)
        {
            // The clock's steps are whole seconds, so it may show less of a broken period than has passed.
            if (double.IsInteger(period))
                throw new InvalidOperationException(
                    $"RepeatingTimer finished way too early. Was supposed to take {period}, but only took {elapsed}!");

            Start();
            return;
        }

        if (elapsed < period)
        {
            Model.StartTime -= TimeSpan.FromSeconds(period - elapsed);
            elapsed = period;
        }

        var count = (int)((elapsed + TOLERANCE_SECONDS) / period);
        Tell(count);
        Model.StartTime += count * TimeSpan.FromSeconds(Model.Duration);
        if (!_isStopped)
            Start();
    }

    private static TimerBaseModel Checked(TimerBaseModel model) =>
        model.Duration > 0 ? model : throw new ArgumentException($"A timer can't repeat every {model.Duration} seconds.", nameof(model));

    private void Tell(int count)
    {
        _isTelling = true;
        try
        {
            OnTimeElapsedAccumulated?.Invoke(count);
        }
        finally
        {
            _isTelling = false;
        }
    }

    /// <summary>Starts new timers.</summary>
    public sealed class Factory(TimerServices services)
    {
        /// <param name="duration">The period in seconds, above zero.</param>
        public RepeatingTimer Create(double duration, TimeElapsedAccumulatedHandler? onTimeElapsedListener) =>
            new(new(duration, services.Time.Now), services, onTimeElapsedListener);
    }

    /// <summary>Goes on with timers that a save has kept.</summary>
    public sealed class ExistingFactory(TimerServices services)
    {
        public RepeatingTimer Create(TimerBaseModel model, TimeElapsedAccumulatedHandler? onTimeElapsedListener) =>
            new(model, services, onTimeElapsedListener);
    }
}
