/*
 * Checks the ranks and chores of bees for gaps, repeats and chores that could not be finished. Run
 * groups both tables by BeeID, tests the ranks and the chore list of a bee, then hands its chores
 * one by one to the local function Check with the prefixes that its job allows. Check reads
 * endsOneDay and the tables from Run, and what they find goes to faults.
 */
using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Checks;

/// <summary>Every bee has five ranks, and chores that can be done whenever they come up.</summary>
internal static class BeeChecks
{
    private static readonly string[] CHORES =
    [
        "NURTURE_FLOWER", "REFRESH_FLOWER", "NURTURE_SHRUB", "HARVEST_SHRUB", "NURTURE_CROP", "HARVEST_CROP", "NURTURE_TREE",
        "HARVEST_TREE",
        "CLEAR_WEED", "CLEAR_MINE", "CLEAR_MINE_LOG", "CLEAR_MINE_OVERGROWTH", "CLEAR_MINE_ROCK", "COMPLETE_EXPEDITION", "TRAVEL_TIME",
        "COMPLETE_RESEARCH", "CRAFT_ITEM", "MERGE_ITEM", "PERFECT_MERGE_ITEM",
    ];

    private static readonly string[] DETAILS = ["COMMON", "UNCOMMON", "RARE", "EPIC", "LEGENDARY", "STORY", "DISCOVERY", "SITE"];

    /// <summary>
    /// These are prefixes of chore names, not whole names. "MERGE" does not cover
    /// PERFECT_MERGE_ITEM, so "PERFECT" stands beside it.
    /// </summary>
    private static readonly Dictionary<string, string[]> WORK_OF = new()
    {
        ["Gardener"] = ["NURTURE", "REFRESH", "HARVEST", "CLEAR"],
        ["Explorer"] = ["COMPLETE_EXPEDITION", "TRAVEL"],
        ["Crafter"] = ["CRAFT", "COMPLETE_RESEARCH", "MERGE", "PERFECT"],
    };

    public static void Run(ContentTables tables, Faults faults)
    {
        var ranks = tables["bee_ranks"].Rows.ToLookup(rank => rank["BeeID"], rank => rank["Rank"]);
        var chores = tables["bee_chores"].Rows.ToLookup(chore => chore["BeeID"]);
        // The supply of chores that run out, by exact name: CLEAR_MINE here says nothing about
        // CLEAR_MINE_ROCK. Research is counted from the recipes, the others are fixed.
        var endsOneDay = new Dictionary<string, int>
        {
            ["COMPLETE_RESEARCH"] = tables["recipes"].Rows.Count(r => r["Group"] == "RECIPEGROUP_RESEARCH"),
            ["CLEAR_MINE_OVERGROWTH"] = 30,
            ["CLEAR_MINE"] = 60,
            ["NURTURE_FLOWER"] = 20,
        };
        foreach (var bee in tables["bees"].Rows)
        {
            var id = bee["ID"];
            faults.AddIf(!ranks[id].SequenceEqual(["1", "2", "3", "4", "5"]), bee, $"{id} needs the ranks 1 to 5.");
            // The last rank is left out, so it may have no chores. Any that it has still go
            // through Check below.
            foreach (var rank in ranks[id].SkipLast(1))
            {
                var list = chores[id].Where(c => c["Rank"] == rank).Select(c => (c["ChoreID"], c["DetailArg"])).ToList();
                // A repeat is the same ChoreID with the same DetailArg; one chore with two
                // different details is fine.
                faults.AddIf(
                    list.Count == 0 || list.Distinct().Count() < list.Count,
                    bee,
                    $"{id} has no chores for rank {rank}, or one of them twice.");
            }

            foreach (var chore in chores[id])
                Check(chore, WORK_OF[bee["Job"]]);
        }

        void Check(Row chore, string[] work)
        {
            var (kind, detail) = (chore["ChoreID"], chore["DetailArg"]);
            faults.AddIf(
                !CHORES.Contains(kind) || !work.Any(w => kind.StartsWith(w, StringComparison.Ordinal)) || chore.Whole("Target") < 1,
                chore,
                $"This bee can't do {kind}.");
            // An empty detail passes. PERFECT chores take none, and others need a word from
            // DETAILS or the ID of a site, recipe, item or plant.
            faults.AddIf(
                detail.Length > 0 && (kind.StartsWith("PERFECT", StringComparison.Ordinal)
                    || (!DETAILS.Contains(detail) && !tables["sites"].Has(detail) && !tables["recipes"].Has(detail) && !tables["items"].Has(detail) && !tables["plants"].Has(detail))),
                chore, $"{kind} can't be narrowed to {detail}.");
            // A chore with a limited supply is allowed at rank 1 only, and for a third of the
            // supply at most: of 60, a target of 20 passes and 21 fails, since 63 is more than 60.
            faults.AddIf(
                (endsOneDay.TryGetValue(kind, out var all) && (chore["Rank"] != "1" || chore.Whole("Target") * 3 > all))
                || kind is "NURTURE_TREE" or "CLEAR_MINE_LOG" or "CLEAR_MINE_ROCK" || detail is "STORY" or "DISCOVERY",
                chore, $"{kind} runs out one day and would hold the bee back for ever.");
        }
    }
}
