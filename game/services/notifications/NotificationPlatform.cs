namespace Amberlea.Services;

/// <summary>A reminder that a platform can schedule.</summary>
public interface INotification
{
    /// <summary>None until it is scheduled. One that has an ID replaces another of the same.</summary>
    int? ID { get; set; }

    string Title { get; set; }

    string Body { get; set; }

    /// <summary>None where the platform has no place for it.</summary>
    string? Subtitle { get; set; }

    /// <summary>Is handed to the game that the notification opens.</summary>
    string Data { get; set; }

    string Group { get; set; }

    int? BadgeNumber { get; set; }

    /// <summary>By the device's own clock.</summary>
    DateTime DeliveryTime { get; set; }

    bool IsScheduled { get; set; }
}

/// <summary>What the game needs of a platform's notifications.</summary>
public interface INotificationPlatform
{
    INotification CreateNotification(string title, string body);

    void ScheduleNotification(INotification notification);

    void CancelAllNotifications();

    void OnForeground();
}

/// <inheritdoc/>
/// <typeparam name="TNotification">The platform's own kind of notification, the only one that it schedules.</typeparam>
public interface INotificationPlatform<TNotification> : INotificationPlatform
    where TNotification : INotification
{
    new TNotification CreateNotification(string title, string body);

    void ScheduleNotification(TNotification notification);
}

/// <summary>A notification whose group is its channel.</summary>
public sealed class NotificationAndroid : INotification
{
    public int? ID { get; set; }

    public string Title { get; set; } = "";

    public string Body { get; set; } = "";

    public string? Subtitle
    {
        get => null;
        set { }
    }

    public string Data { get; set; } = "";

    public string Group { get; set; } = "";

    public int? BadgeNumber { get; set; }

    public DateTime DeliveryTime { get; set; }

    public bool IsScheduled { get; set; }

    public string SmallIcon { get; set; } = "";

    public string LargeIcon { get; set; } = "";

    public Notification Notification =>
        new(Group, Title, Body, DeliveryTime) { SmallIcon = SmallIcon, LargeIcon = LargeIcon, BadgeNumber = BadgeNumber, Data = Data };
}

/// <summary>Schedules notifications with a device that sorts them into channels.</summary>
public sealed class NotificationPlatformAndroid(Notifications service, string defaultChannelID) : INotificationPlatform<NotificationAndroid>
{
    public NotificationAndroid CreateNotification(string title, string body) =>
        new() { Group = defaultChannelID, Title = title, Body = body, SmallIcon = "icon_small" };

    INotification INotificationPlatform.CreateNotification(string title, string body) => CreateNotification(title, body);

    public void ScheduleNotification(NotificationAndroid notification)
    {
        if (notification.ID is { } id)
            service.Send(notification.Notification, id);
        else
            notification.ID = service.Send(notification.Notification);
        notification.IsScheduled = true;
    }

    public void ScheduleNotification(INotification notification)
    {
        ArgumentNullException.ThrowIfNull(notification);
        ScheduleNotification(notification as NotificationAndroid
            ?? throw new InvalidOperationException("Provided notification must be of type NotificationAndroid."));
    }

    public void CancelAllNotifications() => service.CancelAll();

    public void OnForeground()
    {
    }
}
