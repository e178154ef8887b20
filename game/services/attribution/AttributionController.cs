using Amberlea.Save;
using Quillon.Gatewise.Core;
using Quillon.Keystrand.Core.Events;

namespace Amberlea.Services;

/// <summary>Starts the attribution service for the player who has logged in, and tells it of her consent and of advert revenue.</summary>
public sealed class AttributionController(
    Lazy<LoginCore> loginCore,
    Lazy<MellixAccountProvider> accountProvider,
    EventBus eventBus,
    IRestartCancellationTokenProvider restart,
    Device device,
    IWaits waits) : IInitialisable
{
    private bool _isInitialised;

    public void Initialize()
    {
        loginCore.Value.OnRestarting += () => _isInitialised = false;
        loginCore.Value.OnStarted += Start;
        eventBus.AddListener(GlobalEventType.GDPRConsentGiven, () => OptInAsync().Forget());
    }

    /// <param name="revenue">In US dollars.</param>
    public void SendAdRevenueEvent(string adPlatform, double revenue)
    {
        if (revenue <= 0)
            return;

        device.Attribution.ReportRevenue(adPlatform, "USD", revenue);
        Log.Info(FormattableString.Invariant($"[AttributionController] Ad revenue from {adPlatform}: {revenue} USD"));
    }

    private void Start()
    {
        if (_isInitialised)
        {
            Log.Info("[AttributionController] Started already; skipping the start.");
            return;
        }

        device.Attribution.Start();
        device.Attribution.UserId = accountProvider.Value.GetLocalSaveAccountID() ?? "";

        // Not the identifier itself: a guest logs in with it, and the log goes into error reports.
        Log.Info("[AttributionController] The user identifier is set.");
        _isInitialised = true;
    }

    private async Task OptInAsync()
    {
        await waits.Until(() => _isInitialised, restart.CancellationToken);
        Log.Info("[AttributionController] The player has consented.");
        device.Attribution.IsSharingLimited = false;
        device.Attribution.IsTracking = true;
    }
}
