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
    public void Validate(Inventory inventory)
    {
        var isWhole = Rows.Count >= ShipmentEventController.BASE_NUMBER_ROWS
            && Rows.TrueForAll(row => row.Requirements.Count == ShipmentEventController.REQUIREMENTS_PER_ROW);
        if (!isWhole || !Enum.IsDefined(EventVariation))
            throw new InvalidOperationException($"{EventInstanceID} is incomplete.");

        inventory.Validate(Rows.SelectMany(row => row.Requirements.Select(crate => crate.Item).Append(row.Reward.ItemAmount)));
        var seedlings = (RequirementInputs ?? []).Select(input => input.InputID).Concat(TransientCropIDs ?? []);
        if (seedlings.Any(seedling => inventory.GetItemCategory(seedling) != InventoryCategoryType.Flower))
            throw new InvalidOperationException($"{EventInstanceID} brings something that doesn't grow.");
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
