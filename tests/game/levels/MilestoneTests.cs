/*
 * Checks how star dust becomes levels and how progress survives a save. Dust goes in through the
 * inventory or straight into the saved buckets, and MilestoneManager turns it into levels,
 * rewards, events and analytics. Some tests then restart the game or spoil its save, to see that
 * the level holds and no reward is paid twice.
 */
using Amberlea.Levels;
using Amberlea.Save;
using Amberlea.Tests.Save;

namespace Amberlea.Tests.Levels;

public sealed class MilestoneTests
{
    [Fact]
    public void Star_dust_held_at_the_start_and_gained_later_raises_levels_with_their_rewards()
    {
        using var game = HeadlessGame.New();
        // Writing to the bucket bypasses the inventory and its events, so the dust is first
        // noticed at the restart.
        game.Bucket<InventoryCategories>()[InventoryCategoryType.Currency].Add(CurrencyType.XP, 3);
        game.Restart();
        // Of the 3 dust the first level took 2, and 1 is left over.
        Assert.Equal((1, 1), (game.Get<MilestoneManager>().PlayerLevel, game.Get<MilestoneManager>().GetCurrentXP()));
        Assert.Equal(1, game.Amount("DECORATION_001"));

        var heard = new List<string>();
        game.Get<MilestoneManager>().OnPlayerLevelChanged += (before, after) => heard.Add($"{before} to {after}");
        game.Get<Inventory>().OnItemChanged += (_, id, _, _) => heard.Add($"{id} at {game.Get<MilestoneManager>().PlayerLevel}");
        // Exactly two targets are given, so the 1 left over from before must remain after level 3.
        var dust = game.Get<MilestoneManager>().GetXPTargetForLevel(1) + game.Get<MilestoneManager>().GetXPTargetForLevel(2);
        game.Give("ITEM_XP", dust);
        Assert.Equal(["1 to 2", "2 to 3"], heard.Where(h => h.Contains(" to ")));
        // The inventory's last word on the dust comes after both levels are reached, so a listener
        // that reads the level there sees the final one.
        Assert.Equal("ITEM_XP at 3", heard[^1]);
        Assert.Equal((1, 3u), (game.Get<MilestoneManager>().GetCurrentXP(), game.Get<MellixAccountProvider>().PublicData.GetLevel()));
        Assert.Equal(["LevelUp Level=2", "LevelUp Level=3"], LevelUps(game));
        Assert.Contains(CurrencyType.XP, game.Bucket<PlayerProgressionModel>().AllDiscoveredItems);
    }

    [Fact]
    public void Star_dust_given_for_a_new_level_raises_the_next_one_too_and_each_counts_once()
    {
        using var game = HeadlessGame.New();
        game.Get<MilestoneManager>().OnPlayerLevelChanged += (_, level) =>
        {
            // Without this condition each new level would give dust again from inside its own
            // event.
            if (level == 1)
                game.Give("ITEM_XP", game.Get<MilestoneManager>().GetXPTargetForLevel(1));
        };
        game.Give("ITEM_XP", game.Get<MilestoneManager>().GetXPTargetForLevel(0));
        // The second level is reached inside the event of the first and is logged before the outer
        // call gets to log its own. Hence 2 stands before 1, and each appears once.
        Assert.Equal(["LevelUp Level=2", "LevelUp Level=1"], LevelUps(game));
    }

    [Theory]
    [InlineData(20)]
    [InlineData(25)]
    public void At_the_last_level_star_dust_is_kept_and_every_start_goes_well(int level)
    {
        using var game = HeadlessGame.AtLevel(20);
        // The level is set in the save and in the public profile alike, so the next start finds no
        // disagreement. 25 stands for a save beyond the last level.
        game.Bucket<PlayerProgressionModel>().PlayerLevel = game.Get<MellixAccountProvider>().PublicData.Level = level;
        game.Give("ITEM_XP", 20_000_000);
        game.Restart();
        // The whole amount stays as current dust with nothing deducted, and progress reads as
        // full.
        Assert.Equal((level, 20_000_000, 1f), (game.Get<MilestoneManager>().PlayerLevel, game.Get<MilestoneManager>().GetCurrentXP(),
            game.Get<MilestoneManager>().GetXPProgressToNextLevel()));
        // Comparing the texts, not just a count, makes a failure show which errors were logged.
        Assert.Empty(game.Lines.Where(line => line.Level is LogLevel.Error or LogLevel.Exception).Select(line => line.Text));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(-1)]
    [InlineData(99)]
    public void A_save_that_has_lost_its_level_goes_on_with_it_and_earns_nothing_twice(int wrong)
    {
        using var game = HeadlessGame.New().Give("ITEM_XP", 100);
        var before = Progress();
        // The dust must really have raised several levels, or a save set back to 0 would prove
        // little.
        Assert.InRange(before.Level, 4, 10);

        var save = game.Save;
        save["PlayerProgressionData"]!["PlayerLevel"] = wrong;
        game.StartWith(save);
        // Amber is compared too, because climbing the same levels again would pay their rewards
        // again.
        Assert.Equal(before, Progress());

        (int Level, int Dust, int Amber) Progress() =>
            (game.Get<MilestoneManager>().PlayerLevel, game.Amount("ITEM_XP"), game.Amount("ITEM_HC"));
    }

    [Fact]
    public void The_save_keeps_recipes_and_discoveries()
    {
        var recipe = new ID("RECIPE_ITEM_301");
        using var game = HeadlessGame.New();
        game.Give(recipe);
        game.Get<MilestoneManager>().IncrementRecipeUse(recipe);
        // The use is recorded but reads as 0 until the recipe has been seen; then the same use
        // counts as 1.
        Assert.Equal(0, game.Get<MilestoneManager>().GetRecipeNumUses(recipe));
        game.Get<MilestoneManager>().SetRecipeToSeen(recipe);
        Assert.Equal(1, game.Get<MilestoneManager>().GetRecipeNumUses(recipe));

        var saved = Json.Write(game.Bucket<PlayerProgressionModel>());
        Assert.Contains("""
            "AllRecipeUseStats":{"RECIPE_ITEM_301":{"RecipeID":"RECIPE_ITEM_301","HasSeen":true,"NumberTimesUsed":1}}
            """, saved);
        // The bucket is emptied first, so what is found afterwards can only come from the JSON.
        game.Bucket<PlayerProgressionModel>().Clear();
        Json.Fill(game.Bucket<PlayerProgressionModel>(), saved);
        Assert.True(game.Get<MilestoneManager>().IsRecipeSeen(recipe) && game.Get<MilestoneManager>().DiscoveredItems.Contains(recipe));
    }

    /// <summary>
    /// The prefix also fits the events of the level dialog, so callers read the log before a dialog
    /// has been played.
    /// </summary>
    private static IEnumerable<string> LevelUps(HeadlessGame game) =>
        game.Analytics.Logged.Where(e => e.StartsWith("LevelUp", StringComparison.Ordinal));
}
