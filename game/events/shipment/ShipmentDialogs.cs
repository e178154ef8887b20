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
            dialogs.Enqueue(new ShipmentStartModalDialog(START_TITLE, "SHIPMENT_EVENTSTART_BODY_CROPONLY", fairStart, seedlings, Answer));
        }
        else if (shipment.EventVariation == Variation.NONE)
        {
            var wanted = shipment.Rows.SelectMany(row => row.Requirements).Select(crate => crate.Item.ItemID.Value).Distinct();
            dialogs.Enqueue(new ShipmentStartModalDialog(START_TITLE, "SHIPMENT_EVENTSTART_BODY_NOVAR", marketStart, [.. wanted], Answer));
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
            dialogs.Enqueue(new ShipmentEventCropHowToModalDialog(TITLE, BODY, buttons, fairHowTo, PORTRAIT, seedlings, harvests));
        }
        else if (shipment.EventVariation == Variation.NONE)
        {
            dialogs.Enqueue(new(TITLE, BODY, buttons, genericDialog, ImagePath: PORTRAIT));
        }
    }

    public void ShowEnd(ShipmentEventModel shipment)
    {
        if (shipment.EventVariation is not (Variation.NONE or Variation.CROP_ONLY))
            return;

        var body = shipment.HasDeliveries ? "SHIPMENT_CROPONLY_EVENTEND_BODY" : "SHIPMENT_EVENTEND_BODY";
        dialogs.Enqueue(new("SHIPMENT_EVENTEND_TITLE", body, [new("OKAY")], genericDialog, ImagePath: PORTRAIT));
    }

    public void ShowMainReward(string titleKey, ItemAmount reward, ModalDialogResult? callback = null) =>
        dialogs.Enqueue(Items(titleKey, DELIVERY_BODY, new(reward)) with
        {
            Callback = callback,
            ShowFullPlant = true,
            UseUndiscoveredSprite = false,
        });

    public void ShowDelivery(ReadOnlyItemCollection seedlings) =>
        dialogs.Enqueue(Items("SHIPMENT_EVENTDELIVERY_TITLE", DELIVERY_BODY, seedlings) with { UseUndiscoveredSprite = false });

    public void ShowStartItems(ItemAmount whistles) =>
        dialogs.Enqueue(Items("SHIPMENT_CROPONLY_STARTITEMS_TITLE", "SHIPMENT_CROPONLY_STARTITEMS_BODY", new(whistles)));

    public void ShowMysteryBoxContent(ItemAmount content) =>
        dialogs.Enqueue(Items("REWARDS_COLON", "REWARDS_COLON", new(content)) with { Buttons = [new("OKAY")] });

    private static IEnumerable<string> SeedlingsOf(ShipmentEventModel shipment) =>
        (shipment.RequirementInputs ?? []).Select(input => input.InputID.Value);

    private RewardModalDialog Items(string titleKey, string bodyKey, ReadOnlyItemCollection items) =>
        new(titleKey, bodyKey, [new("TAP_TO_CONTINUE")], itemFeedback, items);
}
