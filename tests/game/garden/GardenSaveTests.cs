/*
 * Puts a garden into a given state in a headless game, closes and reopens it with Restart, and
 * checks what comes back from the save. Time away is passed to Restart, so timers have to catch up
 * as the garden is built again. After a restart the tests look controllers up afresh and take only
 * lasting things, such as the entity ID, from the old ones. Two tests go around the restart: one
 * writes and refills a bare model as JSON, the other asks the account provider whether the save
 * looks wiped.
 */
using Amberlea.App;
using Amberlea.Bees;
using Amberlea.Garden;
using Amberlea.Save;
using Newtonsoft.Json.Linq;
using static Amberlea.Tests.Garden.Gardening;

namespace Amberlea.Tests.Garden;

public sealed class GardenSaveTests
{
    /// <summary>
    /// 60 seconds away plus the 115 to 127 still left put visit and cooldown together at about
    /// three minutes, so 600 seconds outlast both and the reward is already waiting.
    /// </summary>
    [Theory]
    [InlineData(60, false)]
    [InlineData(600, true)]
    public void A_visit_that_ends_while_the_game_is_closed_gives_one_reward(int secondsAway, bool isRested)
    {
        using var game = HeadlessGame.AtLevel(4);
        game.Clover.Interact();
        game.Restart(after: TimeSpan.FromSeconds(secondsAway));
        Assert.Equal(isRested, game.Clover.Model.IsAwaitingInteractionCooldownRewardCollection);
        if (!isRested)
            Assert.InRange(game.Clover.InteractionCooldownTimer!.SecondsRemaining, 115, 127);

        // In the rested case the cooldown is over by now, and hurrying it again must not add a
        // second reward.
        game.Clover.HurryCooldownTimer();
        // The tap collects; the ten minutes after it give a wrongly repeated reward time to show
        // up.
        game.Tap(game.Clover).Skip(TimeSpan.FromMinutes(10));
        Assert.Equal((1, 1), (game.Amount("ITEM_XP"), game.Clover.SequenceModel.InteractionCount));
        Assert.False(game.Clover.Model.IsAwaitingRewardCollection);
    }

    [Fact]
    public void A_clipping_that_waits_over_a_restart_does_not_hurry_the_next()
    {
        using var game = HeadlessGame.AtLevel(4);
        var id = game.Bloom(DAISY, 8, 7).EntityID;
        // 25 hours exceed the one-day interval, so a clipping is ready at the first restart. The
        // second one saves and loads it while it waits, when no next timer may be running.
        game.Restart(after: TimeSpan.FromHours(25)).Restart();
        var daisy = game.Garden.AllFlowerControllers[id];
        Assert.Null(daisy.NextClippingTimer);

        game.Tap(daisy);
        Assert.Equal(1, game.Amount("ITEM_CLIPPING_001"));
        // The next day counts from the tap and not from when the clipping ripened; the tolerance
        // covers the moments played since.
        Assert.Equal(TimeSpan.FromDays(1).TotalSeconds, daisy.NextClippingTimer!.SecondsRemaining, tolerance: 2);
    }

    [Fact]
    public void A_tired_flower_rests_on_over_a_restart()
    {
        using var game = HeadlessGame.AtLevel(4);
        var daisy = game.Bloom(DAISY, 8, 7);
        // The rest is dated back by 200 seconds: 200 + 900 = 1100 is short of the 20 minutes
        // (1200), and the further 100 reach it exactly.
        daisy.DeductNectar(daisy.Model.CurrentNectar, secondsSinceCollection: 200);
        game.Restart(after: TimeSpan.FromSeconds(900));
        Assert.Empty(game.Garden.HarvestableFlowers);
        game.Restart(after: TimeSpan.FromSeconds(100));
        Assert.Equal([daisy.EntityID], game.Garden.HarvestableFlowers.Keys);
    }

    [Fact]
    public void What_was_moved_does_not_come_back_and_the_starting_garden_gives_way_to_it()
    {
        using var game = HeadlessGame.AtLevel(4);
        var tree = game.Garden.AllTreeControllers.Values.First();
        // One step along both axes from the tree's own cell, so the clash is with the rest of its
        // footprint and not with its origin.
        var inTheWay = tree.GridPosition + new Vector2Int(1, 1);

        // As if the tree had come with an update, after the clover was moved to where it is to stand.
        game.Garden.Destroy(tree.EntityID);
        // The starting garden leaves modified tiles alone. Without this removal the tree would not
        // be tried again, and nothing would clash.
        game.Garden.Model.AllModifiedTiles.Remove(tree.GridPosition);
        game.Clover.GridPosition = inTheWay;
        game.Restart();

        Assert.Equal(inTheWay, Assert.Single(game.Garden.AllFlowerControllers.Values).GridPosition);
        Assert.Single(game.Garden.AllTreeControllers);
        Assert.Contains(game.Lines, line => line.Text.Contains($"no room for {tree.ItemID}", StringComparison.Ordinal));
    }

