using Hubline;
using Quillon.Keystrand.Managers.Analytics;
using Quillon.Kilnwork;

namespace Amberlea.Services;

public interface IAdMediationController
{
    /// <summary>The service that finds adverts has started. On a desktop it never does.</summary>
    bool IsInitialised { get; }

    Task InitialisationAwaiter { get; }
}

/// <summary>Starts the service that finds adverts, again whenever the game goes online, and reports each impression.</summary>
public sealed class MellixAdMediationController(
    MellixAdMediationController.Settings settings,
    BuildConfiguration buildConfiguration,
    IPlatformServer platformServer,
    AttributionController attributionController,
    IAnalyticsService analyticsService,
    Device device) : IAdMediationController, IGameInitialisationCompleteListener, IOfflineSubscribable, IDisposable
{
    private readonly TaskCompletionSource _initCompletionSource = new();

    public bool IsInitialised => InitialisationAwaiter.IsCompletedSuccessfully;

    public Task InitialisationAwaiter => _initCompletionSource.Task;

    public void OnGameInitialisationCompleted()
    {
        device.Adverts.OnStarted += HandleStarted;
        device.Adverts.OnImpression += OnImpressionDataReady;
        if (buildConfiguration.EnableDeveloperFeatures)
            device.Adverts.Metadata["is_test_suite"] = "enable";
        platformServer.Subscribe(this);
        TryInitialise();
    }

    public void GoOnline() => TryInitialise();

    public void GoOffline()
    {
    }

    public void Dispose()
    {
        platformServer.Unsubscribe(this);
        device.Adverts.OnStarted -= HandleStarted;
        device.Adverts.OnImpression -= OnImpressionDataReady;
        _initCompletionSource.TrySetCanceled();
    }

    private void TryInitialise()
    {
        if (!IsInitialised)
            device.Adverts.Start(settings.AppKey);
    }

    private void HandleStarted(string? failure)
    {
        if (failure is not null)
        {
            Log.Info($"AD TESTING: {failure}");
            return;
        }

        if (buildConfiguration.EnableDeveloperFeatures)
            device.Adverts.ValidateIntegration();
        _initCompletionSource.TrySetResult();
    }

    private void OnImpressionDataReady(AdvertImpression impression)
    {
        var revenue = impression.Revenue ?? 0;
        analyticsService.LogEvent("ad_impression",
        [
            new("ad_platform", settings.Platform),
            new("ad_source", impression.Network),
            new("ad_unit_name", impression.Name),
            new("ad_format", impression.Format),
            new("currency", "USD"),
            new("value", revenue),
        ]);
        attributionController.SendAdRevenueEvent(impression.Network, revenue);
    }

    /// <param name="Platform">The service's name in analytics.</param>
    public sealed record Settings(string AppKey = "", string Platform = "");
}

/// <summary>Pauses adverts while the game has no focus.</summary>
public sealed class MellixAdMediationFocusListener(Device device) : IFocusListener
{
    public void OnFocusChanged(bool hasFocus) => device.Adverts.IsPaused = !hasFocus;
}
