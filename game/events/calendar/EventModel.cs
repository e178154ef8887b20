namespace Amberlea.Events;

/// <summary>What the save keeps of one event.</summary>
[SavedObject]
public abstract class EventModel(ID? eventGroupID, ID eventInstanceID, DateTime serialisedEndTime)
{
    /// <summary>Not saved: the director tells it from the group in which it finds the event.</summary>
    public ID? EventGroupID { get; set; } = eventGroupID;

    [Saved] public ID EventInstanceID { get; } = eventInstanceID;

    /// <summary>The player had finished a shipment before this event began.</summary>
    [Saved(SkipDefault = true)] public bool WasEventSeenBefore { get; set; }

    /// <summary>Crops that leave the garden and the inventory when the event's group ends.</summary>
    [Saved(SkipDefault = true)] public HashSet<ID>? TransientCropIDs { get; set; }

    [Saved] public DateTime SerialisedEndTime { get; set; } = serialisedEndTime;

    [Saved(SkipDefault = true)] public bool WasFirstOpened { get; set; }

    [Saved(SkipDefault = true)] public bool WasCleanedUp { get; set; }
}
