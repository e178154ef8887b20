using Amberlea.Garden;
using static Amberlea.Events.ShipmentEventModel;

namespace Amberlea.Events;

/// <summary>Queues what Zuduvev has to tell and to show.</summary>
public sealed class ShipmentDialogs(
    ModalDialogController dialogs,
    DataStore dataStore,
    GenericModalDialogSceneController genericDialog,
    EventItemFeedbackModalDialogSceneController itemFeedback,
    ShipmentMaterialStartModalDialogSceneController marketStart,
    ShipmentCropOnlyStartModalDialogSceneController fairStart,
    ShipmentEventCropHowToModalDialogSceneController fairHowTo)
{
    public const string PORTRAIT = "Zuduvev-Portrait";

    private const string START_TITLE = "SHIPMENT_EVENTSTART_TITLE_ZUDUVEV";
    private const string DELIVERY_BODY = "SHIPMENT_EVENTDELIVERY_BODY";

    public void ShowStart(ShipmentEventModel shipment, Action onAccepted)
    {
        if (shipment.EventVariation == Variation.CROP_ONLY)
        {
            List<string> seedlings = [.. SeedlingsOf(shipment)];
            Tell(new ShipmentStartModalDialog(START_TITLE, "SHIPMENT_EVENTSTART_BODY_CROPONLY", fairStart, seedlings, Answer), shipment);
        }
        else if (shipment.EventVariation == Variation.NONE)
        {
            var wanted = shipment.Rows.SelectMany(row => row.Requirements).Select(crate => crate.Item.ItemID.Value).Distinct();
            Tell(new ShipmentStartModalDialog(START_TITLE, "SHIPMENT_EVENTSTART_BODY_NOVAR", marketStart, [.. wanted], Answer), shipment);
        }

        void Answer(ModalDialogResultType result)
        {
            if (result == ModalDialogResultType.ACCEPTED)
                onAccepted();
        }
    }

    public void ShowHowTo(ShipmentEventModel shipment)
    {
        const string TITLE = "SHIPMENT_GUIDANCE_TITLE";
        const string BODY = "SHIPMENT_GUIDANCE_ALL";
        ButtonInfo[] buttons = [new("SHIPMENT_GUIDANCE_CONFIRM")];
        if (shipment.EventVariation == Variation.CROP_ONLY)
        {
            List<string> seedlings = [.. SeedlingsOf(shipment)];
            var harvests = seedlings.ConvertAll(seedling => dataStore.Get<FlowerData>().Get(new(seedling)).ItemPerHarvest!.Value);
            Tell(new ShipmentEventCropHowToModalDialog(TITLE, BODY, buttons, fairHowTo, PORTRAIT, seedlings, harvests), shipment);
        }
        else if (shipment.EventVariation == Variation.NONE)
        {
            Tell(new(TITLE, BODY, buttons, genericDialog, ImagePath: PORTRAIT), shipment);
        }
    }

    public void ShowEnd(ShipmentEventModel shipment)
    {
        if (shipment.EventVariation is not (Variation.NONE or Variation.CROP_ONLY))
            return;

        var body = shipment.HasDeliveries ? "SHIPMENT_CROPONLY_EVENTEND_BODY" : "SHIPMENT_EVENTEND_BODY";
        dialogs.Enqueue(new("SHIPMENT_EVENTEND_TITLE", body, [new("OKAY")], genericDialog, ImagePath: PORTRAIT));
    }

    public void PromiseMainReward(ShipmentEventModel shipment, ItemAmount reward) =>
        Tell(MainReward("REWARDONCOMPLETION", reward), shipment);

    public void ShowMainReward(ItemAmount reward, ModalDialogResult callback) =>
        dialogs.Enqueue(MainReward("REWARD_RECEIVED", reward) with { Callback = callback });

    /// <param name="seedlings">One by one. The dialog has no room for all of them, but for their kinds.</param>
    public void ShowDelivery(ReadOnlyItemCollection seedlings)
    {
        var kinds = seedlings.GroupBy(seedling => seedling.ItemID).Select(kind => new ItemAmount(kind.Key, kind.Sum(some => some.Amount)));
        dialogs.Enqueue(Items("SHIPMENT_EVENTDELIVERY_TITLE", DELIVERY_BODY, new([.. kinds])) with { UseUndiscoveredSprite = false });
    }

    public void ShowStartItems(ItemAmount whistles) =>
        dialogs.Enqueue(Items("SHIPMENT_CROPONLY_STARTITEMS_TITLE", "SHIPMENT_CROPONLY_STARTITEMS_BODY", new(whistles)));

    public void ShowMysteryBoxContent(ItemAmount content) =>
        dialogs.Enqueue(Items("REWARDS_COLON", "REWARDS_COLON", new(content)) with { Buttons = [new("OKAY")] });

    private static IEnumerable<string> SeedlingsOf(ShipmentEventModel shipment) =>
        (shipment.RequirementInputs ?? []).Select(input => input.InputID.Value);

    /// <summary>Shows what is of no use any more once he has left: then it goes, or never comes.</summary>
    private void Tell(ModalDialog dialog, ShipmentEventModel shipment) =>
        dialogs.Enqueue(dialog with { IsOver = () => shipment.WasCleanedUp });

    private RewardModalDialog MainReward(string titleKey, ItemAmount reward) =>
        Items(titleKey, DELIVERY_BODY, new(reward)) with { ShowFullPlant = true, UseUndiscoveredSprite = false };

    private RewardModalDialog Items(string titleKey, string bodyKey, ReadOnlyItemCollection items) =>
        new(titleKey, bodyKey, [new("TAP_TO_CONTINUE")], itemFeedback, items);
}
