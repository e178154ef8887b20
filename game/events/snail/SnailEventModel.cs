namespace Amberlea.Events;

/// <summary>What the save keeps of one visit of Pockets, the snail.</summary>
public sealed class SnailEventModel(ID eventInstanceID, DateTime serialisedEndTime, DateTime startTime, bool freeItemGiven)
    : EventModel(eventGroupID: null, eventInstanceID, serialisedEndTime)
{
    [Saved(SkipDefault = true)] public bool FreeItemGiven { get; set; } = freeItemGiven;

    /// <summary>The player has opened her panel.</summary>
    [Saved(SkipDefault = true)] public bool HasVisited { get; set; }

    [Saved(SkipDefault = true)] public bool AdWatched { get; set; }

    /// <summary>What lies in her slots; null where it was taken.</summary>
    [Saved(SkipDefault = true)] public List<ID?> ItemList { get; set; } = [];

    [Saved(SkipDefault = true)] public DateTime StartTime { get; } = startTime;
}
