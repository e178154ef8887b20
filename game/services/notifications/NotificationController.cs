using Amberlea.Events;
using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Save;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Services;

/// <summary>
/// Schedules reminders whenever the game loses focus, and takes them back when it has it again. Nothing is delivered in the
/// player's quiet hours. A desktop doesn't allow notifications, so there it does nothing.
/// </summary>
public sealed class NotificationController(
    Device device,
    MellixUserData userData,
    ILocalisationProvider localisationProvider,
    Lazy<GardenGridEntityListController> garden,
    Lazy<ExpeditionManager> expeditionManager,
    Lazy<HiveManager> hiveManager,
    Lazy<EventNotificationHelper> eventNotificationHelper,
    IRestartCancellationTokenProvider restart,
    IClock clock,
    IWaits waits,
    IRandom random) : IInitialisable, IFocusListener, IDisposable
{
    private const string CHANNEL = "game_channel";

    private static readonly TimeSpan SHORTEST_EXPEDITION = TimeSpan.FromMinutes(20);
    private static readonly TimeSpan SHORTEST_PLANT_WAIT = TimeSpan.FromMinutes(30);

    private readonly NotificationPlatformAndroid _notificationPlatform = new(device.Notifications, CHANNEL);
    private bool _isInitialised;

    /// <summary>The hour at which the player's quiet time begins. Setting it doesn't write the settings file.</summary>
    public int DoNotDisturbStartHour
    {
        get => userData.DoNotDisturbStartHourNotifications;
        set => userData.DoNotDisturbStartHourNotifications = value;
    }

    /// <inheritdoc cref="DoNotDisturbStartHour"/>
    public int DoNotDisturbEndHour
    {
        get => userData.DoNotDisturbEndHourNotifications;
        set => userData.DoNotDisturbEndHourNotifications = value;
    }

    public bool CanSendNotifications => _isInitialised && device.Notifications.Permission == NotificationPermission.Allowed;

    public void Initialize()
    {
        device.Notifications.Register(new(CHANNEL, "Default Game Channel", "Generic Notifications"));
        _notificationPlatform.CancelAllNotifications();
        InitialiseAsync().Forget();
    }

    public void Dispose() => _notificationPlatform.CancelAllNotifications();

    public void SetDoNotDisturbStartHour(int hour, bool saveImmediately)
    {
        DoNotDisturbStartHour = hour;
        userData.SaveState(saveImmediately);
    }

    public void SetDoNotDisturbEndHour(int hour, bool saveImmediately)
    {
        DoNotDisturbEndHour = hour;
        userData.SaveState(saveImmediately);
    }

    public void OnFocusChanged(bool hasFocus)
    {
        if (!CanSendNotifications)
            return;

        _notificationPlatform.CancelAllNotifications();
        if (hasFocus)
            _notificationPlatform.OnForeground();
        else
            SendNotifications();
    }

    /// <param name="deliveryTime">By the device's own clock.</param>
    public void SendNotification(string title, string body, DateTime deliveryTime)
    {
        if (!CanSendNotifications)
            return;

        var notification = _notificationPlatform.CreateNotification(title, body);
        notification.DeliveryTime = AfterQuietHours(deliveryTime);
        _notificationPlatform.ScheduleNotification(notification);
    }

    private async Task InitialiseAsync()
    {
        // Not while the container is still making its services.
        await waits.NextFrame(restart.CancellationToken);
        device.Notifications.RequestPermission();
        await waits.All(
            garden.Value.InitialiseAsync(),
            expeditionManager.Value.InitialiseAsync(),
            hiveManager.Value.InitialiseAsync(),
            eventNotificationHelper.Value.InitialiseAsync());
        _isInitialised = true;
    }

    private void SendNotifications()
    {
        Send("24HOUR", variants: 3, TimeSpan.FromDays(1));
        Send("7DAY", variants: 2, TimeSpan.FromDays(7));
        Send("28WEEK", variants: 1, TimeSpan.FromDays(28));

        var trips = TimeSpan.FromSeconds(expeditionManager.Value.AllExpeditions.Values.Max(trip => trip.Timer?.SecondsRemaining) ?? 0);
        if (IsOn(NotificationType.IslandNotification) && trips > SHORTEST_EXPEDITION)
            Send("EXPEDITIONS_COMPLETE", variants: 3, trips);

        var bundles = Math.Max(hiveManager.Value.TimeLeftUntilHoneyBundleReady(), hiveManager.Value.TimeLeftUntilSeedsBundleReady());
        if (IsOn(NotificationType.HiveNotification) && bundles > 0)
            Send("SEEDANDHONEY_READY", variants: 3, TimeSpan.FromSeconds(bundles));

        var plants = TimeSpan.FromSeconds(garden.Value.GetLongestPlantTimer());
        if (IsOn(NotificationType.GardenNotification) && plants > TimeSpan.Zero)
            Send("ALL_PLANTS_READY", variants: 3, plants > SHORTEST_PLANT_WAIT ? plants : SHORTEST_PLANT_WAIT);

        if (!IsOn(NotificationType.EventNotification))
            return;

        foreach (var notification in eventNotificationHelper.Value.GetEventNotificationData())
            SendNotification(notification.Title, notification.Body, notification.DeliveryTime);
    }

    private bool IsOn(NotificationType type) => userData.EnabledNotificationTypes.HasFlag(type);

    private void Send(string subject, int variants, TimeSpan after)
    {
        var key = FormattableString.Invariant($"NOTIFICATION_{subject}_0{random.Range(1, variants + 1)}");
        var time = clock.ToLocal(clock.DeviceTime.UtcDateTime + after);
        SendNotification(localisationProvider.GetString($"{key}_TITLE"), localisationProvider.GetString($"{key}_BODY"), time);
    }

    private DateTime AfterQuietHours(DateTime time)
    {
        var (start, end) = (time.Date.AddHours(DoNotDisturbStartHour), time.Date.AddHours(DoNotDisturbEndHour));
        if (start <= end)
            return time >= start && time < end ? end : time;

        return time >= start ? end.AddDays(1) : time < end ? end : time;
    }
}
