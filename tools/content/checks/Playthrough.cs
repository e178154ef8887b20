/*
 * Simulates a player who takes whatever the tables offer, then reports the rows that were never
 * reached. Run plays once for that report, and CheckPages plays again without a given trip to see
 * which recipes come too early. Play repeats its steps, each of which reads and extends the same
 * sets of things held, stories played, friends met, buildings rebuilt and campaigns begun, until a
 * whole pass adds nothing. Amounts, prices and time are ignored; what counts is whether a thing
 * can be had at all.
 */
using Amberlea.ContentBuild.Tables;

namespace Amberlea.ContentBuild.Checks;

/// <summary>
/// Plays the tables to their end: whatever can be had, made, opened or met is, again and again. What then is still missing
/// no player will ever see. How long it takes doesn't matter here; the simulation shows that.
/// </summary>
internal sealed class Playthrough
{
    private static readonly string[] START =
    [
        "BEE_GARDENER_01", "ITEM_HC", "ITEM_NECTAR", "ITEM_XP", "ITEM_035", "FLOWER_101", "FLOWER_102",
    ];
    /// <summary>
    /// Trees bear fruit in OpenAndGrow only once all of these are held.
    /// </summary>
    private static readonly string[] TOOLS = ["ITEM_034", "ITEM_035", "ITEM_036"];
    private static readonly string[] TOOL_PARTS = ["ITEM_030", "ITEM_031", "ITEM_032", "ITEM_033"];

    /// <summary>
    /// Maps the rarity of a harvested crop to the seed that Harvest adds. A rarity without an
    /// entry, such as the one after Epic, adds none.
    /// </summary>
    private static readonly Dictionary<string, string> NEXT_SEED = new()
    {
        ["Common"] = "ITEM_FLOWER_UNCOMMONa",
        ["Uncommon"] = "ITEM_FLOWER_RAREa",
        ["Rare"] = "ITEM_FLOWER_EPICa",
        ["Epic"] = "ITEM_FLOWER_LEGENDARYa",
    };

    /// <summary>Never asked for, or opened by the game itself.</summary>
    private static readonly string[] NOT_MEANT_TO_BE_HELD = ["ITEM_PETAL", "BUNDLE_HONEY", "BUNDLE_SEEDS_TUTORIAL", "BUNDLE_MAKESHIFT"];

    private readonly ContentTables _tables;
    /// <summary>
    /// IDs of whatever was ever held, tokens and bees included. Nothing is taken out when it is
    /// spent, here or in the four sets below, and Progress relies on that.
    /// </summary>
    private readonly HashSet<string> _have;
    private readonly HashSet<string> _played = [];
    private readonly HashSet<string> _met = [];
    private readonly HashSet<string> _rebuilt = [];
    private readonly HashSet<string> _begun = ["C_CLEARFOG_E001"];
    /// <summary>
    /// The ID of the story at which Travel stops, or null to avoid none.
    /// </summary>
    private readonly string? _avoided;

    /// <param name="avoided">A trip that she never takes.</param>
    private Playthrough(ContentTables tables, string? avoided = null)
    {
        (_tables, _avoided) = (tables, avoided);
        // Rewards of all levels are held from the start, so a player's level never holds anything
        // back here. Garden entities that Held doesn't find are left out.
        _have =
        [
            .. START,
            .. tables["garden_cells"].Rows.Select(c => c["Entity"]).Where(e => tables.Held(e) is not null),
            .. tables["levels"].Rows.SelectMany(l => Things(l, "RewardItems")),
        ];
    }

    /// <summary>
    /// The sum rises whenever one of the sets grows, because none of them ever shrinks. Code that
    /// removed an entry could hide a gain elsewhere and end Play too early.
    /// </summary>
    private int Progress => _have.Count + _played.Count + _met.Count + _rebuilt.Count + _begun.Count;

    public static void Run(ContentTables tables, Faults faults)
    {
        var player = new Playthrough(tables);
        player.Play();
        CheckPages(tables, faults);
        Report("stories", "ID", player._played);
        Report("friends", "ID", player._met);
        Report("buildings", "ID", player._rebuilt);
        Report("campaigns", "ID", player._begun);
        // Offer tokens are counted as reached without being played for, as are the IDs in
        // NOT_MEANT_TO_BE_HELD.
        var parcels = tables["merge_offers"].Rows.Select(o => o["OfferToken"]);
        // Friends belong to the inventory too, but they are met and not held, so they are left out
        // here and compared with _met above.
        foreach (var table in ContentTables.INVENTORY.Where(t => t != "friends"))
            Report(table, "ID", [.. player._have, .. parcels, .. NOT_MEANT_TO_BE_HELD]);

        void Report(string table, string key, HashSet<string> reached)
        {
            foreach (var row in tables[table].Rows.Where(row => !reached.Contains(row[key])))
                faults.Add(row, $"No player ever gets to {row[key]}.");
        }
    }

