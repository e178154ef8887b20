/*
 * Checks that the levels are complete and that the scripted opening of the game can be played with
 * what the tables give. Run tests the level list first, then passes the same rows to the garden,
 * hive and map checks, which pick levels by position: levels[3] is the row LEVEL_003. CheckHints
 * stands apart and follows the hints to the stories that should fulfil them. The small methods at
 * the end work out what a bundle, reward or recipe holds.
 */
using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Checks;

/// <summary>Levels have no gap and an end, and the guided first half hour finds all that it counts on.</summary>
internal static class FirstStepsChecks
{
    private static readonly string[] FIRST_STORIES = ["C001", "C002", "C003", "C003A", "C004", "C005", "C005A"];
    /// <summary>
    /// These are prefixes, so C_CLEARFOG covers C_CLEARFOG_E001 too, while the names in
    /// FIRST_STORIES must match in full.
    /// </summary>
    private static readonly string[] FIRST_KINDS = ["C_CLEARFOG", "C_DISCOVER", "C_FRIEND_001"];

    public static void Run(ContentTables tables, Faults faults)
    {
        var levels = tables["levels"].Rows;
        var dust = levels.Select(l => l.Whole("XPToLevelUp")).ToList();
        // The rows must stand in rising order without a gap, since both the checks below and the
        // list dust go by position and not by ID.
        for (var i = 0; i < levels.Count; i++)
            faults.AddIf(
                levels[i]["ID"] != $"LEVEL_{i:000}" || dust[i] < 1,
                levels[i],
                $"Here LEVEL_{i:000} is due, with at least one star dust to leave it.");
        // The last level ends the list by costing a million or more.
        faults.AddIf(dust[^1] < 1000000, levels[^1], "The last level can be left, but nothing follows it.");

        CheckGarden(tables, faults, levels, dust);
        CheckHive(tables, faults, levels);
        CheckMap(tables, faults, levels);
        CheckHints(tables, faults);
    }

    private static void CheckGarden(ContentTables tables, Faults faults, IReadOnlyList<Row> levels, List<int> dust)
    {
        var garden = new StartingGarden(tables, faults);
        var young = garden.Young.ToList();
        // The pattern matches only a list of exactly one plant and names it, so IsOpen and the
        // step count are tried only when there is one to ask about. No young plant, or two of
        // them, is a fault at once.
        faults.AddIf(
            young is not [{ Kind: var first } only] || !garden.IsOpen(only) || first["NurtureSteps"] != "2",
            tables["garden_cells"],
            "The start needs one young flower that can be reached and takes two visits.");

        faults.AddIf(dust[0] > 2, levels[0], "Level 1 must come with the first two star dust.");
        faults.AddIf(dust[0] + dust[1] > 4, levels[1], "Level 2 must come with the first nectar.");
        // XPToLevelUp is the cost of a single level, so the costs are added up. Costs of 2, 2 and
        // 9 just pass the three limits: 2, then 4, then 13.
        faults.AddIf(dust[..3].Sum() > 4 + 2 + 7, levels[2], "Level 3 must come with the second nectar.");
        faults.AddIf(dust[3] > 17, levels[3], "Level 4 may cost 17 star dust at most.");

        // These are the rewards of LEVEL_001 and LEVEL_002; row 0 is skipped.
        var gifts = levels.Skip(1).Take(2).SelectMany(l => l.Amounts("RewardItems")).ToList();
        var seedlings = gifts.Select(g => (Plant: tables["plants"].Find(g.Item), g.Amount)).Where(s => s.Plant is not null).ToList();
        // Visits are steps times amount. Two seedlings of two steps make 4 and pass; one of two
        // steps and one of a single step make 3 and fail, though there are two of them.
        faults.AddIf(
            seedlings.Sum(s => s.Amount) < 2 || seedlings.Any(s => s.Plant!["Group"] == "SHRUB")
                || seedlings.Sum(s => s.Plant!.Whole("NurtureSteps") * s.Amount) < 4,
            levels[2], "By level 2 the player needs two seedlings with four visits in them.");
        // Kinds are counted once each, however many are given. With one young flower at the start,
        // the gifts must add three further kinds.
        var kinds = young.Select(t => t.Kind["ID"])
            .Concat(gifts.Select(g => g.Item).Where(i => tables.KindOf(i) is "plants" or "decorations")).ToHashSet();
        faults.AddIf(!kinds.Contains("FLOWER_001"), levels[2], "The daisy must grow before the hive is mended.");
        faults.AddIf(
            kinds.Count < 4,
            levels[2],
            "Within the first minutes the player must know four kinds of plants and ornaments, or the save counts as broken.");

        var reachable = garden.Obstacles.Where(garden.IsOpen).Select(t => (t.Kind, Cost: t.Kind.Amounts("HarvestCost")))
            .Where(o => o.Cost.Any(c => c.Item == "ITEM_035")).ToList();
        // Any open obstacle that asks for ITEM_035 must cost exactly one of it and nothing else,
        // and be gone after one harvest. Otherwise the player could spend the only pair and still
        // have the obstacle there.
        faults.AddIf(
            reachable.Count == 0 || reachable.Any(o => o.Cost is not [("ITEM_035", 1)] || o.Kind["NumHarvests"] != "1"),
            tables["garden_cells"],
            "The first pair of shears must clear whatever it is used on.");
    }

