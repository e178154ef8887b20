using Amberlea.App;
using Amberlea.Bees;
using Amberlea.Expeditions;
using Amberlea.Levels;
using Amberlea.Overworld;
using Amberlea.Tests.Overworld;

namespace Amberlea.Tests.Expeditions;

public sealed class ExpeditionTests : IDisposable
{
    private const string GROVE = "SITE_WALNUT";
    private static readonly ID VIVIAN = new("BEE_EXPLORER_01");
    private static readonly ID JUNO = new("BEE_EXPLORER_03");

    private readonly HeadlessGame _game = HeadlessGame.AtLevel(7);

    private ExpeditionManager Manager => _game.Get<ExpeditionManager>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_new_player_gets_the_first_story_with_her_first_level()
    {
        using var game = HeadlessGame.New();
        Assert.Empty(game.Get<ExpeditionManager>().AllExpeditions);
        game.Give("ITEM_XP", game.Get<MilestoneManager>().GetXPTargetForLevel(0));
        Assert.Equal(["CLEARFOG_E001"], game.Restart().Get<ExpeditionManager>().AllExpeditions.Keys);
    }

    /// <summary>Each bee has a power of 50, and the bonus is asked for with 50 more than a success.</summary>
    [Theory]
    [InlineData(1, 100, 0.4, 0.6, 0, 0)]
    [InlineData(1, 50, 1, 1, 0, 0)]
    [InlineData(1, 0, 1, 1, 1, 1)]
    [InlineData(2, 60, 1, 1, 0.28, 0.45)]
    [InlineData(2, 50, 1, 1, 1, 1)]
    public void Power_decides_how_often_a_trip_succeeds_and_brings_its_bonus(
        int bees, int power, double leastWins, double mostWins, double leastBonuses, double mostBonuses)
    {
        const int TRIPS = 400;
        var (wins, bonuses) = (0.0, 0.0);
        for (var trip = 0; trip < TRIPS; trip++)
        {
            var expedition = _game.Container.Make<Trip>(new ExpeditionStoryModel());
            expedition.Roll([.. new[] { VIVIAN, JUNO }.Take(bees)], power, bonusPower: power + 50);
            wins += expedition.WasSuccessful ? 1 : 0;
            bonuses += expedition.WasSuccessfulBonus ? 1 : 0;
        }

        Assert.InRange(wins / TRIPS, leastWins, mostWins);
        Assert.InRange(bonuses / TRIPS, leastBonuses, mostBonuses);
    }

    [Fact]
    public void A_failed_story_pays_nothing_and_returns_and_its_second_run_outlasts_a_restart()
    {
        Manager.AddCampaign(new("C007"));
        Finish(_game.Send("C007_E001"), succeeds: false);
        Assert.Equal(0, _game.Amount("ITEM_TOKEN_GARDEN"));

        _game.Send("C007_E001");
        _game.Restart(after: TimeSpan.FromMinutes(1));
        Assert.Equal([VIVIAN], Manager.AllExpeditions["C007_E001"].AssignedBees);
        Assert.Equal(1, _game.Get<BeeListController>().GetAvailableBeeCount(BeeJob.Explorer));

        _game.Restart(after: TimeSpan.FromHours(1));
        Assert.Equal(2, _game.Get<BeeListController>().GetAvailableBeeCount(BeeJob.Explorer));
        Manager.PeekCompleteExpeditions()!.MarkMissionCompleteAndRewardPlayer(showsSequenceOnCollect: true);
        Assert.Equal(3, _game.Amount("ITEM_TOKEN_GARDEN"));
        Assert.Equal(["CLEARFOG_E001", "C007_E002"], Manager.AllExpeditions.Keys);
    }

    [Fact]
    public void A_campaign_that_is_opened_twice_is_told_once_and_opens_what_follows()
    {
        var opened = new List<string>();
        Manager.OnExpeditionCreated += id => opened.Add(id);
        Manager.AddCampaign(new("C003A"));
        Finish(_game.Send("C003A_E001"));
        Manager.AddCampaign(new("C003A"));
        Finish(_game.Send("C003A_E002"));
        Finish(_game.Send("C003A_E003"));
        Assert.Equal(["C003A_E001", "C003A_E002", "C003A_E003", "C004_E001"], opened);
        Assert.DoesNotContain("C003A", _game.Bucket<ExpeditionListModel>().ExpeditionCampaignModels);
    }

    [Fact]
    public void A_start_with_a_busy_bee_or_without_the_cost_changes_nothing()
    {
        Manager.AddCampaign(new("C001"));
        var story = Manager.AllExpeditions["C001_E001"];
        Assert.Throws<InvalidOperationException>(() => Manager.StartExpedition(story, [JUNO]));

        _game.Give("ITEM_NECTAR", 3).Send("CLEARFOG_E001");
        Assert.Throws<InvalidOperationException>(() => Manager.StartExpedition(story, [JUNO, VIVIAN]));
        Assert.True(story.CanStartAndCanAfford());
        Assert.False(_game.Get<BeeListController>().AllBees[JUNO].BeeModel.HasTask);
    }

