/*
 * Checks that IDs written in one table exist in the table they point to, and that things which can
 * be held don't share an ID. The lists at the top are the rules: REFERENCES for plain IDs, AMOUNTS
 * and POOLS for things with an amount, SCENES for cutscenes. Run walks through them and the rows
 * of the tables they name, and CheckScenes then also looks for scenes that nothing plays. A new
 * column that names things is checked only once it is entered in one of these lists.
 */
using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Checks;

/// <summary>Whatever a table names exists, and nothing has two meanings.</summary>
internal static class ReferenceChecks
{
    /// <summary>
    /// Compared with the whole Targets text, so it must stand alone. Mixed with table names it
    /// would itself be looked up as a table.
    /// </summary>
    private const string HELD = "*";

    /// <summary>Each column that names things, and the tables in which they may stand; * for all that can be held.</summary>
    private static readonly (string Table, string Column, string Targets)[] REFERENCES =
    [
        ("items", "MergeResultID", "items plants"), ("items", "ItemTypes", "item_types"), ("items", "SourceIDs", HELD),
        ("items", "LocationID", "buildings sites stations"),
        ("plants", "ItemPerHarvest", "items"), ("plants", "ClippingID", "items"), ("plants", "FootprintID", "footprints"),
        ("trees", "FruitReward", "items"), ("trees", "FootprintID", "footprints"), ("tree_stages", "TreeID", "trees"),
        ("obstacles", "FootprintID", "footprints"), ("decorations", "FootprintLeft", "footprints"),
        ("decorations", "FootprintRight", "footprints"),
        ("garden_cells", "Entity", "plants trees obstacles decorations"),
        ("recipes", "ResultID", HELD), ("recipes", "Group", "recipe_groups"),
        ("recipe_groups", "RecipeList", "recipes"), ("recipe_groups", "StarterRecipes", "recipes"),
        ("recipe_groups", "Station", "stations"), ("recipe_groups", "UnlockToken", "upgrade_tokens"),
        ("stations", "BeeID", "bees"), ("stations", "StartingRecipeGroups", "recipe_groups"),
        ("stations", "RecipeGroupForUnlock", "recipe_groups"), ("stations", "RecipeGroupUpgradeToken", "upgrade_tokens"),
        ("bee_ranks", "BeeID", "bees"), ("bee_chores", "BeeID", "bees"),
        ("merge_cells", "Section", "upgrade_tokens"), ("merge_offers", "OfferToken", "items"), ("merge_offers", "OfferedItem", "items"),
        ("merge_offers", "Bundle", "bundles"),
        ("sections", "UpgradeToken", "upgrade_tokens"), ("sections", "Buildings", "buildings"), ("sections", "ForestFriends", "friends"),
        ("sections", "ExpeditionSites", "sites"), ("sections", "Campaigns", "campaigns"),
        ("places", "RequiredDiscoverTokenID", "discovery_tokens"),
        ("buildings", "RequiredDiscoverTokenID", "discovery_tokens"), ("buildings", "UpgradeTokenID", "upgrade_tokens"),
        ("buildings", "OrderItemTypes", "item_types"), ("buildings", "StoreItemSpots", "store_spots"),
        ("store_spots", "Store", "buildings"), ("store_spots", "ItemPool", HELD), ("store_spots", "RequiredUpgradeToken", "upgrade_tokens"),
        ("campaigns", "ExpeditionList", "stories"), ("campaigns", "CampaignsOnComplete", "campaigns"), ("stories", "Campaign", "campaigns"),
        ("stories", "LocationID", "places"),
        ("sites", "RequiredDiscoverTokenID", "discovery_tokens"), ("sites", "LocationIcon", "items"), ("site_levels", "SiteID", "sites"),
        ("friends", "RequiredDiscoverTokenID", "discovery_tokens"), ("friends", "LegalItemTypes", "item_types"),
        ("friend_quips", "FriendID", "friends"),
        ("friend_levels", "FriendID", "friends"), ("friend_levels", "PostCutsceneStorylineRequest", "items item_types"),
        ("friend_levels", "PostCutsceneCampaignID", "campaigns"),
        ("shipments", "RequirementItemTypes", "item_types"),
        ("snail_event", "BasePool", HELD), ("snail_event", "ItemPool", HELD), ("snail_event", "DecorationPool", "decorations"),
    ];

    /// <summary>
    /// In these columns a thing may stand only once, unlike in POOLS; Run tests that the things of
    /// both exist.
    /// </summary>
    private static readonly (string Table, string Column)[] AMOUNTS =
    [
        ("recipes", "RequiredItems"), ("items", "StoreCost"), ("plants", "StoreCost"), ("decorations", "StoreCost"),
        ("bundles", "StoreCost"), ("levels", "RewardItems"),
        ("obstacles", "HarvestCost"), ("obstacles", "HarvestReward"), ("buildings", "RebuildCost"), ("buildings", "RebuildReward"),
        ("stories", "RequiredItems"), ("stories", "RewardItems"), ("site_levels", "RequiredItems"), ("site_levels", "RewardItems"),
        ("site_levels", "BonusItems"),
        ("friend_levels", "LevelReachedRewards"), ("visitor", "DailyRewards"), ("shop_packs", "Items"), ("shipments", "ItemAmount"),
        ("reward_pool", "ItemAmount"),
    ];

