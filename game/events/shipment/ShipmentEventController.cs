using Amberlea.Garden;
using Amberlea.Shop;
using Quillon.Keystrand.Managers.Analytics;
using static Amberlea.Events.ShipmentEventModel;

namespace Amberlea.Events;

/// <summary>One visit of Zuduvev: the player fills his rows of crates, and each full row earns a reward.</summary>
public sealed partial class ShipmentEventController(
    ShipmentEventModel model,
    ShipmentEventController.Settings settings,
    Inventory inventory,
    ItemManager itemManager,
    DataStore dataStore,
    DiscoveryController discovery,
    RewardGenerationController rewardPools,
    ShipmentDialogs dialogs,
    ShipmentEventPanelSceneController panel,
    ShopPrompt shopPrompt,
    ShopOfferController shopOffers,
    EventEndOfferController endOffer,
    GardenGridEntityListController garden,
    TimeController time,
    Timer.Factory timers,
    Timer.ExistingFactory savedTimers,
    IRandom random,
    AnalyticsManager analytics) : EventController(model, analytics)
{
    public const int BASE_NUMBER_ROWS = 4;
    public const int REQUIREMENTS_PER_ROW = 4;

    /// <summary>The anchor from which a crate's bonuses fly.</summary>
    public static readonly ContextID SELECTED_ITEM_CONTEXT_ID = new("SHIPMENT_EVENT_SELECTED_ITEM");

    private ShipmentEventData? _data;

    /// <summary>With the row and its number.</summary>
    public event Action<Row, int>? OnRowCompleted;

    public event Action? OnNewRowAdded;

    public event Action? OnInitialRowsCompleted;

    public override ShipmentEventModel Model => (ShipmentEventModel)base.Model;

    public ShipmentEventData Data => _data ?? throw new InvalidOperationException($"The shipment {ID} has not been set up.");

    public Row LastInitialRow => Model.Rows[BASE_NUMBER_ROWS - 1];

    /// <summary>The row that is being filled; null while all are full.</summary>
    public Row? ActiveRow => Model.Rows.Find(row => !row.IsComplete);

    public static ContextID GetRowRewardContextID(ID eventID, int rewardIndex) => new($"{eventID}_REWARD_{rewardIndex}");

    /// <summary>Decides what a new event asks for, and announces it.</summary>
    public void FirstTimeSetup(EventData data, Func<Variation, bool> variationSeenBefore)
    {
        var shipment = AsShipment(data);
        shipment.Validate();
        _data = shipment;
        LogEvent("EventStart");

        var candidates = GetCandidateItems();
        SetupForVariation(candidates);
        Model.WasVariationSeenBefore = variationSeenBefore(Model.EventVariation);
        Model.Rows = [.. Enumerable.Range(0, BASE_NUMBER_ROWS).Select(rowNumber => GenerateRow(rowNumber, candidates))];
        Setup(data);
        dialogs.ShowStart(Model, onAccepted: () =>
        {
            // He may leave while she answers.
            if (Model.WasCleanedUp)
                return;

            SetupMysteryBoxTimer();
            OpenEventPanel();
        });
    }

    public override void Setup(EventData? data)
    {
        _data = AsShipment(data);
        UpdateActionReady();
        inventory.OnItemChanged += HandleOnItemChanged;
        DeliveryTimer = savedTimers.Resume(Model.DeliveryTimerModel, OnDeliveryTimerElapsed);
        MysteryBoxTimerInternal = savedTimers.Resume(Model.MysteryBoxTimerModel, MysteryBoxTimerCompleted);
        MysteryBoxAdCooldownTimer = savedTimers.Resume(Model.MysteryBoxAdCooldownTimer, MysteryBoxAdCooldownCompleted);
    }

    public override void OpenEventPanel() => panel.OpenMenuAsync(this).Forget();

    public bool CanCommit(ItemRequirement requirement) => !requirement.IsSatisfied && inventory.HasAmount(requirement.Item);

    /// <summary>Fills a crate from the inventory, if all that it asks for is there.</summary>
    public void CommitItems(ItemRequirement requirement, Row row, int rowNumber)
    {
        if (Model.WasCleanedUp || !CanCommit(requirement))
            return;

        inventory.RemoveAmount(requirement.Item);
        Satisfy(requirement, row, rowNumber);
    }

    /// <summary>The price in amber of what the inventory lacks for a crate.</summary>
    public int GetHCTopupCostForRequirement(ItemRequirement requirement)
    {
        var missing = Math.Max(0, requirement.Item.Amount - inventory.GetAmount(requirement.Item.ItemID));
        return (int)MathF.Ceiling(ItemOf(requirement.Item.ItemID).HCCost * missing);
    }

    /// <summary>Fills a crate with what the inventory has, and the rest for amber.</summary>
    public void HCTopupRequirement(ItemRequirement requirement, Row row, int rowNumber)
    {
        if (Model.WasCleanedUp || requirement.IsSatisfied
            || !shopPrompt.TryPayAmber(GetHCTopupCostForRequirement(requirement), "ShipmentTopUp"))
            return;

        var (itemID, amount) = (requirement.Item.ItemID, requirement.Item.Amount);
        if (Math.Min(amount, inventory.GetAmount(itemID)) is > 0 and var held)
            inventory.RemoveAmount(itemID, held);
        Satisfy(requirement, row, rowNumber);
        LogEvent("ShipmentEventHCTopup", new EventParameter("ItemID", itemID), new EventParameter("ItemAmount", $"{amount}"));
    }

    /// <summary>Shows what the last of the initial rows will earn.</summary>
    public void TriggerEventStartMainRewardDialog() => dialogs.PromiseMainReward(Model, LastInitialRow.Reward.ItemAmount);

    /// <summary>Shows the main reward that was just earned; the first bonus row follows.</summary>
    public void TriggerInitialRowsCompletedDialog() =>
        dialogs.ShowMainReward(LastInitialRow.Reward.ItemAmount, _ => GenerateFreshRowIfNeeded());

    /// <summary>Offers the fair's pack of whistles, unless the fair would end before the offer.</summary>
    /// <returns>Whether there is an offer to see.</returns>
    public bool ActivateEventStarter()
    {
        if (Model.EventVariation != Variation.CROP_ONLY)
            return false;

        if (!dataStore.Get<ShopPackData>().TryGet(settings.CropOnlyStarterPackSKU, out var pack))
            throw new InvalidOperationException($"ShopPackData not found for sku: {settings.CropOnlyStarterPackSKU}.");

        Model.EventStarterShopPackAdded = true;
        return (Model.SerialisedEndTime - time.Now).TotalSeconds > pack.OfferDuration
            && shopOffers.ActivateNewShopOffer(pack.ID) is not null;
    }

    public void UpdateActionReady()
    {
        IsActionReady = (Model.HasDeliveries && (Model.InputDeliveryReady || inventory.HasAny(settings.HurryItemID)))
            || (ActiveRow?.Requirements.Exists(CanCommit) ?? false);
        TriggerOnActionReadinessChanged(IsActionReady);
    }

    /// <summary>Offers the rewards of the open rows for amber, or else pays their filled crates back in nectar.</summary>
    public override void Cleanup()
    {
        MysteryBoxTimerInternal?.Stop();
        MysteryBoxTimerInternal = null;

        var open = Model.Rows.FindAll(row => !row.Reward.WasGiven);
        var crates = open.SelectMany(row => row.Requirements).ToLookup(crate => crate.IsSatisfied);
        var nectar = NectarFor(crates[true]);
        var isOffered = Model.Rows.Count - open.Count is > 0 and < BASE_NUMBER_ROWS && endOffer.TryAddOffer(
            ID,
            open.ConvertAll(row => row.Reward.ItemAmount),
            hcCost: crates[false].Sum(GetHCTopupCostForRequirement),
            "SHIPMENT_EVENTEND_TITLE_ZUDUVEV",
            "EVENTENDOFFER_BODY_SHIPMENT",
            compensation: nectar > 0 ? new(CurrencyType.NECTAR, nectar) : null);
        if (!isOffered)
        {
            if (nectar > 0)
                inventory.AddAmount(CurrencyType.NECTAR, nectar);
            dialogs.ShowEnd(Model);
        }

        inventory.OnItemChanged -= HandleOnItemChanged;
        base.Cleanup();
    }

    /// <summary>
    /// Undoes the end of an event that is still running. The filled crates were paid back: they stay filled if the player can return the
    /// nectar.
    /// </summary>
    public void Reopen(ShipmentEventData data)
    {
        _data = data;
        Model.WasCleanedUp = false;
        Model.TransientCropIDs = Model.RequirementInputs?.Select(input => input.InputID).ToHashSet();

        List<ItemRequirement> filled =
            [.. Model.Rows.Where(row => !row.Reward.WasGiven).SelectMany(row => row.Requirements).Where(crate => crate.IsSatisfied)];
        var nectar = NectarFor(filled);
        if (!inventory.HasAmount(CurrencyType.NECTAR, nectar))
            filled.ForEach(crate => crate.IsSatisfied = false);
        else if (nectar > 0)
            inventory.RemoveAmount(CurrencyType.NECTAR, nectar);
        GenerateFreshRowIfNeeded();
    }

    private static ShipmentEventData AsShipment(EventData? data) => data as ShipmentEventData
        ?? throw new ArgumentException($"Event data for {data?.EventID} is not for the Shipment Event type", nameof(data));

    private void Satisfy(ItemRequirement requirement, Row row, int rowNumber)
    {
        requirement.IsSatisfied = true;
        if (rowNumber < BASE_NUMBER_ROWS)
        {
            GiveCrateBonus(CurrencyType.XP, settings.XPRewardAmount);
            if (Model.HasDeliveries)
                GiveCrateBonus(settings.HurryItemID, settings.NumberOfHurryItemToGiveOnCrateFilled);
        }

        if (row.IsComplete)
            CompleteRow(row, rowNumber);
        UpdateActionReady();
    }

    private void GiveCrateBonus(ID itemID, int amount)
    {
        if (amount > 0)
            itemManager.AddAmount(itemID, amount, SELECTED_ITEM_CONTEXT_ID);
    }

    private void CompleteRow(Row row, int rowNumber)
    {
        if (!row.Reward.WasGiven)
        {
            garden.MarkItemAsNamed(row.Reward.ItemAmount.ItemID);
            inventory.AddAmount(row.Reward.ItemAmount);
            row.Reward.WasGiven = true;
            LogEvent("ShipmentEventRowCompleted", new EventParameter("RowNumber", $"{rowNumber}"));
        }

        OnRowCompleted?.Invoke(row, rowNumber);
        if (row == LastInitialRow)
            OnInitialRowsCompleted?.Invoke();
    }

    private int NectarFor(IEnumerable<ItemRequirement> crates) =>
        crates.Sum(crate => crate.Item.Amount * EventCropExchange.NectarFor(ItemOf(crate.Item.ItemID).Rarity));

    private void HandleOnItemChanged(InventoryCategoryType category, ID itemID, int oldAmount, int newAmount) => UpdateActionReady();

    private ItemData ItemOf(ID itemID) => dataStore.Get<ItemData>().Get(itemID);

    /// <param name="XPRewardAmount">For each crate of the initial rows.</param>
    /// <param name="FallbackRequirementItemTypes">Asked for when the event names no types.</param>
    /// <param name="FallbackRequirementItems">Asked for when the player can get too few things of those types.</param>
    /// <param name="RewardTiers">By turns, for rows without a reward of their own.</param>
    /// <param name="RequirementValueMultiplier">What a market's row asks for, against the worth of its reward.</param>
    /// <param name="InputBadLuckThreshold">
    /// A seedling that came this seldom, against how often it's needed, is in the next delivery.
    /// </param>
    public sealed record Settings(
        int XPRewardAmount,
        IReadOnlyList<ID> FallbackRequirementItemTypes,
        IReadOnlyList<ID> FallbackRequirementItems,
        IReadOnlyList<RewardTier> RewardTiers,
        float RequirementValueMultiplier,
        ID HurryItemID,
        int NumberOfHurryItemToGiveAtEventStart,
        int NumberOfHurryItemToGiveOnCrateFilled,
        int NumberOfItemsPerInputDelivery,
        int MinutesBetweenInputDeliveries,
        float EstimatedDeliveriesCollectedPerDay,
        float EstimatedTotalRewardHCValue,
        float InputBadLuckThreshold,
        ID CropOnlyStarterPackSKU);

    public sealed class Factory : Factory<ShipmentEventModel, ShipmentEventController>;
}
