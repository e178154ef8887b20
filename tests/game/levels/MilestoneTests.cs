namespace Amberlea.Tests.Levels;

public sealed class MilestoneTests
{
    [Fact]
    public void Star_dust_held_at_the_start_and_gained_later_raises_levels_with_their_rewards()
    {
        using var player = new TestPlayer(before: p => p.Items[InventoryCategoryType.Currency].Add(CurrencyType.XP, 3));
        Assert.Equal((1, 1), (player.Milestones.PlayerLevel, player.Milestones.GetCurrentXP()));
        Assert.Equal(1, player.Amount("DECORATION_001"));

        var heard = new List<string>();
        player.Milestones.OnPlayerLevelChanged += (before, after) => heard.Add($"{before} to {after}");
        player.Inventory.OnItemChanged += (_, id, _, _) => heard.Add($"{id} at {player.Milestones.PlayerLevel}");
        var dust = player.Milestones.GetXPTargetForLevel(1) + player.Milestones.GetXPTargetForLevel(2);
        player.Give("ITEM_XP", dust);
        Assert.Equal(["1 to 2", "2 to 3"], heard.Where(h => h.Contains(" to ")));
        Assert.Equal("ITEM_XP at 3", heard[^1]);
        Assert.Equal((1, 3u), (player.Milestones.GetCurrentXP(), player.Account.PublicData.GetLevel()));
        Assert.Equal(["LevelUp Level=1", "LevelUp Level=2", "LevelUp Level=3"], player.Analytics.Logged);
        Assert.Contains(CurrencyType.XP, player.Progress.AllDiscoveredItems);
    }

    [Fact]
    public void Star_dust_given_for_a_new_level_raises_the_next_one_too_and_each_counts_once()
    {
        using var player = new TestPlayer();
        player.Milestones.OnPlayerLevelChanged += (_, level) =>
        {
            if (level == 1)
                player.Give("ITEM_XP", player.Milestones.GetXPTargetForLevel(1));
        };
        player.Give("ITEM_XP", player.Milestones.GetXPTargetForLevel(0));
        Assert.Equal(["LevelUp Level=2", "LevelUp Level=1"], player.Analytics.Logged);
    }

    [Theory]
    [InlineData(20)]
    [InlineData(25)]
    public void At_the_last_level_star_dust_is_kept_and_every_start_goes_well(int level)
    {
        using var player = new TestPlayer(before: p => p.Progress.PlayerLevel = level);
        player.Give("ITEM_XP", 20_000_000);
        player.Start();
        Assert.Equal((level, 20_000_000, 1f), (player.Milestones.PlayerLevel, player.Milestones.GetCurrentXP(), player.Milestones.GetXPProgressToNextLevel()));
        Assert.Empty(player.Game.Lines.Where(line => line.Level is LogLevel.Error or LogLevel.Exception).Select(line => line.Text));
    }

    [Fact]
    public void The_save_keeps_recipes_and_discoveries()
    {
        var recipe = new ID("RECIPE_ITEM_301");
        using var player = new TestPlayer();
        player.Give(recipe);
        player.Milestones.IncrementRecipeUse(recipe);
        Assert.Equal(0, player.Milestones.GetRecipeNumUses(recipe));
        player.Milestones.SetRecipeToSeen(recipe);
        Assert.Equal(1, player.Milestones.GetRecipeNumUses(recipe));

        var saved = Json.Write(player.Progress);
        Assert.Contains("""
            "AllRecipeUseStats":{"RECIPE_ITEM_301":{"RecipeID":"RECIPE_ITEM_301","HasSeen":true,"NumberTimesUsed":1}}
            """, saved);
        player.Progress.Clear();
        Json.Fill(player.Progress, saved);
        Assert.True(player.Milestones.IsRecipeSeen(recipe) && player.Milestones.DiscoveredItems.Contains(recipe));
    }
}
