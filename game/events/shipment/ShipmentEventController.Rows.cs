using Amberlea.Garden;
using Quillon.Extensions;
using static Amberlea.Events.ShipmentEventModel;

namespace Amberlea.Events;

// What the rows ask for, and what they pay.
public sealed partial class ShipmentEventController
{
    /// <summary>At a market no single item is worth more than this share of its row's reward.</summary>
    private const float DEAREST_ITEM_DIVISOR = 3;

    /// <summary>What crates may ask for: things that the player can get, and those that exist only for the event.</summary>
    public IReadOnlyList<ID> GetCandidateItems()
    {
        var transient = dataStore.Get<ItemData>().Items.Where(item => item.IsEventTransientItem);
        return
        [
            .. (Data.RequirementItemTypes ?? settings.FallbackRequirementItemTypes)
                .SelectMany(type => discovery.GetAttainableItemsOfType(type)
                    .Concat(transient.Where(item => item.ItemTypes?.Contains(type) ?? false).Select(item => item.ID)))
                .Distinct()
                .Where(id => ItemOf(id).HCValue > 0),
        ];
    }

    /// <summary>Adds a bonus row when all rows are full.</summary>
    public void GenerateFreshRowIfNeeded()
    {
        if (Model.WasCleanedUp || !Model.Rows[^1].IsComplete)
            return;

        Model.Rows.Add(GenerateRow(Model.Rows.Count, GetCandidateItems()));
        OnNewRowAdded?.Invoke();
        UpdateActionReady();
    }

    /// <summary>The event is a fair if any of its candidates grows on a crop that exists only for events.</summary>
    private void SetupForVariation(IReadOnlyList<ID> candidates)
    {
        List<RequirementInput> inputs =
            [.. candidates.SelectMany(item => EventCropsOf(item).Select(crop => new RequirementInput(crop, ItemOf(item).HCValue)))];
        if (inputs.Count == 0)
            return;

        Model.EventVariation = Variation.CROP_ONLY;
        Model.RequirementInputs = inputs;
        Model.TransientCropIDs = [.. inputs.Select(input => input.InputID)];
        Model.InputDeliveryReady = true;
    }

    private IEnumerable<ID> EventCropsOf(ID itemID) =>
        (ItemOf(itemID).SourceIDs ?? [])
            .Where(source => dataStore.Get<FlowerData>().TryGet(source, out var crop) && crop.IsEventTransientCrop);

    private Row GenerateRow(int rowNumber, IReadOnlyList<ID> candidates)
    {
        var reward = GetRewardForRowNumber(rowNumber);
        var crates = GenerateRequirementsForReward(reward, candidates)
            .OrderBy(item => ItemOf(item.ItemID).HCValue)
            .Select((item, column) => new ItemRequirement(item) { RowIndex = rowNumber, ColumnIndex = column });
        return new([.. crates], reward);
    }

    private Reward GetRewardForRowNumber(int rowNumber)
    {
        foreach (var own in Data.Rewards.Where(reward => reward.RowIndex == rowNumber))
            return new(own.ItemAmount, own.HCValue);

        for (var skipped = 0; skipped < settings.RewardTiers.Count; skipped++)
        {
            var tier = settings.RewardTiers[(rowNumber + skipped) % settings.RewardTiers.Count];
            if (rewardPools.GetRandomRewardForTier(tier) is { } drawn)
                return new(drawn.ItemAmount, drawn.HCValue);

            Log.Warning($"The reward tier {tier} is empty; taking the next one.");
        }

        throw new InvalidOperationException("None of the shipment's reward tiers has a reward.");
    }

    private IEnumerable<ItemAmount> GenerateRequirementsForReward(Reward reward, IReadOnlyList<ID> candidates)
    {
        var isMarket = Model.EventVariation == Variation.NONE;
        var pool = candidates.Select(ItemOf).Where(item => !isMarket || item.HCValue <= reward.HCValue / DEAREST_ITEM_DIVISOR).ToList();
        if (pool.Count < REQUIREMENTS_PER_ROW)
        {
            Log.Warning("Falling back to generic requirements because there aren't enough sensible requirements. "
                + "This probably means you skipped through the progression.");
            pool = [.. settings.FallbackRequirementItems.Select(ItemOf)];
        }

        var items = Enumerable.Range(0, REQUIREMENTS_PER_ROW).Select(_ => pool.Pop(random.Below(pool.Count))).ToList();
        var units = new List<ItemData>(items);
        while (AsksForTooLittle(units, reward))
            units.Add(PickCheaper(items, item => item.HCValue, Roll(items, item => item.HCValue)));
        return units.CountBy(item => item.ID).Select(count => new ItemAmount(count.Key, count.Value));
    }

    private bool AsksForTooLittle(List<ItemData> units, Reward reward) => Model.EventVariation switch
    {
        Variation.NONE => units.Sum(item => item.HCValue) < reward.HCValue * settings.RequirementValueMultiplier,
        Variation.CROP_ONLY => units.Count <= SeedlingsFor(reward),
        Variation.CROP_CRAFT or Variation.CRAFT_ONLY => false,
    };

    /// <summary>A reward's share of all seedlings that a player is expected to collect during the fair.</summary>
    private int SeedlingsFor(Reward reward)
    {
        var days = (Data.EndTime - Data.StartTime).TotalDays;
        var seedlings = (int)(days * settings.EstimatedDeliveriesCollectedPerDay * settings.NumberOfItemsPerInputDelivery);
        return (int)MathF.Ceiling(reward.HCValue * (seedlings / settings.EstimatedTotalRewardHCValue));
    }

    private float Roll<T>(List<T> things, Func<T, float> value) => random.Range(0f, things.Sum(thing => 1 / value(thing)));

    /// <summary>The thing that a roll falls on, where each takes the more room the less it's worth.</summary>
    private static T PickCheaper<T>(List<T> things, Func<T, float> value, float roll)
    {
        var total = 0f;
        return things.FirstOrDefault(thing => (total += 1 / value(thing)) >= roll, things[^1]);
    }
}
