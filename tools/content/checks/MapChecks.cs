/*
 * Checks the map: how campaigns open, what trips cost and give, where places lie, and what sites
 * and buildings ask for. Run calls one method for each subject; they share no state and only add
 * to faults. FogCells is the exception, as it turns a section's text into cells for CheckPlaces
 * and throws when the text is malformed. Lookups such as tables["stories"][story] count on
 * ContentChecks, which runs the reference checks first and stops if they find anything.
 */
using System.Globalization;
using Amberlea.ContentBuild.Tables;
using Engine;

namespace Amberlea.ContentBuild.Checks;

/// <summary>Every story begins somewhere, happens somewhere and pays what the map can show; every house stands in its quarter.</summary>
internal static class MapChecks
{
    private static readonly string[] GRADES = ["Easy", "Medium", "Hard"];

    public static void Run(ContentTables tables, Faults faults)
    {
        CheckBeginnings(tables, faults);
        CheckPrizes(tables, faults);
        CheckStories(tables, faults);
        CheckPlaces(tables, faults);
        CheckSites(tables, faults);
        CheckBuildings(tables, faults);
    }

    /// <summary>Fog cells are written "-2..4,-14..-8".</summary>
    public static IEnumerable<Vector2Int> FogCells(Row section)
    {
        // Both separators are cut in one go, so "-2..4,-14..-8" becomes -2, 4, -14, -8: left,
        // right, bottom, top.
        var ends = section["FogCells"].Split([",", ".."], StringSplitOptions.None).Select(n => int.Parse(n, CultureInfo.InvariantCulture));
        if (ends.ToArray() is not [var left, var right, var bottom, var top] || right < left || top < bottom)
            throw new ContentException(section.Place, "FogCells needs two rising ranges, such as -2..4,-14..-8.");

        // Both ends belong to the range, hence the + 1. The example above gives 7 columns and 7
        // rows, 49 cells. As the method has no yield, a bad range throws at the call and not when
        // the cells are first read.
        return Enumerable.Range(bottom, top - bottom + 1).SelectMany(
            y => Enumerable.Range(left, right - left + 1).Select(x => new Vector2Int(x, y)));
    }

    private static void CheckBeginnings(ContentTables tables, Faults faults)
    {
        // Gathers every mention of a campaign as something that opens, from sections, finished
        // campaigns and friend levels, and counts them by ID.
        var beginnings = tables["sections"].Rows.SelectMany(s => s.List("Campaigns"))
            .Concat(tables["campaigns"].Rows.SelectMany(c => c.List("CampaignsOnComplete")))
            .Concat(tables["friend_levels"].Rows.SelectMany(l => l.List("PostCutsceneCampaignID")))
            .Append("C_CLEARFOG_E001") // begins with level 1
            .CountBy(id => id).ToDictionary();
        // A campaign that nothing opens is missing from the counts and reads as 0, so both 0 and 2
        // are reported.
        foreach (var campaign in tables["campaigns"].Rows)
            faults.AddIf(
                beginnings.GetValueOrDefault(campaign["ID"]) != 1,
                campaign,
                $"{beginnings.GetValueOrDefault(campaign["ID"])} things open {campaign["ID"]}; it must be one.");
    }

    /// <summary>Each trip of a campaign shows what waits at the end.</summary>
    private static void CheckPrizes(ContentTables tables, Faults faults)
    {
        // The last trip is left out because it is the one that may give the final reward.
        foreach (var campaign in tables["campaigns"].Rows)
            faults.AddIf(
                campaign.List("ExpeditionList").SkipLast(1).SelectMany(story => tables["stories"][story].Amounts("RewardItems"))
                    .Any(reward => reward.Item == campaign["CampaignFinalReward"]),
                campaign,
                $"{campaign["CampaignFinalReward"]} comes before the end of {campaign["ID"]}.");
    }