    /// <summary>Of these one entry is drawn, so one thing may stand in them several times.</summary>
    private static readonly (string Table, string Column)[] POOLS =
    [
        ("bundles", "ItemSelection1"), ("bundles", "ItemSelection2"), ("bundles", "ItemSelection3"),
        ("buildings", "OrderRewardsEasy"), ("buildings", "OrderRewardsMedium"), ("buildings", "OrderRewardsHard"), ("visitor", "GiftPool"),
        ("friend_levels", "VisitRewards"),
    ];

    /// <summary>
    /// Kept apart from REFERENCES because a cell here may carry more text after the scene's ID,
    /// which CheckScenes cuts off.
    /// </summary>
    private static readonly (string Table, string Column)[] SCENES =
    [
        ("levels", "CutsceneData"), ("bee_ranks", "IntroCutsceneData"), ("stories", "CompleteCutscene"),
        ("friends", "IntroductionCutscene"),
        ("friend_levels", "IntroCutscene"), ("visitor_cutscenes", "CutsceneData"), ("buildings", "DiscoverCutscene"),
        ("buildings", "RebuildCutscene"),
    ];

    public static void Run(ContentTables tables, Faults faults)
    {
        // Held gives a single row for an ID. If two rows share one, the row that Held doesn't give
        // gets the fault, and the message names the file of the other.
        foreach (var (row, id) in ContentTables.INVENTORY.SelectMany(table => tables[table].Rows).Select(row => (row, row["ID"])))
            faults.AddIf(
                tables.Held(id) != row,
                row,
                $"{id} stands in {tables.Held(id)!.Table.File} too. Whatever can be held shares one set of IDs.");
        // These IDs are needed by the program itself, so removing such a row from its table is a
        // fault even if no other table names it.
        foreach (var row in tables["fixed_ids"].Rows)
            faults.AddIf(!tables[row["Table"]].Has(row["ID"]), row, $"The program needs {row["ID"]} in {row["Table"]}.");

        foreach (var (table, column, targets) in REFERENCES)
        {
            foreach (var row in tables[table].Rows)
            {
                // Targets is split at spaces and one match is enough: a MergeResultID may stand in
                // items or in plants. For HELD the lookup goes through Held instead.
                foreach (var id in row.List(column))
                    faults.AddIf(
                        targets == HELD ? tables.Held(id) is null : !targets.Split(' ').Any(t => tables[t].Has(id)),
                        row,
                        $"{column} names {id}, which does not exist.");
            }
        }

        // The pair of table and column tells which list an entry came from, as tuples compare by
        // value. A column entered in both lists would be treated as a pool.
        foreach (var (table, column) in AMOUNTS.Concat(POOLS))
        {
            // Each row is checked in a guarded action of its own, and its amounts are parsed
            // inside that action. Moving the parsing out would take it from under the guard.
            foreach (var row in tables[table].Rows)
                faults.Guard(() => CheckAmounts(row, column, POOLS.Contains((table, column))));
        }

        CheckScenes(tables, faults);

        void CheckAmounts(Row row, string column, bool isPool)
        {
            var amounts = row.Amounts(column);
            foreach (var (item, _) in amounts)
                faults.AddIf(tables.Held(item) is null, row, $"{column} names {item}, which does not exist.");
            // With A, B, A there are two different things in three entries, so the row is faulted.
            // A pool may repeat a thing.
            faults.AddIf(
                !isPool && amounts.DistinctBy(a => a.Item).Count() < amounts.Count,
                row,
                $"{column} holds one thing twice: it would be tested once and taken twice.");
        }
    }

    private static void CheckScenes(ContentTables tables, Faults faults)
    {
        var scenes = tables["cutscenes"];
        // Starts with the scenes that fixed_ids lists, since the program needs them and no other
        // table has to name them.
        var played = tables["fixed_ids"].Rows.Where(row => row["Table"] == "cutscenes").Select(row => row["ID"]).ToHashSet();
        foreach (var (table, column) in SCENES)
        {
            // An empty cell means that no scene is played, which is allowed.
            foreach (var row in tables[table].Rows.Where(row => row[column].Length > 0))
            {
                // Only the part before the first colon is the ID: from X:Y the scene is X, and
                // text without a colon is taken whole.
                var scene = row[column].Split(':')[0];
                played.Add(scene);
                faults.AddIf(!scenes.Has(scene), row, $"{column} plays {scene}, which does not exist.");
            }
        }

        // Must come after the loop above, which fills the set of played scenes. Scenes of the
        // shipment group are exempt, so they may go unnamed.
        foreach (var row in scenes.Rows)
            faults.AddIf(
                !played.Contains(row["CutsceneID"]) && row["Group"] != "CUTSCENE_GROUP_SHIPMENT",
                row,
                $"{row["CutsceneID"]} is never played.");
    }
}
