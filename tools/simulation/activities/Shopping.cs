using Amberlea.Events;
using Amberlea.Shop;

namespace Amberlea.Simulation;

/// <summary>What the guests bring: Odile's parcels, the snail's lost things, and Zuduvev's market and fair.</summary>
internal sealed class Shopping(Player player) : Activity(player)
{
    private const int AMBER_FOR_LUCK = 100;
    private const int SEEDLINGS_IN_HAND = 6;
    private const double SECONDS_OF_THE_DOOR = 2;

    private static readonly ID WHISTLE = new("ITEM_HURRY_EVENT_TIMER");

    [Inject] private readonly Container _container = null!;
    [Inject] private readonly EventDirector _events = null!;
    [Inject] private readonly ShopPanelSceneController _shop = null!;
    [Inject] private readonly SnailEventSceneController _snailPanel = null!;
    [Inject] private readonly ShipmentEventPanelSceneController _stall = null!;

    public override void Play()
    {
        TakeParcel();
        if (_events.SnailEventController is { Model.FreeItemGiven: false } snail)
            Visit(snail);
        if (_events.ShipmentEventControllers.Values.FirstOrDefault() is { } shipment)
            Visit(shipment);
    }

    /// <summary>Rick's letter at once, and of the others one a day, once she has a store to spend them in.</summary>
    private void TakeParcel()
    {
        var parcels = _container.Make<ShopCatalogue>().GetAvailablePacks().SelectMany(group => group).Select(pack => pack.ID).ToList();
        var isLetter = parcels.Contains(ShopOfferController.SKU_PREMIUM_ISLAND_01);
        if (!isLetter && (!MayHaveTreat || parcels.Count == 0 || !Inventory.HasAny(new("UPGRADE_BUILDING_GARDEN"))))
            return;

        var parcel = isLetter ? ShopOfferController.SKU_PREMIUM_ISLAND_01 : parcels[Player.Luck.Next(parcels.Count)];
        Hands.GoTo(Place.Garden);
        var shelf = Hands.Await(_shop, () => Hands.TryTap("Box/Shop"));
        var card = shelf.FindAll<ShopCard>().First(card => card.SkuID == parcel);
        Hands.Tap(card.Object.FindAll<Button>().First(button => button.Object.Name == "Take").Object);
        Hands.SeeWhatHappens();
        Hands.Close(_shop);
        HaveTreat();
        Did(Deed.TakeParcel);
    }

    private void Visit(SnailEventController snail)
    {
        Hands.GoTo(Place.Garden);
        Hands.Await(_snailPanel, () => Hands.TryTap("Events/Snail"));
        Hands.Tap("Controls/Free");
        Hands.SeeWhatHappens();
        var amber = Amber;
        if (amber >= AMBER_FOR_LUCK)
            Hands.Until(() => Amber < amber, "the snail's second thing", () => Hands.TryTap("Controls/Collect"));
        Hands.Close(_snailPanel);
        Did(Deed.VisitSnail);
    }

    private void Visit(ShipmentEventController shipment)
    {
        var model = shipment.Model;
        var isNew = !model.WasFirstOpened;
        if (!isNew && !model.InputDeliveryReady && NextCrate(shipment) is null)
            return;

        Hands.GoTo(Place.Garden);
        var stall = Hands.Await(_stall, () => Hands.TryTap("Events/Shipment"));
        Hands.LookOn(SECONDS_OF_THE_DOOR);

        // At first he lets her touch nothing but a crate.
        if (isNew)
        {
            var selection = Select(stall, model.Rows[0].Requirements[0]);
            Hands.Tap(selection.FindAll<Button>().First(button => button.Object.Name == "Close").Object);
        }

        if (model.HasDeliveries)
            TakeDeliveries(shipment, stall);
        while (NextCrate(shipment) is { } crate)
        {
            Select(stall, crate);
            Hands.Tap("Buttons/Load");
            Did(model.HasDeliveries ? Deed.FillFairCrate : Deed.FillMarketCrate);
            Hands.LookOn(SECONDS_OF_THE_DOOR);
            foreach (var reward in stall.FindAll<ShipmentRewardView>().Where(reward => reward.ClaimButton.IsOn).ToList())
                Hands.Tap(reward.ClaimButton.Object);
        }

        Hands.Close(_stall);
    }

    private SceneObject Select(Scene stall, ShipmentEventModel.ItemRequirement crate)
    {
        var firstShown = _events.ShipmentEventControllers.Values.First().Model.Rows.Count - ShipmentEventController.BASE_NUMBER_ROWS;
        var row = stall.FindAll<ShipmentRowView>().First(view => view.Object.Name == $"Row {crate.RowIndex - firstShown + 1}");
        Hands.Tap(row.Object.FindAll<ShipmentItemRequirementCard>().ElementAt(crate.ColumnIndex).Button.Object);
        return stall.Find<SelectedItemRequirementPanel>()!.Object;
    }

    private void TakeDeliveries(ShipmentEventController shipment, Scene stall)
    {
        var counter = stall.Find<ShipmentDeliveryView>()!.Object;
        while (shipment.Model.InputDeliveryReady || (Inventory.HasAny(WHISTLE) && !shipment.IsHurryFree && !HoldsFairSeedlings(shipment)))
        {
            Hands.Tap(counter.At(shipment.Model.InputDeliveryReady ? "Collect" : "Whistle")!);
            Did(Deed.TakeDelivery);
            Hands.SeeWhatHappens();
        }

        if (stall.Find<MysteryBox>() is not { } box)
            return;

        Hands.Tap(box.Object);
        if (Amber >= AMBER_FOR_LUCK)
            Hands.Agree();
        Hands.SeeWhatHappens();
    }

    private bool HoldsFairSeedlings(ShipmentEventController shipment) =>
        shipment.Model.RequirementInputs!.Sum(input => Inventory.GetAmount(input.InputID)) >= SEEDLINGS_IN_HAND;

    private ShipmentEventModel.ItemRequirement? NextCrate(ShipmentEventController shipment) =>
        shipment.ActiveRow?.Requirements.Find(crate => shipment.CanCommit(crate) && Needs.Spare(crate.Item.ItemID) >= crate.Item.Amount);
}
