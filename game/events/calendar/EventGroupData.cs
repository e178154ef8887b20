namespace Amberlea.Events;

/// <summary>Some days in the calendar, and the events that they hold.</summary>
public sealed record EventGroupData(
    ID ID,
    DateTime StartTime,
    DateTime EndTime,
    IReadOnlyList<ShipmentEventData>? ShipmentEvents) : BaseData(ID)
{
    public IReadOnlyList<ShipmentEventData> ShipmentEvents { get; init; } = ShipmentEvents ?? [];

    public ShipmentEventData? GetShipmentEventData(ID id) => ShipmentEvents.FirstOrDefault(e => e.EventID == id);

    public EventData? GetEventData(ID id) => GetShipmentEventData(id);

    /// <summary>Throws when an event doesn't fit into the group or could not be held as it stands.</summary>
    public void Validate()
    {
        foreach (var shipment in ShipmentEvents)
        {
            if (shipment.StartTime > EndTime)
                throw new InvalidOperationException(
                    $"EventGroup {ID} has a Shipment Event {shipment.EventID} with an StartTime after the EndTime of the EventGroup");
            if (shipment.EndTime > EndTime)
                throw new InvalidOperationException(
                    $"EventGroup {ID} has a Shipment Event {shipment.EventID} with an end time after the end of the EventGroup");

            shipment.Validate();
        }
    }
}