    [Fact]
    public void A_site_opens_with_its_token_pays_the_level_that_was_flown_and_never_ends()
    {
        var site = _game.Get<ExpeditionSite.Factory>().Create(new ID(GROVE));
        Assert.DoesNotContain(GROVE, Manager.AllExpeditions);
        _game.Give("DISCOVERY_SITE_WALNUT");

        var (levels, baskets) = (new List<int>(), 0);
        _game.Get<ItemManager>().OnItemChanged += (_, item, before, after, _) => baskets += item == "BUNDLE_WALNUT" ? after - before : 0;
        for (var trip = 0; trip < 12; trip++)
        {
            Finish(_game.Send(GROVE), succeeds: trip > 0);
            levels.Add(site.CurrentLevel);
        }

        // A failure counts for the level; only the last level pays two baskets.
        Assert.Equal([1, 1, 2, 2, 2, 2, 2, 2, 3, 3, 3, 3], levels);
        Assert.Equal(8 + (3 * 2), baskets);

        site.Progression.ForceCurrentElementIndexChange(3);
        _game.Restart();
        Assert.Equal((3, site.Duration), (Manager.ExpeditionSites[GROVE].CurrentLevel, Manager.ExpeditionSites[GROVE].Duration));
    }

    [Fact]
    public void A_save_that_names_what_no_longer_exists_still_opens_the_map()
    {
        Json.Fill(_game.Bucket<ExpeditionListModel>(), """
            {
                "AllStories": { "GONE_E001": { "AssignedBees": ["BEE_EXPLORER_01"], "IsComplete": true }, "C001_E001": null },
                "AllSites": { "SITE_GONE": {}, "SITE_WALNUT": { "AssignedBees": null, "Progression": null } },
                "AllGenerated": null,
                "AllCampaigns": { "GONE": {}, "C002": { "CurrentExpeditionIndex": 9 }, "C_CLEARFOG_E001": {} }
            }
            """);
        Json.Fill(_game.Bucket<StoreItemSpotListModel>(), """
            { "AllStoreItemSpotModels": { "SPOT_GONE": { "EntityID": "SPOT_GONE" }, "SPOT_CAFE_01": { "EntityID": "SPOT_CAFE_01" } } }
            """);
        _game.Restart(after: TimeSpan.FromDays(1)).OpenMap();
        Assert.Equal(["CLEARFOG_E001"], _game.Map.ExpeditionMarkers.Keys);
        Assert.Equal([GROVE], Manager.ExpeditionSites.Keys);
        Assert.NotNull(_game.Get<StoreItemSpotListController>().AllStoreItemSpots[new("SPOT_CAFE_01")].CurrentItemID);
        Assert.Contains("GONE_E001", _game.Get<MellixGameData>().ToJson());
    }

    [Fact]
    public void From_level_99_an_idle_explorer_gets_an_errand_while_all_stories_are_under_way()
    {
        // No quarter has places for errands, so the test adds its own.
        ((List<ID>)_game.Get<OverworldManager>().UnlockedGeneratedExpeditionLocations).AddRange([new("S01_Spot_01"), new("S01_Spot_02")]);
        var player = _game.Bucket<PlayerProgressionModel>();
        Assert.Equal(0, ErrandsAt(level: 99));
        player.PlayerLevel = 98;
        _game.Send("CLEARFOG_E001");
        Assert.Equal([0, 1, 1], new[] { 98, 99, 99 }.Select(ErrandsAt));

        var errand = _game.Send(Manager.GeneratedExpeditions.Keys.Single());
        var (id, reward) = (errand.ExpeditionID, Assert.Single(errand.RewardItems));
        Assert.Equal((50, "ITEM_NECTAR:5"), (errand.BeePower, errand.CostItems.Single().ToString()));

        _game.Restart(after: TimeSpan.FromHours(1));
        var before = _game.Amount(reward.ItemID);
        Manager.GeneratedExpeditions[id].MarkMissionCompleteAndRewardPlayer(showsSequenceOnCollect: true);
        Assert.Equal(before + reward.Amount, _game.Amount(reward.ItemID));
        Assert.Empty(_game.Bucket<ExpeditionListModel>().ExpeditionGeneratedModels);

        int ErrandsAt(int level)
        {
            player.PlayerLevel = level;
            Manager.TryCreateGeneratedExpedition();
            return Manager.GeneratedExpeditions.Count;
        }
    }

    private static void Finish(Expedition expedition, bool succeeds = true)
    {
        expedition.Timer!.HurryTimerFully();
        expedition.WasSuccessful = succeeds;
        expedition.MarkMissionCompleteAndRewardPlayer(showsSequenceOnCollect: true);
    }

    /// <summary>An expedition that ended while the game was closed.</summary>
    private sealed class Trip(ExpeditionStoryModel model) : Expedition(model)
    {
        private readonly ExpeditionStoryModel _model = model;

        public void Roll(ID[] bees, int power, int bonusPower)
        {
            _model.AssignedBees.AddRange(bees);
            _model.TimerData = new(duration: 1, DateTime.UnixEpoch);
            SetFromData(
                "", "", new("Place"), duration: 1, power, bonusPower, new([]), new([]), new([]), ExpeditionType.SITE, locationIcon: null);
            Resume();
        }
    }
}
