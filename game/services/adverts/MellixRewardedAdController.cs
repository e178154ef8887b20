namespace Amberlea.Services;

/// <summary>Adverts that the player watches for a reward. Ask <see cref="RewardVideoABTestController.CanShowAds"/> first.</summary>
public interface IRewardedAdController
{
    /// <summary>Ends when adverts can be loaded; on a device without adverts never.</summary>
    Task InitialisationAwaiter { get; }

    bool IsInitialised { get; }

    bool IsAdReady { get; }

    /// <returns>Whether an advert is ready.</returns>
    Task<bool> LoadAdAsync();

    /// <returns>Whether the reward was earned.</returns>
    Task<bool> ShowAdAsync(string placement);
}

/// <inheritdoc cref="IRewardedAdController"/>
public sealed class MellixRewardedAdController(
    MellixRewardedAdController.Settings settings,
    IAdMediationController adMediationController,
    Device device,
    IClock clock,
    IWaits waits) : IRewardedAdController, IGameInitialisationCompleteListener, IDisposable
{
    private readonly TaskCompletionSource _initCompletionSource = new();
    private TaskCompletionSource<bool>? _load;
    private TaskCompletionSource<bool>? _show;
    private RewardedAdvert? _rewardedAd;
    private bool _wasRewarded;

    public Task InitialisationAwaiter => _initCompletionSource.Task;

    public bool IsInitialised => InitialisationAwaiter.IsCompletedSuccessfully;

    public bool IsAdReady => RewardedAd.IsReady;

    private RewardedAdvert RewardedAd => _rewardedAd ?? throw new InvalidOperationException("Ad controller is not initialised yet!");

    public void OnGameInitialisationCompleted()
    {
        if (_rewardedAd is not null)
            throw new InvalidOperationException("MellixRewardedAdController has already been initialised!");

        InitialiseAsync().Forget();
    }

    public async Task<bool> LoadAdAsync()
    {
        if (IsAdReady)
            return true;

        // Whoever is waiting already hears of this load too.
        if (_load is not { Task.IsCompleted: false })
            _load = new();
        var load = _load.Task;
        RewardedAd.Load();
        return await load;
    }

    public async Task<bool> ShowAdAsync(string placement)
    {
        if (!IsAdReady)
            throw new InvalidOperationException("No ad has been loaded!");

        var (earlier, show) = (_show, new TaskCompletionSource<bool>());
        (_show, _wasRewarded) = (show, false);
        earlier?.TrySetResult(false);
        RewardedAd.Show(placement);
        return await show.Task;
    }

    public void Dispose()
    {
        _initCompletionSource.TrySetCanceled();
        _load?.TrySetCanceled();
        _show?.TrySetCanceled();
        _rewardedAd?.OnStep -= HandleStep;
    }

    private async Task InitialiseAsync()
    {
        await adMediationController.InitialisationAwaiter;
        _rewardedAd = device.Adverts.NewRewarded(settings.AdUnitID);
        _rewardedAd.OnStep += HandleStep;
        _initCompletionSource.TrySetResult();
    }

    private void HandleStep(AdvertStep step, string reason)
    {
        var hasFailed = step is AdvertStep.LoadFailed or AdvertStep.DisplayFailed;
        Log.Info($"AD TESTING: {(hasFailed ? reason : $"Ad {step.ToString().ToLowerInvariant()}")}");
        if (step is AdvertStep.Loaded or AdvertStep.LoadFailed)
            _load?.TrySetResult(!hasFailed);
        if (_show is not { Task.IsCompleted: false } show)
            return;

        if (step == AdvertStep.DisplayFailed)
            show.SetResult(false);
        else if (step == AdvertStep.Rewarded)
            _wasRewarded = true;
        else if (step == AdvertStep.Closed)
            EndShowAsync(show).Forget();
    }

    /// <summary>The reward may be reported a little after the advert has closed.</summary>
    private async Task EndShowAsync(TaskCompletionSource<bool> show)
    {
        var timeout = clock.SecondsSinceStart + (settings.RewardedTimeoutDuration / 1000.0);
        if (!_wasRewarded)
            await waits.Until(() => _wasRewarded || show.Task.IsCompleted || clock.SecondsSinceStart >= timeout);
        if (show.Task.IsCompleted)
            return;

        if (!_wasRewarded)
            Log.Info("AD TESTING: Ad timed out—not rewarded");
        show.SetResult(_wasRewarded);
    }

    /// <param name="RewardedTimeoutDuration">In milliseconds of real time.</param>
    public sealed record Settings(string AdUnitID = "", int RewardedTimeoutDuration = 1000);
}