    private static void CheckStories(ContentTables tables, Faults faults)
    {
        var slots = tables.Setting("ExpeditionPanelRewardSlots").Whole("Value");
        var alone = tables.Setting("StartingExplorerBeePower").Whole("Value");
        // Four steps lead from rank 1 to rank 5. With a starting power of 10 and 5 more per rank,
        // the best explorer would have 30.
        var best = alone + (4 * tables.Setting("ExtraExplorerBeePowerPerRank").Whole("Value"));
        // One entry per mention, so a story listed twice in the same campaign shows up twice.
        var listed = tables["campaigns"].Rows.SelectMany(c => c.List("ExpeditionList").Select(e => (Story: e, Campaign: c["ID"])))
            .ToLookup(l => l.Story, l => l.Campaign);
        foreach (var story in tables["stories"].Rows)
        {
            var (id, place) = (story["ID"], story["LocationID"]);
            var rewards = story.Amounts("RewardItems").Select(a => a.Item).ToList();
            var discoveries = rewards.Where(tables["discovery_tokens"].Has).ToList();
            var rebuilt = rewards.Where(r => tables["upgrade_tokens"].Find(r)?["UpgradeSequenceType"] == "OVERWORLD_REBUILD").ToList();
            // A trip may mend the place itself or one of its decorations. If the place is unknown,
            // only the token UPGRADE_ with its ID is left.
            var mendable = (tables["places"].Find(place)?.List("DecorTokens") ?? []).Append($"UPGRADE_{place}");
            // The list must hold the story's own campaign and nothing more. A story listed nowhere
            // gives an empty list and fails too.
            faults.AddIf(
                !listed[id].SequenceEqual([story["Campaign"]]),
                story,
                $"{id} belongs to {story["Campaign"]}, but is listed in: {string.Join(", ", listed[id])}.");
            faults.AddIf(rewards.Count > slots, story, $"The map can only show {slots} rewards.");
            faults.AddIf(
                discoveries.Count > 1
                    || (discoveries.Count == 1 && rewards.Any(r => r.StartsWith("UPGRADE_CLEARFOG", StringComparison.Ordinal))),
                story, "One trip makes one discovery, and none when it clears fog.");
            // A discovery has to carry the ID of the trip's own place. Of the upgrade tokens, only
            // those of the type OVERWORLD_REBUILD are tied to the place.
            faults.AddIf(
                discoveries.Any(d => d != $"DISCOVERY_{place}") || rebuilt.Except(mendable).Any(),
                story,
                $"What is found or mended must lie at {place}, where the trip goes.");
            // Read it as (type is DISCOVERY) != (something is discovered): a fault when one holds
            // without the other.
            faults.AddIf(
                story["ExpeditionType"] == "DISCOVERY" != (discoveries.Count > 0),
                story,
                "A trip is a DISCOVERY exactly when it discovers something.");
            // The hardest trip allowed is one for two explorers of the highest rank and one new
            // one. With powers of 30 and 10 that is 70.
            faults.AddIf(
                story.Whole("ExpeditionTime") < 1 || story.Whole("BeePower") < 1 || story.Whole("BeePower") > (2 * best) + alone,
                story,
                "The trip takes no time, or is too hard for anybody.");
            // A trip that fails would lose the only copy of such a thing, so the power asked for
            // may not exceed that of one new explorer.
            faults.AddIf(
                story.Amounts("RequiredItems").Any(a => a.Item.StartsWith("SPECIAL_", StringComparison.Ordinal))
                    && story.Whole("BeePower") > alone,
                story, "The trip uses up a thing that exists once, so one new explorer must be sure to manage it.");
        }
    }