    private static void CheckHive(ContentTables tables, Faults faults, IReadOnlyList<Row> levels)
    {
        var repair = tables["recipes"]["RESEARCH_HIVE_001"];
        faults.AddIf(
            !Gives(levels[3], "BEE_CRAFTER_01") || !Gives(levels[3], "RESEARCH_HIVE_001"),
            levels[3],
            "Level 3 brings Professor Quill and the plan to mend the hive.");
        faults.AddIf(
            Nectar(repair) > 7 || repair["ResultID"] != "UPGRADE_HIVE_001", repair, "The hive is mended for seven nectar at most.");

        var bundles = tables["bundles"];
        // Least counts the worst draw, so luck cannot leave the player with fewer than three.
        foreach (var (bundle, item) in new[] { ("BUNDLE_SEEDS_TUTORIAL", "ITEM_FLOWER_COMMONa"), ("BUNDLE_SEEDS", "ITEM_FLOWER_COMMONa"),
            ("BUNDLE_HONEY", "ITEM_002b") })
            faults.AddIf(Least(bundles[bundle], item) < 3, bundles[bundle], $"The first bundles must hold three {item} in any case.");

        // With one honey merge only, the second would use up the seeds, and nobody would be shown how to collect a seedling.
        faults.AddIf(
            Least(bundles["BUNDLE_HONEY"], "ITEM_002c") < 2, bundles["BUNDLE_HONEY"], "The first honey must merge twice in any case.");

        // The reverse of Least: the largest amount of each selection, whatever the item, plus a
        // fixed 7. Largest amounts of 3, 2 and 2 would need 14 cells in the first section of the
        // merge table.
        var most = Selections(bundles["BUNDLE_HONEY"]).Sum(s => s.Count == 0 ? 0 : s.Max(entry => entry.Amount)) + 7;
        faults.AddIf(
            most > tables["merge_cells"].Rows.Count(c => c["Section"] == "UPGRADE_HIVE_001"),
            bundles["BUNDLE_HONEY"],
            "The first bundles do not fit on the merge table.");
        foreach (var plant in tables["plants"].Rows
            .Where(p => p["Group"] == "CROP" && p["Rarity"] == "Common" && !p.Flag("IsEventTransientCrop")))
            faults.AddIf(plant.Whole("NurtureSteps") < 2, plant, "The first vegetables need two visits.");
    }

