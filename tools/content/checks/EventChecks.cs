/*
 * Checks the tables behind events that come and go: shipments, the fair, the snail, rewards and
 * shop parcels. Run calls one method each for calendar, fair and parcels, then tests the reward
 * tiers, the snail and the unlock token itself. The methods share no state and only add to faults,
 * so their order decides nothing but the order of the messages.
 */
using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Checks;

/// <summary>The calendar can be held as it stands, and parcels end.</summary>
internal static class EventChecks
{
    public static void Run(ContentTables tables, Faults faults)
    {
        CheckCalendar(tables, faults);
        CheckFair(tables, faults);
        CheckParcels(tables, faults);

        var tiers = tables["reward_pool"].Rows.Select(r => r["Tier"]).ToHashSet();
        // Tier5 is tested in addition to the tiers named in the setting. A tier without rewards
        // has no row to point at, so the fault names the whole table's file.
        foreach (var tier in tables.Setting("RewardTiers").List("Value").Append("Tier5").Where(t => !tiers.Contains(t)))
            faults.Add(tables["reward_pool"].File, $"{tier} has no rewards.");

        var snail = tables["snail_event"].Rows[0];
        faults.AddIf(
            snail.List("BasePool").Length != 6 || snail.List("ItemPool").Length < 5 || snail.List("DecorationPool").Length < 5,
            snail,
            "The snail carries 6 fixed things and draws 5 of each other pool.");
        // The limit is 1440 minutes, so 1439 is the highest value that passes.
        faults.AddIf(
            tables.Setting("MinimumEventTimeInMinutes").Whole("Value") >= 24 * 60,
            tables.Setting("MinimumEventTimeInMinutes"),
            "With a day or more the snail, who stays for one day, would never come.");
        var unlock = tables.Setting("UnlockTokenID");
        faults.AddIf(tables.Held(unlock["Value"]) is null, unlock, $"{unlock["Value"]} does not exist.");
    }

    private static void CheckCalendar(ContentTables tables, Faults faults)
    {
        var length = tables.Setting("ShipmentLength");
        // Equal values pass: a shipment may end at the moment the next one begins.
        faults.AddIf(
            length.Whole("Value") > tables.Setting("ShipmentInterval").Whole("Value"),
            length,
            "A shipment must end before the next begins.");

        var fallbacks = tables.Setting("FallbackRequirementItems");
        // An unknown ID yields null, which is not greater than 0 either, so a missing item is
        // reported here as well as a worthless one.
        foreach (var id in fallbacks.List("Value").Where(id => tables["items"].Find(id)?.Number("HCValue") is not > 0))
            faults.Add(fallbacks, $"{id} needs a value, or no row could be filled up with it.");

        foreach (var reward in tables["shipments"].Rows)
            faults.AddIf(reward.Whole("HCValue") < 1, reward, "The reward needs a value: the row asks for goods to match.");
    }

    private static void CheckFair(ContentTables tables, Faults faults)
    {
        var harvest = tables["items"].Rows.Where(i => i.List("ItemTypes").Contains("FAIR_HARVEST")).ToList();
        faults.AddIf(harvest.Count < 4, tables["items"], "The fair needs four vegetables of its own.");
        foreach (var item in harvest)
        {
            // The link must hold both ways: the item's SourceIDs cell, taken whole as one ID,
            // finds the plant, and the plant's ItemPerHarvest leads back to the item. The lookup
            // has to come before the other plant tests, which use the row it found.
            faults.AddIf(!item.Flag("IsEventTransientItem") || tables["plants"].Find(item["SourceIDs"]) is not { } plant || !plant.Flag("IsEventTransientCrop") || plant["ItemPerHarvest"] != item["ID"],
                item, $"{item["ID"]} belongs to the fair and needs a plant that grows only then.");
        }
    }

    private static void CheckParcels(ContentTables tables, Faults faults)
    {
        foreach (var parcel in tables["shop_packs"].Rows)
        {
            var id = parcel["ID"];
            var isTimed = parcel["OfferDuration"].Length > 0;
            faults.AddIf(parcel["Items"].Length == 0 || parcel["Group"] is not ("1" or "2" or "3") || !id.StartsWith("amberlea_",
                StringComparison.Ordinal), parcel, $"{id} needs contents, a card (1 to 3) and a name that begins with amberlea_.");
            // A Count of "-1" sets no limit, so it needs both a duration and group 1. A timed
            // parcel in group 2 with "-1" is a fault.
            faults.AddIf(
                parcel["Count"] == "-1" && !(isTimed && parcel["Group"] == "1"),
                parcel,
                $"{id} could be taken for ever: only a timed parcel on a large card goes away when it is taken.");
            // The name parts count anywhere in the ID, and the one parcel named by the setting is
            // held to the same rule.
            faults.AddIf(
                !isTimed && (id.Contains("starter_") || id.Contains("lto_") || id == tables.Setting("CropOnlyStarterPackSKU")["Value"]),
                parcel,
                $"{id} is put on offer and needs a duration.");
        }
    }
}
