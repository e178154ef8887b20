using Amberlea.Garden;
using static Amberlea.Events.ShipmentEventModel;

namespace Amberlea.Events;

// The seedlings that Zuduvev delivers during a fair.
public sealed partial class ShipmentEventController
{
    private const double FREE_HURRY_SECONDS = 30;

    /// <summary>Counts down to the next delivery. One that has finished stays until that delivery is collected.</summary>
    public Timer? DeliveryTimer
    {
        get;
        private set => (field, Model.DeliveryTimerModel) = (value, value?.Model);
    }

    public bool IsHurryFree => DeliveryTimer is { SecondsRemaining: <= FREE_HURRY_SECONDS };

    private float SecondsBetweenDeliveries => settings.MinutesBetweenInputDeliveries * 60;

    private List<RequirementInput> Inputs =>
        Model.RequirementInputs is [_, ..] inputs
            ? inputs
            : throw new InvalidOperationException("Model.RequirementInputs is null or empty");

    /// <summary>Collects the delivery that waits. The first one comes with some whistles.</summary>
    public void CollectDelivery()
    {
        if (!Model.InputDeliveryReady)
            return;

        GiveInputDelivery();
        if (Model.EventStartHurryItemsGiven || settings.NumberOfHurryItemToGiveAtEventStart < 1)
            return;

        Model.EventStartHurryItemsGiven = true;
        var whistles = new ItemAmount(settings.HurryItemID, settings.NumberOfHurryItemToGiveAtEventStart);
        inventory.AddAmount(whistles);
        dialogs.ShowStartItems(whistles);
    }

    /// <summary>Brings the next delivery now: for free if it's almost there, else for a whistle, else for amber.</summary>
    public void HurryDelivery()
    {
        if (DeliveryTimer is not { } timer || !TryPayForHurry())
            return;

        timer.Stop();
        GiveInputDelivery();
    }

    /// <returns>The price in amber, which falls as the delivery comes nearer; -1 if none is on its way.</returns>
    public int GetHurryDeliveryHCCost() => DeliveryTimer is { } timer
        ? (int)MathF.Ceiling(ItemOf(settings.HurryItemID).HCCost * ((float)timer.SecondsRemaining / SecondsBetweenDeliveries))
        : -1;

    private bool TryPayForHurry()
    {
        if (IsHurryFree)
            return true;

        if (!inventory.HasAny(settings.HurryItemID))
            return shopPrompt.TryPayAmber(GetHurryDeliveryHCCost(), "ShipmentHurryDelivery");

        inventory.RemoveAmount(settings.HurryItemID, 1);
        return true;
    }

    private void GiveInputDelivery()
    {
        Model.InputDeliveryReady = false;
        ReadOnlyItemCollection seedlings = new([.. Model.FirstDeliveryGiven ? GetRandomInputDelivery() : GetFirstInputDelivery()]);
        Model.FirstDeliveryGiven = true;
        dialogs.ShowDelivery(seedlings);

        var given = Model.RequirementInputsGiven ??= [];
        foreach (var seedling in seedlings)
        {
            inventory.AddAmount(seedling);
            given[seedling.ItemID] = given.GetValueOrDefault(seedling.ItemID) + seedling.Amount;
        }

        DeliveryTimer = timers.Create(SecondsBetweenDeliveries, OnDeliveryTimerElapsed);
        UpdateActionReady();
    }

    private void OnDeliveryTimerElapsed()
    {
        Model.InputDeliveryReady = true;
        UpdateActionReady();
    }

    /// <summary>The two commonest seedlings, half and half.</summary>
    private IEnumerable<ItemAmount> GetFirstInputDelivery()
    {
        var seedlings = CommonestFirst(Inputs.Select(input => input.InputID)).ToList();
        var count = settings.NumberOfItemsPerInputDelivery;
        return seedlings is [var only]
            ? [new(only, count)]
            : Enumerable.Range(0, count).Select(i => new ItemAmount(seedlings[i < (count + 1) / 2 ? 0 : 1], 1));
    }

    private IEnumerable<ItemAmount> GetRandomInputDelivery()
    {
        var seedlings = Enumerable.Range(0, settings.NumberOfItemsPerInputDelivery)
            .Select(_ => Roll(Inputs, input => input.ResultHCValue))
            .Distinct()
            .Select(roll => PickCheaper(Inputs, input => input.ResultHCValue, roll).InputID)
            .ToList();
        if (Model.EventVariation == Variation.CROP_ONLY && CheckForBadLuck() is { } overdue)
            seedlings[0] = overdue;
        return CommonestFirst(seedlings).Select(seedling => new ItemAmount(seedling, 1));
    }

    /// <returns>The seedling that has come least often against how much the rows need it, if that is too seldom.</returns>
    private ID? CheckForBadLuck()
    {
        if (Model.RequirementInputsGiven is not { Count: > 0 } given)
            return null;

        var wanted = Model.Rows.SelectMany(row => row.Requirements).Select(crate => crate.Item).ToList();
        float totalWanted = wanted.Sum(item => item.Amount), totalGiven = given.Values.Sum(count => (float)count);
        ID? overdue = null;
        var lowestRate = Math.Min(1, settings.InputBadLuckThreshold);
        foreach (var (seedling, _) in Inputs)
        {
            var expectedRate = wanted.Where(item => EventCropsOf(item.ItemID).Contains(seedling)).Sum(item => item.Amount) / totalWanted;
            if (expectedRate == 0)
                continue;

            var actualRate = given.GetValueOrDefault(seedling) / totalGiven;
            var adjustedRate = actualRate / expectedRate;
            Log.Warning($"{seedling}: expectedRate = {expectedRate}, actualRate = {actualRate}, adjustedRate: {adjustedRate}");
            if (adjustedRate > lowestRate)
                continue;

            Log.Info($"New most underrepresented: {seedling}");
            (overdue, lowestRate) = (seedling, adjustedRate);
        }

        if (overdue is not null)
            Log.Info($"Underrepresented item being added to delivery: {overdue}");
        return overdue;
    }

    private IEnumerable<ID> CommonestFirst(IEnumerable<ID> seedlings) =>
        seedlings.OrderBy(id => dataStore.Get<FlowerData>().Get(id).Rarity);
}