    /// <summary>Whoever gets a recipe is told that her bees can make it from now on, so its page must be open by then.</summary>
    private static void CheckPages(ContentTables tables, Faults faults)
    {
        foreach (var page in tables["recipe_groups"].Rows)
        {
            foreach (var trip in tables["stories"].Rows.Where(s => Things(s, "RewardItems").Contains(page["UnlockToken"])))
            {
                // A fresh player who skips the trip shows what can be had without it. A recipe of
                // the page that is still held afterwards can arrive before the page opens.
                var player = new Playthrough(tables, avoided: trip["ID"]);
                player.Play();
                foreach (var recipe in page.List("RecipeList").Where(player._have.Contains))
                    faults.Add(tables["recipes"][recipe], $"{recipe} may come before {trip["ID"]}, which opens its page.");
            }
        }
    }

    /// <summary>
    /// Drops the amounts, so a cost of five is met as soon as the thing has been held once.
    /// </summary>
    private static IEnumerable<string> Things(Row row, string column) => row.Amounts(column).Select(a => a.Item);

    /// <summary>
    /// Takes all entries of the three selections, ItemSelection1 to ItemSelection3, since any of
    /// them may be drawn.
    /// </summary>
    private static IEnumerable<string> Contents(Row bundle) => Enumerable.Range(1, 3).SelectMany(i => Things(bundle, $"ItemSelection{i}"));

    private void Play()
    {
        int before;
        do
        {
            // Measured before the steps, so that a gain in any of them causes another pass. What a
            // late step adds is then seen by the earlier ones.
            before = Progress;
            OpenAndGrow();
            Craft();
            foreach (var section in _tables["sections"].Rows.Where(s => _have.Contains(s["UpgradeToken"])))
                Explore(section);
            Travel();
            Trade();
        }
        while (Progress > before);
    }

    private void OpenAndGrow()
    {
        var bundles = _tables["bundles"];
        if (_have.Contains("UPGRADE_HIVE_001"))
            _have.UnionWith([.. Contents(bundles["BUNDLE_HONEY"]), .. Contents(bundles["BUNDLE_SEEDS"]), .. TOOL_PARTS]);
        // The list is a copy, because adding to a HashSet while it is being enumerated throws.
        // Things gained inside the loop have their turn in the next pass.
        foreach (var row in _have.Select(_tables.Held).OfType<Row>().ToList())
        {
            // The table a row comes from decides what holding it yields. Items whose ID starts
            // with ITEM_FLOWER are not merged here; Harvest adds seeds by rarity instead.
            if (row.Table == bundles)
                _have.UnionWith(Contents(row));
            else if (row.Table == _tables["items"] && !row["ID"].StartsWith("ITEM_FLOWER", StringComparison.Ordinal))
                _have.UnionWith(row.List("MergeResultID"));
            else if (row.Table == _tables["plants"])
                Harvest(row);
            else if (row.Table == _tables["trees"] && _have.IsSupersetOf(TOOLS))
                _have.Add(row["FruitReward"]);
        }
    }

    private void Harvest(Row plant)
    {
        _have.UnionWith(plant.List("ItemPerHarvest"));
        _have.UnionWith(plant.List("ClippingID"));
        // A Common crop, for example, adds ITEM_FLOWER_UNCOMMONa. Event crops and plants of other
        // groups give only their harvest and clippings.
        if (plant["Group"] == "CROP" && !plant.Flag("IsEventTransientCrop") && NEXT_SEED.TryGetValue(plant["Rarity"], out var seed))
            _have.Add(seed);
    }

    private void Craft()
    {
        foreach (var station in _tables["stations"].Rows.Where(s => _have.Contains(s["BeeID"])))
        {
            // The two columns run in parallel: the second token opens the second group. With
            // groups A and B and only B's token held, the pages are B and the starting groups. Zip
            // drops whatever has no partner, so the columns must stay aligned.
            var pages = station.List("RecipeGroupForUnlock").Zip(station.List("RecipeGroupUpgradeToken"))
                .Where(p => _have.Contains(p.Second)).Select(p => p.First)
                .Concat(station.List("StartingRecipeGroups")).ToHashSet();
            // An open page isn't enough: the recipe itself and its ingredients must be held too.
            // The filter runs as the loop advances, so a result can serve a recipe further down in
            // the same pass.
            foreach (var recipe in _tables["recipes"].Rows
                .Where(r => pages.Contains(r["Group"]) && _have.Contains(r["ID"]) && _have.IsSupersetOf(Things(r, "RequiredItems"))))
                _have.Add(recipe["ResultID"]);
        }
    }

    private void Explore(Row section)
    {
        // Campaigns begin as soon as their section is open, with no other condition.
        _begun.UnionWith(section.List("Campaigns"));
        // A site that is found yields the rewards and bonuses of all its levels at once.
        foreach (var site in section.List("ExpeditionSites").Where(s => IsFound(_tables["sites"][s])))
        {
            foreach (var level in _tables["site_levels"].Rows.Where(l => l["SiteID"] == site))
                _have.UnionWith([.. Things(level, "RewardItems"), .. Things(level, "BonusItems")]);
        }

        // Finished buildings are skipped, and the filter is evaluated one building at a time, so a
        // token gained from one can reveal the next.
        foreach (var building in section.List("Buildings")
            .Select(b => _tables["buildings"][b]).Where(b => !_rebuilt.Contains(b["ID"]) && IsFound(b)))
            Rebuild(building);
        foreach (var friend in section.List("ForestFriends")
            .Select(f => _tables["friends"][f]).Where(f => !_met.Contains(f["ID"]) && IsFound(f)))
            Befriend(friend);
    }

