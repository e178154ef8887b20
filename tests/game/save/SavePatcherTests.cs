using Amberlea.App;
using Amberlea.Bees;
using Amberlea.Collection;
using Amberlea.Expeditions;
using Amberlea.Hive;
using Amberlea.Overworld;
using Amberlea.Save;
using Amberlea.Services;
using Amberlea.Tests.Hive;
using Amberlea.Tests.Overworld;

namespace Amberlea.Tests.Save;

public sealed class SavePatcherTests
{
    private const string OLD_TABLE = """
        "HiveStateData": {"MergeTableMapData": {"AllHexTiles": [
            {"ItemID": "ITEM_002b", "GridPosition": "0,0"}, {"GridPosition": "1,0"},
            {"ItemID": "ITEM_002b", "GridPosition": "0,1"}, {"ItemID": "ITEM_002c", "GridPosition": "0,1"}]}}
        """;

    [Fact]
    public void A_save_of_the_first_version_goes_through_every_patcher_and_starts()
    {
        using var game = HeadlessGame.AtLevel(8);
        game.Give("UPGRADE_CLEARFOG_003").Give("UPGRADE_BUILDING_GARDEN").Give("BEE_CRAFTER_02").Settle();
        game.Get<MellixGameData>().FromJsonOverwrite($$$"""
            {
                {{{OLD_TABLE}}},
                "OverworldData": {"UnlockedBuildings": ["BUILDING_GARDEN", "BUILDING_CAFE", "BUILDING_PULLED_DOWN"]},
                "ExpeditionData": {"AllSites": {"SITE_WALNUT": {"Progression": {"CurrentElementIndex": 4} } } },
                "ForestFriendData": {"AllForestFriendStates": {"FORESTFRIEND_001": {"FriendshipLevel": 4} } }
            }
            """);
        game.Bucket<CollectionUIInfoModel>().UnlockedCutsceneIDs.Clear();
        game.Bucket<ExpeditionListModel>().ExpeditionCampaignModels["C002"] = new(new("C002"));
        game.Get<MellixAccountProvider>().PublicData.SaveVersion = 1;

        List<string> read = [];
        game.Restart().Play().Settle(read);

        Assert.Equal(AmberleaConstants.SCHEMA_VERSION, game.Get<MellixAccountProvider>().PublicData.SaveVersion);
        var messages = read.Where(text => text.StartsWith("Hi!", StringComparison.Ordinal)).Select(text => text[..9]).Distinct();
        Assert.Equal(["Hi! The M", "Hi! We've", "Hi! There"], messages);
        Assert.DoesNotContain(game.Lines, line => line.Level == LogLevel.Error);
        Assert.Equal(2, game.Bucket<ExpeditionListModel>().ExpeditionSiteModels["SITE_WALNUT"].Progression.CurrentElementIndex);
        Assert.Equal((1, 1), (game.Amount("UPGRADE_BUILDING_GARDEN"), game.Amount("UPGRADE_BUILDING_CAFE")));
        Assert.DoesNotContain("PULLED_DOWN", game.Get<MellixGameData>().ToJson());
        Assert.Empty(game.Bucket<OverworldModel>().UnlockedBuildings);

        // The book has what belongs to her bees, level, story and friends, and nothing of what lies ahead.
        var book = game.Bucket<CollectionUIInfoModel>().UnlockedCutsceneIDs;
        string[] seen = ["CUTSCENE_BEE_CRAFTER_02_INTRO", "CUTSCENE_LEVEL_008", "CUTSCENE_DISCOVER_NOTICEBOARD", "FORESTFRIEND_001_LEVEL01"];
        string[] ahead = ["CUTSCENE_BEE_CRAFTER_03_INTRO", "CUTSCENE_LEVEL_010", "CUTSCENE_GOSSIP_1", "FORESTFRIEND_001_LEVEL05"];
        Assert.Equal(seen, seen.Concat(ahead).Where(book.Contains));
        Assert.DoesNotContain(book, scene => !game.Get<PackagedRecords>().HasCutscene(new(scene)));

        game.EnterHive().Hive.OpenStoredBundle(HiveManager.MAKESHIFT_BUNDLE_ID);
        Assert.Equal((2, 1), (game.OnTable(AtTheTable.DROP), game.OnTable(AtTheTable.CELL)));
        Assert.Equal(0, game.Restart().Play().Get<ModalDialogController>().DialogQueueLength);
    }

    [Fact]
    public void The_old_tiles_become_cells_and_the_first_of_two_on_one_cell_stays()
    {
        using var game = HeadlessGame.AtLevel(5);
        game.Get<MellixGameData>().FromJsonOverwrite($"{{{OLD_TABLE}}}");
        Patch<SavePatcherV9>(game);
        Assert.Equal((AtTheTable.DROP, AtTheTable.DROP, 2), (game.ItemAt("0,0"), game.ItemAt("0,1"), game.Table.AllGridItems.Count));
        Assert.Contains("ITEM_002c", Assert.Single(game.Lines, line => line.Level == LogLevel.Error).Text);
        Assert.DoesNotContain("AllHexTiles", game.Get<MellixGameData>().ToJson());
    }

    [Fact]
    public void Achievements_are_estimated_from_how_far_the_story_has_come()
    {
        using var game = HeadlessGame.AtLevel(1).Give("UPGRADE_DECOR_LULU01").Give("UPGRADE_BUILDING_CAFE").Give("UPGRADE_BUILDING_GARDEN");
        var (campaigns, statistics) = (game.Bucket<ExpeditionListModel>().ExpeditionCampaignModels, game.Bucket<StatisticsModel>());
        game.Bucket<BeeListModel>().AllBeeModels["BEE_GARDENER_01"].Rank = 5;

        // Expeditions, merges, orders, then the four chapters.
        Assert.Equal("0 0 0 0 0 0 0", Estimate("C_DISCOVER_SITE_WOOD", "C015B"));
        Assert.Equal("1200 3000 900 1 1 0 0", Estimate("C060", "C007", "C120A"));
        game.Give("BEE_EXPLORER_01");
        Assert.Equal("2460 6150 1845 1 1 1 1", Estimate("C015B"));
        Assert.Equal(
            "1 2 1", Counts(AchievementChannel.LANDMARKS_REBUILT, AchievementChannel.BUILDINGS_REBUILT, AchievementChannel.BEES_MAXED));
        Assert.False(statistics.InitialAchievementSendComplete);

        string Estimate(params string[] running)
        {
            campaigns.Clear();
            foreach (var campaign in running)
                campaigns[campaign] = new(new(campaign));
            statistics.InitialAchievementSendComplete = true;
            Patch<SavePatcherV13>(game);
            return Counts(
                AchievementChannel.EXPEDITIONS_COMPLETED, AchievementChannel.MERGE_TABLE_MERGES, AchievementChannel.ORDERS_COMPLETED,
                AchievementChannel.COMPLETED_C_045D, AchievementChannel.COMPLETED_C059, AchievementChannel.COMPLETED_C113,
                AchievementChannel.COMPLETED_C122);
        }

        string Counts(params AchievementChannel[] channels) =>
            string.Join(' ', channels.Select(c => statistics.Statistics.GetValueOrDefault(c)));
    }

    private static void Patch<TPatcher>(HeadlessGame game)
        where TPatcher : MellixSavePatcher => game.Runtime.Project.Make<TPatcher>().ApplyPatch(game.Get<MellixGameData>());
}
