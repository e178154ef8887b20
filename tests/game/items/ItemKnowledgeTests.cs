/*
 * Checks what a game at level one tells about its items: their names, rarities, pictures and
 * descriptions, which of them count as discovered or attainable, and what it costs to hurry a
 * wait. xUnit builds the class anew for each case, so a case gets its own headless game and
 * disposes it, and nothing given in one test reaches another. The tests resolve the providers from
 * that game and compare answers, while the hurry costs come from static methods that need no game
 * state.
 */
using Amberlea.Recipes;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Tests.Items;

public sealed class ItemKnowledgeTests : IDisposable
{
    private readonly HeadlessGame _game = HeadlessGame.AtLevel(1);

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData("FLOWER_001", "FLOWER_001_NAME", "FLOWER_001_PLURAL", "Common", "UNKNOWN_FLOWER")]
    [InlineData("FLOWER_101", "FLOWER_101_NAME", "FLOWER_101_PLURAL", "Common", "UNKNOWN_VEGETABLE")]
    [InlineData("ITEM_HC", "ITEM_HC_NAME", "ITEM_HC_PLURAL", null, "UNKNOWN_CURRENCY")]
    [InlineData("RECIPE_ITEM_301", "RECIPE_ITEM_301_NAME", "RECIPE_ITEM_301", null, "UNKNOWN_RECIPE")]
    [InlineData("TREE_001", "TREE_001_NAME", "TREE_001_PLURAL", "Legendary", "UNKNOWN_TREE")]
    [InlineData("BEE_GARDENER_01", "BEE_GARDENER_01_NAME", "BEE_GARDENER_01", null, "NEW_BEE")]
    [InlineData("DECORATION_014", "DECORATION_014_NAME", "DECORATION_014_NAME", "Legendary", "UNKNOWN_ITEM")]
    public void Every_kind_of_item_can_be_named_and_graded(string item, string name, string plural, string? rarity, string standIn)
    {
        var details = _game.Get<BasicDetailsProvider>();
        var id = new ID(item);
        Assert.Equal((name, plural), (details.Get(id).Name, details.Get(id).Plural));
        // A null rarity in the data stands for TryGetRarity returning false, so an item without a
        // grade is told apart from one that is Common.
        Assert.Equal(rarity, details.TryGetRarity(id, out var found) ? found.ToString() : null);
        Assert.Equal(standIn, details.GetUndiscoveredName(id, isDiscovered: false));
        // The rock has no basic details, and TryGet must say so by returning false instead of
        // throwing.
        Assert.False(details.TryGet(new ID("MINE_ROCK_01"), out _));
    }

    /// <summary>
    /// The test gives the game none of these items. FLOWER_101 therefore falls back to the shared
    /// picture, while the other two keep an address equal to their own ID.
    /// </summary>
    [Theory]
    [InlineData("FLOWER_101", "VEGETABLE_UNKNOWN")]
    [InlineData("FLOWER_201", "FLOWER_201")]
    [InlineData("RECIPE_ITEM_501", "RECIPE_ITEM_501")]
    public void A_plant_hides_until_it_has_bloomed_unless_a_fair_has_named_it(string item, string picture) =>
        Assert.Equal(picture, _game.Get<SpriteAddressProvider>().GetItemAddress(new(item), useDiscoveredState: true));

    [Fact]
    public void What_is_announced_or_explained_is_found_under_the_same_name()
    {
        var (data, texts) = (_game.Get<DataStore>(), _game.Get<ILocalisationProvider>());
        for (var rarity = RarityType.Common; rarity < RarityType.Legendary; rarity++)
        {
            var seed = data.Get<ItemData>().Get(new ID($"ITEM_FLOWER_{rarity + 1}a"));
            var heading = texts.GetString(rarity.ToString());
            // The leading space makes the translated rarity start a word, and case is ignored
            // because the heading may be capitalised where the description is not.
            Assert.Contains($" {heading} vegetable", texts.GetString(seed.GetDescription), StringComparison.OrdinalIgnoreCase);
        }

        // The dialog names what research brings. The first research comes before there are such dialogs.
        var research = data.Get<RecipeGroupData>().Get(RecipeManager.RECIPEGROUP_RESEARCH_ID).RecipeList.Skip(1);
        Assert.All(research.Select(data.Get<RecipeData>().Get), recipe => Assert.Equal(
            texts.GetString(_game.Get<BasicDetailsProvider>().Get(recipe.ResultID).Name), texts.GetString(recipe.Name)));
    }

    [Fact]
    public void Only_what_can_be_had_again_counts_as_attainable()
    {
        var discoveries = _game.Get<DiscoveryController>();
        // The discoveries must be ready without waiting, because the lines below query them in the
        // same breath.
        Assert.True(discoveries.InitialiseAsync().IsCompletedSuccessfully);
        var vegetables = new ID("VEGETABLE");
        _game.Give("ITEM_101");
        Assert.Equal([new ID("ITEM_101")], discoveries.GetDiscoveredItemsOfType(vegetables));
        Assert.Empty(discoveries.GetAttainableItemsOfType(vegetables));
        // With nothing attainable the answer is null and not an empty list, so callers have to
        // check for it.
        Assert.Null(discoveries.GetTypesForAttainableItems());

        _game.Give("FLOWER_101");
        // The only ITEM_101 is taken away again, so what makes it attainable is the plant that was
        // given and not the stock.
        _game.Get<Inventory>().RemoveAmount(new ID("ITEM_101"), 1);
        Assert.Equal([new ID("ITEM_101")], discoveries.GetAttainableItemsOfType(vegetables));
        Assert.Equal([vegetables], discoveries.GetTypesForAttainableItems(item => item.HCValue > 0));
    }

    /// <summary>
    /// Up to 30 seconds are free. The plant costs fit one drop for each started 1200 seconds: 1201
    /// gives 2 and 86400 gives 72. An expedition pays 25 for the first hour but 313 for a day, so
    /// the other 23 hours cost about 12.5 each.
    /// </summary>
    [Theory]
    [InlineData(30, 0, 0)]
    [InlineData(30.5, 1, 1)]
    [InlineData(90, 1, 1)]
    [InlineData(300, 4, 1)]
    [InlineData(1200, 11, 1)]
    [InlineData(1201, 11, 2)]
    [InlineData(3600, 25, 3)]
    [InlineData(86400, 313, 72)]
    public void Hurrying_costs_less_for_each_further_hour(double seconds, int expedition, int plant) => Assert.Equal(
        (expedition, plant),
        (MonetizationManager.GetHurryHCCostForNormalCooldown(seconds), MonetizationManager.GetHurryHCCostForTrivialCooldown(seconds)));
}