    [Fact]
    public void An_obstacle_that_is_found_finished_in_the_save_is_taken_away()
    {
        using var game = HeadlessGame.AtLevel(4);
        var mine = game.Garden.AllMineControllers.Values.First();
        // Counts visits straight on the model, past the steps that normally take a finished
        // obstacle away, so the save holds one that is done but still stands.
        for (var visits = mine.SequenceModel.CurrentElement.InteractionTarget; visits > 0; visits--)
            mine.SequenceModel.CountSingleInteraction();
        // Marks the cell as the player's, so that the starting garden doesn't fill it again and it
        // can be checked for being empty.
        game.Garden.RegisterModifiedTile(mine.GridPosition);
        game.Restart();
        Assert.DoesNotContain(mine.EntityID, game.Garden.Model.AllMineModels);
        Assert.False(game.Views.HasEntity(mine.GridPosition));
    }

    [Fact]
    public void Only_touched_obstacles_are_saved_and_what_cannot_be_read_is_left_out()
    {
        using var game = HeadlessGame.AtLevel(4);
        var bucket = new GardenGridEntityListModel();
        var stages = MineProgressionSequenceModel.CreateProgressionSequence(
            game.Get<DataStore>().Get<MineData>().Items.First(), game.Get<BeeActionSettings>());
        bucket.AllMineModels["untouched"] = new(new("MINE_LOG_01"), new(1, 1), new(stages));
        bucket.AllMineModels["touched"] = new(new("MINE_LOG_01"), new(3, -2), new(stages)) { IsAwaitingInteractionRewardCollection = true };

        var saved = JObject.Parse(Json.Write(bucket));
        // Single yields the JSON property and First its value. Only the mine with a reward waiting
        // was written.
        Assert.Equal("3,-2", (string?)Assert.Single(saved["AllMines"]!).First!["GridPosition"]);

        (saved["AllTrees"], saved["AllModifiedTiles"]) = (null, null);
        // "a" has no value and "b" no item, so both are dropped; "c" lacks only its progress and
        // starts at stage 0.
        saved["AllFlowers"] = JObject.Parse("""
            {
              "a": null,
              "b": { "EntityID": "b", "GridPosition": "1,2" },
              "c": { "EntityID": "c", "ItemID": "FLOWER_001", "GridPosition": "2,2", "ProgressionSequenceModel": null }
            }
            """);
        Json.Fill(bucket, saved.ToString(), new() { OnError = _ => { } });
        // "untouched" was in the bucket before the filling and is gone after it: Fill replaces the
        // entries instead of adding to them.
        Assert.Equal(["touched", "c"], bucket.AllMineModels.Keys.Concat(bucket.AllFlowerModels.Keys));
        // The capital letter is deliberate: entity IDs are found whatever their case.
        Assert.Equal(0, bucket.AllFlowerModels["C"].CurrentStageIndex);
        Assert.Equal((0, 0), (bucket.AllTreeModels.Count, bucket.AllModifiedTiles.Count));
    }

    [Theory]
    [InlineData(4, 3, false)]
    [InlineData(5, 3, true)]
    [InlineData(5, 4, false)]
    public void A_small_garden_after_many_saves_looks_wiped_only_beyond_the_first_levels(int level, int kinds, bool looksWiped)
    {
        using var game = HeadlessGame.AtLevel(level).Restart();
        Assert.False(game.Get<MellixGameData>().IsRelativelyNewSaveData);
        game.Garden.Model.AllDiscoveredEntities.Clear();
        game.Discover([.. Enumerable.Range(1, kinds).Select(kind => $"FLOWER_00{kind}")]);
        var account = game.Get<MellixAccountProvider>();
        Assert.False(account.GetIsSaveDataUnusualAndProbablyBroken());

        // The same garden passed as normal a line earlier, so the number of saves alone tips the
        // verdict.
        account.GetLocalUserData().userGame!.save_seq = 100;
        Assert.Equal(looksWiped, account.GetIsSaveDataUnusualAndProbablyBroken());

        // Five seconds after the garden has been entered, such a game asks for a save.
        game.Open("HiveScene").Open("GardenScene").Play(2);
        Assert.False(IsBackedUp());
        game.Play(4);
        Assert.Equal(looksWiped, IsBackedUp());

        bool IsBackedUp() => game.Lines.Any(line => line.Text.Contains("[backup save]", StringComparison.Ordinal));
    }
}
