namespace Engine;

/// <summary>What the player, or the device, says to notifications.</summary>
public enum NotificationPermission
{
    NotRequested,
    Allowed,
    Denied,
    DeniedForGood,
    Pending,

    /// <summary>The device shows none of this game.</summary>
    Blocked,
}

/// <summary>Notifications that the player switches together in the device's settings.</summary>
public sealed record NotificationChannel(string Id, string Name, string Description);

/// <summary>A reminder for a player who is away.</summary>
/// <param name="Channel">The <see cref="NotificationChannel.Id"/> of its channel.</param>
/// <param name="DeliveryTime">By the device's own clock.</param>
public sealed record Notification(string Channel, string Title, string Text, DateTime DeliveryTime)
{
    /// <summary>The names of its pictures on the device.</summary>
    public string SmallIcon { get; init; } = "";
    public string LargeIcon { get; init; } = "";

    public int? BadgeNumber { get; init; }

    /// <summary>Is handed to the game that the notification opens.</summary>
    public string Data { get; init; } = "";
}

/// <summary>
/// Reminds the player while the game is closed. A device without this service blocks all notifications; what is sent
/// nevertheless can be read and is shown to nobody.
/// </summary>
public sealed class Notifications
{
    private readonly Dictionary<string, NotificationChannel> _channels = [];
    private readonly Dictionary<int, Notification> _scheduled = [];
    private int _lastId;

    public bool IsSupported { get; set; }

    public NotificationPermission Permission { get; private set; }

    public IReadOnlyCollection<NotificationChannel> Channels => _channels.Values;

    /// <summary>What waits for its time, or was shown, by its id.</summary>
    public IReadOnlyDictionary<int, Notification> Scheduled => _scheduled;

    public void Register(NotificationChannel channel) => _channels[channel.Id] = channel;

    /// <summary>Asks the player; <see cref="Permission"/> has the answer once it's no longer pending.</summary>
    public void RequestPermission() => Permission = IsSupported ? NotificationPermission.Allowed : NotificationPermission.Blocked;

    /// <returns>Its new id.</returns>
    public int Send(Notification notification)
    {
        while (!_scheduled.TryAdd(++_lastId, notification))
        {
        }

        return _lastId;
    }

    /// <summary>Sends it in place of the one with this id.</summary>
    public void Send(Notification notification, int id) => _scheduled[id] = notification;

    /// <summary>Takes back what is scheduled and what is shown.</summary>
    public void CancelAll() => _scheduled.Clear();
}