    private static void CheckPlaces(ContentTables tables, Faults faults)
    {
        var places = tables["places"];
        var taken = new HashSet<Vector2Int>();
        foreach (var place in places.Rows)
        {
            var id = place["LocationID"];
            var cell = new Vector2Int(place.Whole("CellX"), place.Whole("CellY"));
            // Add returns false when the cell is already taken, so the later of two places is the
            // one reported.
            faults.AddIf(!taken.Add(cell), place, $"{id} stands on another place.");
            var around = tables["sections"].Rows.Where(s => FogCells(s).Contains(cell)).Select(s => s["ID"]).ToList();
            // A place where the fog of two sections overlaps must name both, in the order of the
            // sections table.
            faults.AddIf(
                !around.SequenceEqual(place.List("Section")),
                place,
                $"{id} belongs to \"{place["Section"]}\", but lies in \"{string.Join(", ", around)}\".");
            var thing = tables["buildings"].Find(id) ?? tables["sites"].Find(id) ?? tables["friends"].Find(id);
            // Places that are no building, site or friend, such as fog markers, have no second
            // token to compare and pass.
            faults.AddIf(
                thing is not null && thing["RequiredDiscoverTokenID"] != place["RequiredDiscoverTokenID"],
                place,
                $"{id} has another discovery token in {thing?.Table.File}.");
        }

        foreach (var section in tables["sections"].Rows)
        {
            faults.AddIf(!places.Has($"{section["ID"]}_Marker_FOG"), section, $"{section["ID"]} has no place for its fog marker.");
            // The whole Section cell is compared, so a place that names two sections fails here
            // for either of them. A missing place gives null and fails as well.
            foreach (var id in section.List("Buildings").Concat(section.List("ForestFriends")).Concat(section.List("ExpeditionSites")))
                faults.AddIf(places.Find(id)?["Section"] != section["ID"], section, $"{id} has no place in {section["ID"]}.");
        }
    }

    private static void CheckSites(ContentTables tables, Faults faults)
    {
        foreach (var site in tables["sites"].Rows)
        {
            var levels = tables["site_levels"].Rows.Where(l => l["SiteID"] == site["ID"]).ToList();
            // The levels count in the order of their rows: two with a real number of expeditions,
            // then -1.
            faults.AddIf(
                levels.Select(l => l.Whole("ExpeditionsRequired")).ToList() is not [> 0, > 0, -1],
                site,
                $"{site["ID"]} needs three levels, the third without end (-1).");
            foreach (var level in levels)
                faults.AddIf(
                    level.Whole("BeePowerBonus") < level.Whole("BeePower") || level["BonusItems"].Length == 0,
                    level,
                    "The bonus needs a reward, and at least the power of the trip.");
        }
    }

    private static void CheckBuildings(ContentTables tables, Faults faults)
    {
        // What a player can have by then, cheap enough for an easy order.
        string[] firstThings = ["ITEM_101", "ITEM_102", "ITEM_124", "ITEM_002", "ITEM_003"];
        // An item dearer than 3 is dropped along with its types, so raising a price here can make
        // a building below fail.
        var firstTypes = firstThings.Select(i => tables["items"][i]).Where(i => i.Number("HCValue") <= 3)
            .SelectMany(i => i.List("ItemTypes")).ToHashSet();
        var neighbours = 0;
        foreach (var building in tables["buildings"].Rows)
        {
            var (id, token) = (building["ID"], building["UpgradeTokenID"]);
            faults.AddIf(token.Length > 0 && token != $"UPGRADE_{id}", building, $"The token of {id} must be called UPGRADE_{id}.");
            // Only buildings with a token have to be rebuilt, and those with the flag set are
            // excused from price and reward.
            faults.AddIf(
                token.Length > 0 && !building.Flag("RebuildViaCamapign")
                    && (building["RebuildCost"].Length == 0 || building["RebuildReward"].Length == 0),
                building, $"To rebuild {id} needs a price and a reward.");
            // A building that asks for nothing needs no order rewards and does not count as a
            // neighbour.
            if (building["OrderItemTypes"].Length == 0)
                continue;

            faults.AddIf(
                GRADES.Any(grade => building[$"OrderRewards{grade}"].Length == 0),
                building,
                $"{id} asks for things and needs rewards for easy, medium and hard orders.");
            // Only buildings without a token, in one of the first two quarters, can give orders
            // from the start. The rest must neither be counted nor be held to the first things.
            if (token.Length > 0 || tables["places"].Find(id)?["Section"] is not ("S01" or "S02"))
                continue;

            neighbours++;
            // One matching item type is enough; the others may ask for things that come later.
            faults.AddIf(
                !building.List("OrderItemTypes").Any(firstTypes.Contains),
                building,
                $"{id} is there from the start, but asks for nothing that a player can have by then.");
        }

        faults.AddIf(
            neighbours < 5,
            tables["buildings"],
            "The notice board needs five neighbours who live in the first two quarters from the start.");
    }
}
