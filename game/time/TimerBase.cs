namespace Amberlea.Time;

/// <summary>What every timer follows.</summary>
public sealed record TimerServices(
    TimeController Time, CheatTimeController TimeTravel, IRestartCancellationTokenProvider Restart, IWaits Waits);

/// <summary>
/// Waits for the end of a saved countdown and keeps its model true: hurrying moves the start back, extending adds to the duration.
/// A restart of the game ends the wait; whoever owns the model resumes it.
/// </summary>
public abstract class TimerBase : ITimer, IDisposable
{
    private readonly TimerServices _services;
    private CancellationTokenSource? _wait;
    private bool _followsTimeCheats = true;

    protected TimerBase(TimerBaseModel model, TimerServices services)
    {
        (Model, _services) = (model, services);
        services.TimeTravel.OnTimeCheated += HandleTimeCheat;
    }

    public TimerBaseModel Model { get; }

    public bool IsValid => _services.Time.IsInitialised;

    public double Duration => Model.Duration;

    public DateTime StartTime => Model.StartTime;

    public DateTime EndTime => Model.StartTime.AddSeconds(Model.Duration);

    public bool IsComplete => SecondsRemaining <= 0;

    public TimeSpan TimeElapsed => _services.Time.Now - Model.StartTime;

    public double SecondsElapsed => TimeElapsed.TotalSeconds;

    public TimeSpan TimeRemaining => EndTime - _services.Time.Now;

    public double SecondsRemaining => TimeRemaining.TotalSeconds;

    public void HurryTimeByAmount(TimeSpan timeHurried)
    {
        Model.StartTime -= timeHurried;
        ResetTimer();
    }

    public void HurryTimerFully() => HurryTimeByAmount(TimeRemaining);

    public void ExtendTimeByAmount(double secondsExtended)
    {
        Model.Duration += secondsExtended;
        ResetTimer();
    }

    public void ExtendTimeByAmount(TimeSpan timeExtended) => ExtendTimeByAmount(timeExtended.TotalSeconds);

    public virtual void Stop()
    {
        EndWait();
        Cleanup();
    }

    public void Dispose() => Stop();

    /// <summary>
    /// Waits for the end, or finishes at once if it has passed. A timer that began by a clock which was ahead begins now.
    /// </summary>
    protected void Start()
    {
        if (!IsValid)
            throw new ServerTimeNotYetValidException();

        var start = _services.Time.NotAhead(Model.StartTime);
        Model.StartTime = start < DateTime.UnixEpoch ? DateTime.UnixEpoch : start;
        ResetTimer();
    }

    protected abstract void OnTimerFinished();

    /// <summary>Time travel no longer concerns this timer.</summary>
    protected void Cleanup()
    {
        _followsTimeCheats = false;
        _services.TimeTravel.OnTimeCheated -= HandleTimeCheat;
    }

    /// <summary>Measures anew what is left, after the model or the clock has changed.</summary>
    protected virtual void ResetTimer()
    {
        EndWait();
        if (IsComplete)
        {
            OnTimerFinished();
            return;
        }

        _wait = CancellationTokenSource.CreateLinkedTokenSource(_services.Restart.CancellationToken);
        WaitAsync(SecondsRemaining, _wait.Token).Forget();
    }

    private async Task WaitAsync(double seconds, CancellationToken token)
    {
        await _services.Waits.UnscaledSeconds(seconds, token);

        // Another timer that ended in this frame may have stopped or moved this one.
        token.ThrowIfCancellationRequested();
        EndWait();
        OnTimerFinished();
    }

    private void EndWait()
    {
        _wait?.Cancel();
        _wait?.Dispose();
        _wait = null;
    }

    private void HandleTimeCheat(TimeSpan timeCheated)
    {
        // It may have ended while others were told of the same jump.
        if (_followsTimeCheats)
            ResetTimer();
    }
}