    /// <summary>
    /// A place that asks for no token counts as found.
    /// </summary>
    private bool IsFound(Row place) => place["RequiredDiscoverTokenID"] is var token && (token.Length == 0 || _have.Contains(token));

    private void Rebuild(Row building)
    {
        var token = building["UpgradeTokenID"];
        // With no token to earn, or with the token already held, the building only needs to be
        // marked. Otherwise it must be paid for, which brings the token and the rebuild rewards.
        if (token.Length > 0 && !_have.Contains(token))
        {
            // A building flagged for a campaign can't be paid for and waits until its token is
            // held from elsewhere.
            if (building.Flag("RebuildViaCamapign") || !_have.IsSupersetOf(Things(building, "RebuildCost")))
                return;

            _have.UnionWith([token, .. Things(building, "RebuildReward")]);
        }

        _rebuilt.Add(building["ID"]);
    }

    private void Befriend(Row friend)
    {
        var levels = _tables["friend_levels"].Rows.Where(l => l["FriendID"] == friend["ID"]).ToList();
        // The wish is either an item's ID or an item type, so it is looked up first among the
        // things held and then among the types of the presents held. Only the first level's wish
        // is tested.
        var wish = levels[0]["PostCutsceneStorylineRequest"];
        if (!_have.Contains(wish)
            && !_have.Select(_tables["items"].Find).Any(
                i => i is not null && i.Number("FriendshipPoints") > 0 && i.List("ItemTypes").Contains(wish)))
            return;

        _met.Add(friend["ID"]);
        // One fitting present is enough to reach all levels, as presents could be given without
        // end.
        foreach (var level in levels)
        {
            _have.UnionWith([.. Things(level, "LevelReachedRewards"), .. Things(level, "VisitRewards")]);
            _begun.UnionWith(level.List("PostCutsceneCampaignID"));
        }
    }

    /// <summary>Sends all explorers at once. A little less than the full power still succeeds now and then.</summary>
    private void Travel()
    {
        // Two explorers with a starting power of 10 give 28, so a story asking for 28 passes. The
        // value is fixed for this call; explorers won below count from the next pass.
        var power = _have.Count(
            b => b.StartsWith("BEE_EXPLORER", StringComparison.Ordinal)) * _tables.Setting("StartingExplorerBeePower").Whole("Value") * 1.4;
        // Copied because completed campaigns add to _begun inside the loop.
        foreach (var campaign in _begun.Select(c => _tables["campaigns"][c]).ToList())
        {
            var stories = campaign.List("ExpeditionList").Select(s => _tables["stories"][s]).ToList();
            // Stories are taken in list order up to the first that can't be played. The test runs
            // lazily, so rewards of one story can equip the next. The avoided trip also blocks
            // those behind it in the list.
            foreach (var story in stories.TakeWhile(s => s["ID"] != _avoided
                && (_played.Contains(s["ID"]) || (_have.IsSupersetOf(Things(s, "RequiredItems")) && s.Whole("BeePower") <= power))))
            {
                _played.Add(story["ID"]);
                _have.UnionWith(Things(story, "RewardItems"));
            }

            // A campaign with an avoided or unreachable story never completes, so its successors
            // don't begin through it.
            if (stories.All(s => _played.Contains(s["ID"])))
                _begun.UnionWith(campaign.List("CampaignsOnComplete"));
        }
    }

    private void Trade()
    {
        // Order rewards need the noticeboard, and then come from each rebuilt building.
        if (_rebuilt.Contains("BUILDING_NOTICEBOARD"))
        {
            foreach (var house in _rebuilt.Select(b => _tables["buildings"][b]))
                _have.UnionWith(
                    [.. Things(house, "OrderRewardsEasy"), .. Things(house, "OrderRewardsMedium"), .. Things(house, "OrderRewardsHard")]);
        }

        // The store must be rebuilt and all required tokens held; an empty token list passes.
        // Prices don't matter here.
        foreach (var spot in _tables["store_spots"].Rows
            .Where(s => _rebuilt.Contains(s["Store"]) && s.List("RequiredUpgradeToken").All(_have.Contains)))
            _have.UnionWith(spot.List("ItemPool"));
        if (_have.Contains("UPGRADE_CLEARFOG_004"))
            _have.UnionWith(Things(_tables["shop_packs"]["amberlea_premiumisland_01"], "Items"));
        // The event's unlock token brings its transient crops and the hurry item together.
        if (_have.Contains(_tables.Setting("UnlockTokenID")["Value"]))
            _have.UnionWith([.. _tables["plants"].Rows.Where(p => p.Flag("IsEventTransientCrop")).Select(p => p["ID"]),
                _tables.Setting("HurryItemID")["Value"]]);
    }
}
