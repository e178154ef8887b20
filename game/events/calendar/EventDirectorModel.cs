using Quillon.Keystrand.Data;

namespace Amberlea.Events;

/// <summary>What the save keeps of the calendar.</summary>
[SavedObject]
public sealed class EventDirectorModel : IDataBucket
{
    [Saved] public Dictionary<ID, EventGroupModel> EventGroups { get; private set; } = [];

    [Saved] public EventEndOfferModel? EventEndOffer { get; set; }

    [Saved] public EventHistory History { get; private set; } = new();

    public ShipmentEventModel? FindShipment(ID eventID) =>
        EventGroups.Values.SelectMany(group => group.ShipmentEvents).FirstOrDefault(shipment => shipment.EventInstanceID == eventID);

    public void Clear() => (EventGroups, EventEndOffer, History) = ([], null, new());

    /// <summary>What the player has seen to its end.</summary>
    [SavedObject]
    public sealed class EventHistory
    {
        /// <summary>She has opened the snail's panel at one of its visits.</summary>
        [Saved(SkipDefault = true)] public bool HasMetSnail { get; set; }

        [Saved(SkipDefault = true)] public int ShipmentEventCount { get; private set; }

        [Saved(SkipDefault = true)] public Dictionary<ShipmentEventModel.Variation, int>? ShipmentVariationCounts { get; private set; }

        /// <param name="change">-1 for one that goes on after all.</param>
        public void CountShipmentEvent(ShipmentEventModel.Variation variation, int change)
        {
            ShipmentEventCount += change;
            ShipmentVariationCounts ??= [];
            ShipmentVariationCounts[variation] = ShipmentVariationCounts.GetValueOrDefault(variation) + change;
        }

        public bool WasVariationSeenBefore(ShipmentEventModel.Variation variation) =>
            ShipmentVariationCounts?.GetValueOrDefault(variation) > 0;
    }

    /// <summary>The rewards that an ended event still offers for amber.</summary>
    /// <param name="Rewards">The main one is the last.</param>
    /// <param name="CompensationItems">Given if the offer runs out.</param>
    [SavedObject]
    public sealed record EventEndOfferModel(
        [property: Saved] ID EventInstanceID,
        [property: Saved] TimerBaseModel OfferTimer,
        [property: Saved] List<ItemAmount> Rewards,
        [property: Saved] int HCCost,
        [property: Saved] string TitleKey,
        [property: Saved] string BodyKey,
        [property: Saved] ReadOnlyItemCollection? CompensationItems);
}

/// <summary>A group of the calendar that has begun, or a visit of the snail.</summary>
[SavedObject]
public sealed class EventGroupModel(ID id, DateTime serialisedEndTime)
{
    [Saved] public ID ID { get; } = id;

    [Saved] public DateTime SerialisedEndTime { get; set; } = serialisedEndTime;

    [Saved] public List<ShipmentEventModel> ShipmentEvents { get; private set; } = [];

    [Saved(SkipDefault = true)] public SnailEventModel? SnailEvent { get; set; }
}
