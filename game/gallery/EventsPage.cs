/*
 * Shows event panels and dialogs with made-up data, one sample to a page. The scene key of each
 * sample places it below a list page, either EventsPage or DialogsPage. A panel sample builds a
 * model by hand, has a factory from the container make the event controller, sets that up, then
 * opens the panel with it and returns the panel. StallSample holds this path for both the market
 * and the fair, which differ only in event ID and goods. Dialog samples have no such path: they
 * hand a finished dialog to their base class.
 */
using Amberlea.Events;
using static Amberlea.Events.ShipmentEventModel;

namespace Amberlea.Gallery;

/// <summary>The panels of the timed events.</summary>
[Scene(LIST)]
public sealed class EventsPage() : GalleryList(LIST)
{
    /// <summary>
    /// Both the key of this page and the prefix of its samples. GalleryList finds its buttons by
    /// that prefix, so a sample has to build its key from this constant to be listed here.
    /// </summary>
    public const string LIST = KEY + "/Events";
}

[Scene(EventsPage.LIST + "/Snail")]
public sealed class SnailSample() : ScreenSample
{
    protected override async Task<SceneController> OpenAsync(Container game)
    {
        // Read once, so that the two times in the model lie exactly nine hours apart.
        var now = game.Resolve<TimeController>().Now;
        var model = new SnailEventModel(new("SNAIL_SAMPLE"), now.AddHours(9), now, freeItemGiven: false) { HasVisited = true };
        var snail = game.Resolve<SnailEventController.Factory>().Create(model);
        snail.Setup(data: null);
        var panel = game.Resolve<SnailEventSceneController>();
        await panel.OpenSceneAsync(snail);
        return panel;
    }
}

/// <summary>Zuduvev's stall with one row done and the second begun.</summary>
/// <param name="goods">What each row asks for.</param>
public abstract class StallSample(string eventID, params IReadOnlyList<string> goods) : ScreenSample($"{goods[1]}:5", $"{goods[2]}:1")
{
    /// <summary>
    /// One reward for each row, so the length of this array sets the number of rows, here four.
    /// Each entry is an item ID, a colon and an amount, as ItemAmount.Parse reads it.
    /// </summary>
    private static readonly string[] REWARDS = ["ITEM_001:6", "ITEM_FAST_NECTAR:3", "ITEM_HC:22", "DECORATION_012:1"];

    protected override async Task<SceneController> OpenAsync(Container game)
    {
        var store = game.Resolve<DataStore>();
        // Searches the shipment events of all groups. First throws if none has the ID, so the ID
        // that a subclass passes must exist in EventGroupData.
        var data = store.Get<EventGroupData>().Items.SelectMany(group => group.ShipmentEvents).First(e => e.EventID == eventID);
        var model = new ShipmentEventModel(eventGroupID: null, data.EventID, game.Resolve<TimeController>().Now.AddHours(50))
        {
            Rows = [.. REWARDS.Select(RowFor)],
            WasFirstOpened = true,
            EventStarterShopPackAdded = true,
        };
        // Only the first of the goods decides: if it is a transient event item, the whole stall
        // becomes crop-only. The list then holds all the goods, so each of them needs at least one
        // source ID for the inputs below.
        if (goods.Select(id => store.Get<ItemData>().Get(new(id))).ToList() is [{ IsEventTransientItem: true }, ..] harvest)
        {
            (model.EventVariation, model.InputDeliveryReady) = (Variation.CROP_ONLY, true);
            model.RequirementInputs = harvest.ConvertAll(item => new RequirementInput(item.SourceIDs![0], item.HCValue));
        }

        var shipment = game.Resolve<ShipmentEventController.Factory>().Create(model);
        // The controller gets its event data before the panel is opened with it.
        shipment.Setup(data);
        var panel = game.Resolve<ShipmentEventPanelSceneController>();
        await panel.OpenMenuAsync(shipment);
        return panel;
    }