    private static void CheckMap(ContentTables tables, Faults faults, IReadOnlyList<Row> levels)
    {
        var alone = tables.Setting("StartingExplorerBeePower").Whole("Value");
        var lantern = tables["recipes"]["RESEARCH_CLEARFOG_001"];
        faults.AddIf(
            !Gives(levels[4], "BEE_EXPLORER_01") || !Gives(levels[4], "RESEARCH_CLEARFOG_001"),
            levels[4],
            "Level 4 brings Vivian and the plan for the first lantern.");
        faults.AddIf(
            Nectar(lantern) > 3 || !lantern.Flag("IsOneOff") || lantern.Amounts("RequiredItems").Count != 1,
            lantern,
            "The first lantern costs three nectar at most and nothing else, and is built once.");
        // One explorer with the starting power must manage these trips alone; a BeePower equal to
        // it still passes.
        foreach (var story in tables["stories"].Rows.Where(s => IsForOne(s["Campaign"])))
            faults.AddIf(story.Whole("BeePower") > alone, story, "Before the second explorer comes, one must be enough for everything.");
        // The margin is strict: if one explorer had a power of 20, a BeePower of 30 would fail and
        // 31 would pass.
        faults.AddIf(
            tables["stories"]["C006A_E001"].Whole("BeePower") <= alone + 10,
            tables["stories"]["C006A_E001"],
            "The heavy door must need two explorers.");

        var board = tables["buildings"]["BUILDING_NOTICEBOARD"];
        faults.AddIf(board.Amounts("RebuildCost") is not [("ITEM_023", 4)], board, "The notice board costs four timber.");

        static bool IsForOne(string campaign) => FIRST_STORIES.Contains(campaign)
            || FIRST_KINDS.Any(start => campaign.StartsWith(start, StringComparison.Ordinal));
    }

    private static void CheckHints(ContentTables tables, Faults faults)
    {
        var hints = tables["hints"].Rows;
        // The rows must also stand in this order, from 0 to 31, because the two sequences are
        // compared place by place.
        faults.AddIf(
            !hints.Select(h => h.Whole("Index")).SequenceEqual(Enumerable.Range(0, 32)),
            tables["hints"],
            "There are 32 hints, counted from 0.");
        foreach (var hint in hints)
        {
            // IDs that are no story find nothing and drop out here. The loop below still demands
            // that they exist somewhere.
            var sources = hint.List("ComesFrom").Select(tables["stories"].Find).OfType<Row>().ToList();
            foreach (var id in hint.List("DoneWhen").Concat(hint.List("ComesFrom")))
                faults.AddIf(
                    tables.Held(id) is null && !tables["stories"].Has(id) && !tables["sites"].Has(id) && !tables["buildings"].Has(id),
                    hint,
                    $"{id} does not exist.");
            // Only for these four kinds must a story named in ComesFrom give the thing itself. If
            // ComesFrom names no story at all, sources is empty and the hint is reported.
            foreach (var id in hint.List("DoneWhen")
                .Where(id => tables.KindOf(id) is "upgrade_tokens" or "discovery_tokens" or "bees" or "recipes"))
                faults.AddIf(!sources.Any(s => Gives(s, id)), hint, $"{hint["ComesFrom"]} does not give {id}.");
        }
    }

    private static IEnumerable<IReadOnlyList<(string Item, int Amount)>> Selections(Row bundle) =>
        Enumerable.Range(1, 3).Select(i => bundle.Amounts($"ItemSelection{i}"));

    /// <summary>
    /// One entry of each selection is taken to be drawn, so a selection counts only if all its
    /// entries are the wanted item. Entries of 2 and 3 of it give 2; 2 of it beside 1 of another
    /// give 0. An empty selection is caught first, because Min throws on an empty sequence.
    /// </summary>
    private static int Least(Row bundle, string item) =>
        Selections(bundle).Sum(s => s.Count == 0 ? 0 : s.Min(entry => entry.Item == item ? entry.Amount : 0));

    private static bool Gives(Row row, string item) => row.Amounts("RewardItems").Any(a => a.Item == item);

    private static int Nectar(Row recipe) => recipe.Amounts("RequiredItems").Where(a => a.Item == "ITEM_NECTAR").Sum(a => a.Amount);
}
