/*
 * Builds the list of reminders afresh on each call, from two sources: the calendar data for starts
 * and last days, and the director's running controllers for deliveries. InitialiseAsync has to
 * complete first, since GetEventNotificationData reads both the data store and the time. Times
 * stay in server time until the local function Add turns them into local time and looks up the
 * texts.
 */
using Quillon.Keystrand.Localisation;
using static Amberlea.Events.ShipmentEventModel;

namespace Amberlea.Events;

/// <summary>Works out which reminders the shipments call for. Whether they are sent is decided elsewhere.</summary>
public sealed class EventNotificationHelper(
    DataStore dataStore,
    EventDirector director,
    EventDirector.Settings settings,
    TimeController time,
    IClock clock,
    ILocalisationProvider texts,
    IWaits waits)
{
    private const string BODY = "NOTIFICATION_SHIPMENT_GENERIC_BODY";
    private const string DELIVERY_TITLE = "NOTIFICATION_SHIPMENT_CROPONLY_DELIVERY_READY_TITLE";
    private const string DELIVERY_BODY = "NOTIFICATION_SHIPMENT_CROPONLY_DELIVERY_READY_BODY";

    public static string GetShipmentEventStartStringKey(ID? characterID) =>
        IsZuduvev(characterID) ? "NOTIFICATION_SHIPMENT_ZUDUVEV_START_TITLE" : "NOTIFICATION_SHIPMENT_GENERIC_START_TITLE";

    public static string GetShipmentEventEndingStringKey(ID? characterID) =>
        IsZuduvev(characterID) ? "NOTIFICATION_SHIPMENT_ZUDUVEV_ENDING_TITLE" : "NOTIFICATION_SHIPMENT_GENERIC_ENDING_TITLE";

    public Task InitialiseAsync() => waits.All(dataStore.InitialisationAwaiter, time.InitialisationAwaiter);

    /// <summary>The start and the last day of every shipment to come, and then the deliveries that are on their way.</summary>
    public List<NotificationData> GetEventNotificationData()
    {
        var now = time.Now;
        var notifications = new List<NotificationData>();
        foreach (var data in dataStore.Get<EventGroupData>().Items.SelectMany(group => group.ShipmentEvents))
        {
            // The start must be further off than the minimum event time. With a minimum of 60
            // minutes, an event at 12:00 gets a reminder before 11:00 and none from 11:00 on.
            if (data.StartTime.AddMinutes(-settings.MinimumEventTimeInMinutes) > now)
                Add(GetShipmentEventStartStringKey(data.EventCharacterID), BODY, data.StartTime);
            // Checked apart from the start, so an event under way still gets this one until 24
            // hours before its end.
            if (data.EndTime.AddDays(-1) > now)
                Add(GetShipmentEventEndingStringKey(data.EventCharacterID), BODY, data.EndTime.AddDays(-1));
        }

        foreach (var shipment in director.ShipmentEventControllers.Values)
        {
            // A missing timer fails the pattern just as one with less than a second left does.
            if (shipment is { Model.EventVariation: Variation.CROP_ONLY, DeliveryTimer: { SecondsRemaining: >= 1 } delivery })
                Add(DELIVERY_TITLE, DELIVERY_BODY, delivery.EndTime);
        }

        return notifications;

        void Add(string title, string body, DateTime serverTime) =>
            notifications.Add(new(texts.GetString(title), texts.GetString(body), clock.ToLocal(serverTime)));
    }

    /// <summary>
    /// A null ID gives false and so leads to the generic titles.
    /// </summary>
    private static bool IsZuduvev(ID? characterID) => characterID?.Value == "Character1";

    /// <summary>A reminder, with its texts ready to show.</summary>
    /// <param name="DeliveryTime">In the device's local time.</param>
    public sealed record NotificationData(string Title, string Body, DateTime DeliveryTime);
}