    /// <summary>
    /// Select passes the index of the reward as the row. Amounts fall by one per column, so four
    /// goods ask for 5, 4, 3 and 2. Row 0 is satisfied throughout and its reward given; in row 1
    /// only column 0 is done. The class hands its base 5 of goods[1] and 1 of goods[2], against the
    /// 4 and 3 that the row asks for, so at least three goods are needed.
    /// </summary>
    private Row RowFor(string reward, int row) => new(
        [
            .. goods.Select((id, column) => new ItemRequirement(new(new(id), 5 - column))
            {
                RowIndex = row,
                ColumnIndex = column,
                IsSatisfied = row == 0 || (row, column) == (1, 0),
            }),
        ],
        new(ItemAmount.Parse(reward), hcValue: 20, wasGiven: row == 0));
}

[Scene(EventsPage.LIST + "/Market")]
public sealed class MarketSample() : StallSample("SHIPMENT_MARKET_20261225", "ITEM_101", "ITEM_103", "ITEM_002", "ITEM_401");

[Scene(EventsPage.LIST + "/Fair")]
public sealed class FairSample() : StallSample("SHIPMENT_FAIR_20270108", "ITEM_201", "ITEM_202", "ITEM_203", "ITEM_204");

/// <summary>
/// Names the same four goods as MarketSample, in the same order.
/// </summary>
[Scene(DialogsPage.LIST + "/Event start")]
public sealed class EventStartSample() : DialogSample(new ShipmentStartModalDialog(
    "SHIPMENT_EVENTSTART_TITLE_ZUDUVEV",
    "SHIPMENT_EVENTSTART_BODY_NOVAR",
    new ShipmentMaterialStartModalDialogSceneController(),
    ["ITEM_101", "ITEM_103", "ITEM_002", "ITEM_401"]));

[Scene(DialogsPage.LIST + "/Fair start")]
public sealed class FairStartSample() : DialogSample(new ShipmentStartModalDialog(
    "SHIPMENT_EVENTSTART_TITLE_ZUDUVEV",
    "SHIPMENT_EVENTSTART_BODY_CROPONLY",
    new ShipmentCropOnlyStartModalDialogSceneController(),
    ["FLOWER_201", "FLOWER_202", "FLOWER_203", "FLOWER_204"]));

/// <summary>
/// The flowers and the items run from 201 to 204 in the same order, so equal positions in the two
/// lists carry equal numbers.
/// </summary>
[Scene(DialogsPage.LIST + "/Fair guide")]
public sealed class FairGuideSample() : DialogSample(new ShipmentEventCropHowToModalDialog(
    "SHIPMENT_GUIDANCE_TITLE",
    "SHIPMENT_GUIDANCE_ALL",
    Continue,
    new ShipmentEventCropHowToModalDialogSceneController(),
    ShipmentDialogs.PORTRAIT,
    ["FLOWER_201", "FLOWER_202", "FLOWER_203", "FLOWER_204"],
    ["ITEM_201", "ITEM_202", "ITEM_203", "ITEM_204"]));

[Scene(DialogsPage.LIST + "/Snail guide")]
public sealed class SnailGuideSample() : DialogSample(new(
    "ITEMSNAIL_SUBTITLE", "ITEMSNAIL_HOWTO", Continue, new SnailEventHowToModalDialogSceneController()));

[Scene(DialogsPage.LIST + "/Event items")]
public sealed class EventItemsSample() : DialogSample(new RewardModalDialog(
    "SHIPMENT_EVENTDELIVERY_TITLE",
    BodyKey: "",
    [new("TAP_TO_CONTINUE")],
    new EventItemFeedbackModalDialogSceneController(),
    Items("FLOWER_201:1", "FLOWER_202:1", "FLOWER_204:2"),
    UseUndiscoveredSprite: false));

[Scene(DialogsPage.LIST + "/Mystery box")]
public sealed class MysteryBoxSample() : DialogSample(new MysteryBoxModalDialog(new MysteryBoxModalDialogSceneController(), HCCost: 10));

[Scene(DialogsPage.LIST + "/End offer")]
public sealed class EndOfferSample() : DialogSample(new EventEndOfferModalDialog(
    "SHIPMENT_EVENTEND_TITLE_ZUDUVEV",
    "EVENTENDOFFER_BODY_SHIPMENT",
    Buttons: [],
    new EventEndOfferModalDialogSceneController(),
    Items("ITEM_FAST_NECTAR:3", "ITEM_036:4", "FLOWER_010:1"),
    HCCost: 38));
