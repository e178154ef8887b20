using Amberlea.Levels;
using Amberlea.Recipes;

namespace Amberlea.Tests.Recipes;

public sealed class RecipeTests : IDisposable
{
    private static readonly ID BEAM = new("RECIPE_ITEM_301");
    private static readonly ID LANTERN = new("RESEARCH_CLEARFOG_001");
    private static readonly ID CARPENTRY = new("RECIPEGROUP_CARPENTRY01");

    private readonly HeadlessGame _game = HeadlessGame.AtLevel(1);

    private RecipeManager Recipes => _game.Get<RecipeManager>();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Crafting_takes_the_parts_and_gives_the_result_or_changes_nothing()
    {
        _game.Give(BEAM);
        _game.Give("ITEM_023", 3);
        Assert.True(Recipes.CraftRecipe(BEAM));
        Assert.False(Recipes.CraftRecipe(BEAM));
        Assert.False(Recipes.CraftRecipe(new ID("RECIPE_NOTHING")));
        Assert.Equal((1, 1, 1), (_game.Amount("ITEM_301"), _game.Amount("ITEM_023"), _game.Amount(BEAM)));
        Assert.Equal(
            "ItemCrafted ItemID=ITEM_301",
            Assert.Single(_game.Analytics.Logged, e => e.StartsWith("ItemCrafted", StringComparison.Ordinal)));
    }

    [Fact]
    public void Research_is_used_up_and_leaves_its_page_and_one_that_is_not_held_does_no_harm()
    {
        _game.Give(LANTERN);
        _game.Give("ITEM_NECTAR", 10);
        Assert.Contains(LANTERN, Recipes.GetDiscoveredRecipesForRecipeGroup(RecipeManager.RECIPEGROUP_RESEARCH_ID)!);
        Assert.True(Recipes.CraftRecipe(LANTERN));
        Assert.Empty(Recipes.GetDiscoveredRecipesForRecipeGroup(RecipeManager.RECIPEGROUP_RESEARCH_ID)!);
        Assert.True(Recipes.CraftRecipe(LANTERN));
        Assert.Equal(2, _game.Amount("SPECIAL_UNLOCKFOG_001"));
    }

    [Fact]
    public void A_page_asks_for_attention_when_something_is_new_or_can_be_made()
    {
        Assert.Equal(AttentionLevel.None, Recipes.GetAttentionLevelForRecipeGroup(CARPENTRY));
        _game.Give(BEAM);
        Assert.Equal(AttentionLevel.High, Recipes.GetAttentionLevelForRecipeGroup(CARPENTRY));
        _game.Get<MilestoneManager>().SetRecipeToSeen(BEAM);
        Assert.Equal(AttentionLevel.None, Recipes.GetAttentionLevelForRecipeGroup(CARPENTRY));
        _game.Give("ITEM_023", 4);
        Assert.Equal(AttentionLevel.High, Recipes.GetAttentionLevelForRecipeGroup(CARPENTRY));
        Recipes.CraftRecipe(BEAM);
        Assert.Equal(AttentionLevel.Low, Recipes.GetAttentionLevelForRecipeGroup(CARPENTRY));
        Assert.Equal(
            (CARPENTRY, new ID("BEE_CRAFTER_02")), (Recipes.GetRecipeGroupIDForRecipe(BEAM)!, Recipes.GetBeeIDForRecipeGroup(CARPENTRY)!));
    }

    [Theory]
    [InlineData(3, "UPGRADE_BAKERY02", "")]
    [InlineData(4, "UPGRADE_BAKERY02", "NewRecipeModalDialog")]
    [InlineData(4, "RECIPE_ITEM_301", "NewRecipeModalDialog")]
    [InlineData(4, "UPGRADE_HIVE_001", "")]
    public void From_level_four_on_the_announcer_tells_what_the_bees_can_make(int level, string item, string dialog)
    {
        using var game = HeadlessGame.New();
        game.Bucket<PlayerProgressionModel>().PlayerLevel = level;
        game.Container.Make<NewRecipeAnnouncer>().OnGameInitialisationCompleted();
        game.Give(item);
        Assert.Equal($"GardenScene {dialog}".TrimEnd(), game.Play(2).Screens);
    }
}
