/*
 * Compares the picture keys that the content tables call for with those that were drawn. All lists
 * the wanted keys, table by table, each with the row that asks for it; Check reports those that
 * are missing. The key patterns here have to agree with the names the families give their
 * drawings, so a new ending must be added on both sides.
 */
using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Pictures;

/// <summary>Which pictures the game's tables ask for, so that none is missing on a screen.</summary>
public static class PictureNeeds
{
    /// <summary>
    /// Tree stages run from _stage01 to _stage05.
    /// </summary>
    private const int AGES = 5;
    private static readonly string[] SITE_ENDS = ["_01", "_02", "_03", "_active", "_inactive"];
    /// <summary>
    /// The empty ending stands for the bare stage, without a layer.
    /// </summary>
    private static readonly string[] TREE_LAYERS = ["", "_harvest", "_harvestcooldown"];

    public static void Check(ContentTree content, IReadOnlySet<string> drawn)
    {
        // Faults are collected and thrown at the end, so one run shows all missing pictures. A key
        // that several rows want is reported once, for the first of them.
        var faults = new Faults();
        var tables = ContentTables.Read(content, faults);
        foreach (var (row, key) in All(tables).DistinctBy(need => need.Key).Where(need => !drawn.Contains(need.Key)))
            faults.Add(row, $"There is no picture {key}. Add it to content/art.");
        faults.ThrowIfAny();
    }

    private static IEnumerable<(Row Row, string Key)> All(ContentTables tables)
    {
        // Empty keys are dropped here. The lambdas below can therefore return "" for a picture
        // that a row doesn't need, such as _RIGHT without a FootprintRight.
        IEnumerable<(Row, string)> Each(string table, Func<Row, IEnumerable<string>> keys) =>
            tables[table].Rows.SelectMany(row => keys(row).Where(key => key.Length > 0).Select(key => (row, key)));

        return
        [
            .. Each("items", r => [r["ID"]]),
            .. Each("bundles", r => [r["ID"]]),
            .. Each("recipes", r => [r["ID"]]),
            .. Each(
                "plants",
                r => PlantKeys(r["ID"], r["Group"]).Append(r["GrowingMoundSpriteAddressable"]).Append(r["ActiveMoundSpriteAddressable"])),
            .. Each("trees", r => TreeKeys(r["ID"]).Append(r["GrowingMoundSpriteAddressable"]).Append(r["ActiveMoundSpriteAddressable"])),
            .. Each("decorations", r => [r["ID"], r["ID"] + "_LEFT", r["FootprintRight"].Length > 0 ? r["ID"] + "_RIGHT" : ""]),
            .. Each("obstacles", r => [r["ID"], r["ID"] + "_OPEN", r["ID"] + "_FOG"]),
            .. Each("bees", r => [r["ID"], "PORTRAIT_" + r["ID"], r["PortraitAddress"], r["HUDPortraitAddress"],
                .. Enumerable.Range(1, 5).Select(rank => $"BeeRankBadge{r["Job"].ToUpperInvariant()}{rank}")]),
            .. Each("friends", r => [r["ID"], "PORTRAIT_" + r["ID"], r["ID"] + "_Full"]),
            .. Each("friend_quips", r => [r["Picture"] + "_Framed"]),
            .. Each("sites", r => [r["DisplayImageAddress"], r["LocationIcon"], .. SITE_ENDS.Select(end => r["ID"] + end)]),
            .. Each("buildings", r => [r["ID"], r["UpgradeTokenID"].Length > 0 ? r["ID"] + "_LOCKED" : "", r["OrderProfileImageAddress"]]),
            .. Each("places", PlaceKeys),
            .. Each("campaigns", r => [r["CampaignFinalReward"]]),
            .. Each("recipe_groups", r => [r["ImagePath"]]),
            .. Each("upgrade_tokens", r => [r["SpecialIconAddressable"]]),
            .. Each("discovery_tokens", r => [r["SpecialIconAddressable"]]),
            .. Each("shop_packs", r => [r["IconImagePath"], .. r.Amounts("Items").Select(entry => entry.Item)]),
            .. Each("visitor", r => [r["ID"]]),
            .. Each("visitor_quips", r => [r["Picture"] + "_Framed"]),
        ];
    }

    /// <summary>
    /// Six keys are common to all plants, and the group adds its own. A CROP called P needs P,
    /// P_Active, P_grow_1 to P_grow_4 and P_TopSoil. Any group but FLOWER and CROP falls to the
    /// last case, whose two endings are the layers that ShrubFamily draws.
    /// </summary>
    private static IEnumerable<string> PlantKeys(string id, string group) =>
    [
        id, id + "_Active", .. Enumerable.Range(1, 4).Select(stage => $"{id}_grow_{stage}"),
        .. group switch
        {
            "FLOWER" => [id + "_Active2"],
            "CROP" => [id + "_TopSoil"],
            _ => new[] { id + "_Harvest", id + "_HarvestCooldown" },
        },
    ];

    /// <summary>
    /// Only the number of DecorTokens matters, not their names: two tokens at L ask for L_HOME,
    /// L_HOME_01 and L_HOME_02. Other kinds of place need no picture of their own.
    /// </summary>
    private static IEnumerable<string> PlaceKeys(Row place) => place["Kind"] switch
    {
        "STORY" => [place["LocationID"]],
        "FRIEND" =>
            place.List("DecorTokens").Select((_, i) => $"{place["LocationID"]}_HOME_{i + 1:00}").Prepend(place["LocationID"] + "_HOME"),
        _ => [],
    };

    /// <summary>
    /// Gives 16 keys: the id itself and three layers for each of five ages, such as T_stage01,
    /// T_stage01_harvest and T_stage01_harvestcooldown.
    /// </summary>
    private static IEnumerable<string> TreeKeys(string id) =>
        Enumerable.Range(1, AGES).SelectMany(age => TREE_LAYERS.Select(layer => $"{id}_stage{age:00}{layer}")).Prepend(id);
}
