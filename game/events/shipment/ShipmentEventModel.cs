using Amberlea.Garden;

namespace Amberlea.Events;

/// <summary>What the save keeps of one of Zuduvev's visits.</summary>
public sealed class ShipmentEventModel(ID? eventGroupID, ID eventInstanceID, DateTime serialisedEndTime)
    : EventModel(eventGroupID, eventInstanceID, serialisedEndTime)
{
    public enum Variation
    {
        /// <summary>The market: crates are filled with what garden and kitchen give.</summary>
        NONE = 0,

        /// <summary>The fair: crates are filled with vegetables whose seedlings he delivers.</summary>
        CROP_ONLY = 1,
        CROP_CRAFT = 2,
        CRAFT_ONLY = 3,
    }

    [Saved] public Variation EventVariation { get; set; }

    [Saved(SkipDefault = true)] public bool WasVariationSeenBefore { get; set; }

    /// <summary>The four initial rows, and then the bonus rows.</summary>
    [Saved] public List<Row> Rows { get; set; } = [];

    /// <summary>The seedlings that deliveries bring.</summary>
    [Saved(SkipDefault = true)] public List<RequirementInput>? RequirementInputs { get; set; }

    [Saved("DeliveryTimer", SkipDefault = true)] public TimerBaseModel? DeliveryTimerModel { get; set; }

    [Saved("MysteryBoxTimer", SkipDefault = true)] public TimerBaseModel? MysteryBoxTimerModel { get; set; }

    [Saved(SkipDefault = true)] public TimerBaseModel? MysteryBoxAdCooldownTimer { get; set; }

    [Saved(SkipDefault = true)] public bool InputDeliveryReady { get; set; }

    [Saved(SkipDefault = true)] public bool FirstDeliveryGiven { get; set; }

    /// <summary>How many of each seedling have been delivered.</summary>
    [Saved(SkipDefault = true)] public Dictionary<ID, int>? RequirementInputsGiven { get; set; }

    [Saved(SkipDefault = true)] public bool EventStarterShopPackAdded { get; set; }

    [Saved(SkipDefault = true)] public bool EventStartHurryItemsGiven { get; set; }

    public bool HasDeliveries => EventVariation != Variation.NONE;

    /// <summary>All crates were filled and all rewards given in another way.</summary>
    public void CompleteRows()
    {
        foreach (var row in Rows)
        {
            row.Reward.WasGiven = true;
            row.Requirements.ForEach(crate => crate.IsSatisfied = true);
        }
    }

    /// <summary>Makes sure that a saved event can go on with what the game knows.</summary>
    /// <exception cref="Exception">It can't.</exception>
    public void Validate(Inventory inventory, DataStore dataStore)
    {
        var isWhole = Rows.Count >= ShipmentEventController.BASE_NUMBER_ROWS
            && Rows.TrueForAll(row => row.Requirements.Count == ShipmentEventController.REQUIREMENTS_PER_ROW);
        if (!isWhole || !Enum.IsDefined(EventVariation) || HasDeliveries != RequirementInputs is [_, ..])
            throw new InvalidOperationException($"{EventInstanceID} is incomplete.");

        inventory.Validate(Rows.Select(row => row.Reward.ItemAmount));
        foreach (var crate in Rows.SelectMany(row => row.Requirements))
            dataStore.Get<ItemData>().Get(crate.Item.ItemID);

        // Whatever is no event's crop has no harvest to show, and would be taken from the garden when the event ends.
        var crops = (RequirementInputs ?? []).Select(input => input.InputID).Concat(TransientCropIDs ?? []);
        if (!crops.All(crop => dataStore.Get<FlowerData>().TryGet(crop, out var data) && data.IsEventTransientCrop))
            throw new InvalidOperationException($"{EventInstanceID} brings something that isn't a crop of its own.");

        // Without a timer no delivery would ever come again.
        InputDeliveryReady |= HasDeliveries && DeliveryTimerModel is null;
        for (var row = 0; row < Rows.Count; row++)
            Rows[row].Requirements.ForEach(crate => crate.RowIndex = row);
    }

    /// <summary>Four crates and what they earn.</summary>
    [SavedObject]
    public sealed class Row(List<ItemRequirement> requirements, Reward reward)
    {
        [Saved] public List<ItemRequirement> Requirements { get; } = requirements;

        [Saved] public Reward Reward { get; } = reward;

        public bool IsComplete => Requirements.TrueForAll(crate => crate.IsSatisfied);
    }

    /// <summary>A crate.</summary>
    [SavedObject]
    public sealed class ItemRequirement(ItemAmount item)
    {
        [Saved] public ItemAmount Item { get; } = item;

        /// <summary>Part of the saved form, and always 0: a crate is filled in one go.</summary>
        [Saved] public int AmountCommitted { get; set; }

        [Saved] public int RowIndex { get; set; }

        [Saved] public int ColumnIndex { get; set; }

        [Saved] public bool IsSatisfied { get; set; }

        public int AmountRemaining => Item.Amount - AmountCommitted;
    }

    /// <summary>A seedling, and what its harvest is worth in amber.</summary>
    [SavedObject]
    public sealed record RequirementInput([property: Saved] ID InputID, [property: Saved] float ResultHCValue);

    [SavedObject]
    public sealed class Reward(ItemAmount itemAmount, float hcValue, bool wasGiven = false)
    {
        [Saved] public ItemAmount ItemAmount { get; } = itemAmount;

        [Saved] public float HCValue { get; } = hcValue;

        [Saved] public bool WasGiven { get; set; } = wasGiven;
    }
}
