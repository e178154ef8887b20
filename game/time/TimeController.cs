using Quillon.Keystrand.Managers;

namespace Amberlea.Time;

/// <summary>The game's clock: the server's time in whole seconds. Nothing that the player sets on the device moves it.</summary>
public sealed class TimeController : ICoreInitialiseAsync
{
    private readonly TimeManager _timeManager;
    private readonly IRestartCancellationTokenProvider _restart;
    private readonly IWaits _waits;
    private Initialisation _initialisation;

    public TimeController(TimeManager timeManager, IRestartCancellationTokenProvider restartCancellationTokenProvider, IWaits waits)
    {
        (_timeManager, _restart, _waits) = (timeManager, restartCancellationTokenProvider, waits);
        _initialisation = new(WaitForServerTimeAsync);
    }

    /// <summary>The server has told its time.</summary>
    public bool IsInitialised => _timeManager.EpochSet;

    /// <exception cref="ServerTimeNotYetValidException">The server hasn't told its time yet.</exception>
    public DateTime Now => Known.GetCurrentTime();

    /// <inheritdoc cref="Now"/>
    public long NowUnixTimestamp => Known.GetCurrentTimestamp();

    public Task InitialisationAwaiter => _initialisation.Awaiter;

    private TimeManager Known => IsInitialised ? _timeManager : throw new ServerTimeNotYetValidException();

    public Task InitialiseAsync() => _initialisation.RunAsync();

    /// <summary>What has happened can't lie ahead, unless the clock was ahead then: it counts as having happened now.</summary>
    public DateTime NotAhead(DateTime past) => past > Now ? Now : past;

    /// <summary>Forgets the time until the server tells it again.</summary>
    public void Restart()
    {
        _timeManager.Invalidate();
        _initialisation.Cancel();
        _initialisation = new(WaitForServerTimeAsync);
    }

    private Task WaitForServerTimeAsync() => _waits.Until(() => _timeManager.EpochSet, _restart.CancellationToken);
}
