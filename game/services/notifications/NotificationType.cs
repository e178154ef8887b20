namespace Amberlea.Services;

/// <summary>What the device may remind the player of.</summary>
[Flags]
public enum NotificationType
{
    None = 0,
    EventNotification = 1,
    IslandNotification = 2,
    GardenNotification = 4,
    HiveNotification = 8,
}
