namespace Amberlea.Events;

/// <summary>What the save keeps of one visit of Pockets, the snail.</summary>
public sealed class SnailEventModel(ID eventInstanceID, DateTime serialisedEndTime, DateTime startTime, bool freeItemGiven)
    : EventModel(eventGroupID: null, eventInstanceID, serialisedEndTime)
{
    [Saved(SkipDefault = true)] public bool FreeItemGiven { get; set; } = freeItemGiven;

    /// <summary>The player has opened her panel at this visit.</summary>
    [Saved(SkipDefault = true)] public bool HasVisited { get; set; }

    [Saved(SkipDefault = true)] public bool AdWatched { get; set; }

    /// <summary>What lies in her slots; null where it was taken.</summary>
    [Saved(SkipDefault = true)] public List<ID?> ItemList { get; set; } = [];

    [Saved(SkipDefault = true)] public DateTime StartTime { get; } = startTime;

    /// <inheritdoc cref="ShipmentEventModel.Validate"/>
    public void Validate(Inventory inventory)
    {
        if (ItemList.Count is not (0 or SnailEventController.EVENT_ITEM_COUNT))
            throw new InvalidOperationException($"{EventInstanceID} has {ItemList.Count} slots.");

        foreach (var item in ItemList.OfType<ID>())
            inventory.GetItemCategory(item);
    }
}
