/*
 * Tests the card that explains an item, from the text and ingredients that ItemGuide chooses up to
 * the taps that open, change and leave it. Most tests open the card through
 * GuideTooltipSceneController without awaiting it, then let the game play so that loading and
 * animation can finish. The cards are read back by object path, and the Screens string tells which
 * scenes and windows are open. A few neighbours are covered too: the small tooltip, the store and
 * the gains that fly over the garden.
 */
using Amberlea.Collection;
using Amberlea.Overworld;
using Amberlea.Tests.Garden;
using Amberlea.Tests.Overworld;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Tests.UI;

public sealed class GuideTests
{
    [Fact]
    public void Hasty_taps_open_one_card_and_it_shows_what_was_tapped_last()
    {
        using var game = HeadlessGame.AtLevel(1).Discover("FLOWER_101");
        var guide = game.Get<GuideTooltipSceneController>();
        // ToArray starts all three requests before a frame has run. They share one card, so the
        // last, ITEM_101, decides its title, yet the two overtaken tasks must complete as well.
        var taps = new[] { "ITEM_001", "ITEM_030", "ITEM_101" }.Select(item => guide.OpenMenuAsync(new ID(item))).ToArray();
        game.Play();
        Assert.All(taps, tap => Assert.True(tap.IsCompletedSuccessfully));
        Assert.Equal("Radish", game.TextOf("Card/Ribbon/Title"));

        game.Tap("Ingredients/Item").Play();
        Assert.StartsWith("Plant it in your garden.", game.TextOf("Card/Text"), StringComparison.Ordinal);
        // Fetched while the card is open, because the search for the tooltip needs it loaded. The
        // reference is used after closing to see that the shade has faded out.
        var shade = game.Runtime.Scenes.Find<GuideTooltip>()!.Object.At("Blocker")!.Get<Image>()!;
        game.Tap("Card/Close").Play();
        Assert.Equal((0f, false), (shade.Alpha, guide.IsLoadingOrLoaded));

        // The position lies far beyond the screen, so the frame must be pushed back until its
        // upper right corner meets the screen's. It then no longer points at the spot, and the
        // tail is hidden.
        game.Get<TooltipSceneController>().OpenMenuAsync(this, "OKAY", "CONTINUE", new(5000, 5000, 0)).Forget();
        game.Play();
        var corner = ((UiRect)game.Find("Frame").Transform).WorldRect.Max;
        Assert.Equal((game.Runtime.Screen.Size.X, game.Runtime.Screen.Size.Y), (MathF.Round(corner.X), MathF.Round(corner.Y)));
        Assert.False(game.Has("Frame/Card/Tail"));
        game.TapAt(new(20, 20)).Play();
        Assert.DoesNotContain("Tooltip", game.Screens, StringComparison.Ordinal);
    }

    [Theory]
    [InlineData("GardenScene", "ITEM_101")]
    [InlineData("HiveScene", "SPECIAL_UNLOCKFOG_002")]
    [InlineData("OverworldScene", "ITEM_003")]
    public void Go_there_clears_the_view_of_the_world_that_is_open(string world, string item)
    {
        using var game = MapPlayer.With(quarters: 1, "DISCOVERY_SITE_WALNUT").Discover("FLOWER_101").Give("FLOWER_101").Open(world).Play();
        if (world == "HiveScene")
            game.Tap("Cover").Play();
        // The book is opened first and the card over it, so travelling has two layers to clear.
        game.Get<CollectionUIContentSceneController>().OpenMenuAsync().Forget();
        game.Play().Get<GuideTooltipSceneController>().OpenMenuAsync(new(item)).Forget();
        game.Play().Picture("guide-" + item);
        Assert.True(game.Has("Ingredients/Item"));
        // Screens names everything that is open, so equality with the world's name alone proves
        // that both book and card are gone.
        Assert.Equal(world, game.Tap("Footer/Travel").Play(2).Screens);
    }

    [Fact]
    public void A_seedling_s_card_leads_to_the_garden_store_once_it_is_found()
    {
        using var game = MapPlayer.With(quarters: 3).Discover("FLOWER_101");
        Assert.Equal((true, false), Card());
        // The first card has to be closed before the building is given, so that the second call
        // opens a fresh one that knows of the store.
        game.PressBack().Play().Give("DISCOVERY_BUILDING_GARDEN").Settle();
        Assert.Equal((true, true), Card());

        (bool ShowsSeedling, bool Leads) Card()
        {
            game.Get<GuideTooltipSceneController>().OpenMenuAsync(new("ITEM_101")).Forget();
            game.Play();
            return (game.Has("Ingredients/Item"), game.Has("Footer/Travel"));
        }
    }

    [Fact]
    public void The_back_key_closes_the_book_while_the_card_over_it_is_still_on_its_way_out()
    {
        using var game = HeadlessGame.AtLevel(5);
        game.Get<CollectionUIContentSceneController>().OpenMenuAsync().Forget();
        game.Play().Get<GuideTooltipSceneController>().OpenMenuAsync(new("ITEM_101")).Forget();
        var cross = game.Play().Middle("Card/Close");
        // Raw press and release, followed by three frames only, keep the card in the middle of
        // closing when the back key comes. The key must then reach the book beneath.
        game.Runtime.Input.Press(0, cross);
        game.Runtime.Input.Release(0, cross);
        Assert.Equal("GardenScene", game.Frames(3).PressBack().Play().Screens);
    }

    [Fact]
    public void A_recipe_is_told_from_what_it_makes()
    {
        using var game = HeadlessGame.AtLevel(1);
        game.Get<GuideTooltipSceneController>().OpenMenuAsync(new("RECIPE_ITEM_501")).Forget();
        game.Play().Picture("guide-recipe");
        Assert.Equal("RECIPE_ITEM_501", game.Find("Slot/Item").Get<Image>()!.Picture!.Key);
        Assert.Contains("This sheet", game.TextOf("Card/Text"), StringComparison.Ordinal);
    }

    [Fact]
    public void A_plant_opens_by_the_name_that_it_was_announced_with()
    {
        using var game = HeadlessGame.AtLevel(1);
        game.Give("ITEM_XP", 2).Await("LevelUpModalDialog").Play(6);
        var name = game.TextOf("Items/Item/Name");
        // One comparison checks two things: the announced name is the placeholder title "A new
        // flower", and the card opened from it bears the same title.
        Assert.Equal(("A new flower", name), (name, game.Tap("Items/Item").Play().TextOf("Card/Ribbon/Title")));
        game.Tap("Card/Close").Play().AcceptDialogs();

        // A store hides nothing.
        var store = game.Get<BuildingSceneLookup>().Get(BuildingSceneLookup.GARDEN_STORE);
        store.SwitchToSceneAsync().Forget();
        game.Until(() => store.IsLoaded, "the store").Play(2);
        var offers = game.Find("Offers").FindAll<StoreItemListElement>().Select(offer => offer.Object.At("Name")!.Get<Label>()!.Text);
        // The name on the first offer is read before the tap and must be the title of the card
        // that opens.
        Assert.Equal(offers.First(), game.Tap("Offer").Play().TextOf("Card/Ribbon/Title"));
    }

    [Fact]
    public void Gains_fly_over_the_garden()
    {
        using var game = HeadlessGame.New();
        game.Get<ItemManager>().AddAmount(new ItemAmount(new ID("ITEM_101"), 3), new ContextID("ITEM_XP"));
        // Short enough that the gain is still in flight when its amount is read.
        game.Play(0.3);
        Assert.Equal("3", game.TextOf("Gain/Amount"));
    }

    /// <summary>
    /// The second value sets the scene: empty means discovered but not owned, a flower id means
    /// owned, "planted" means standing in the garden, and "unknown" means not yet discovered. Only
    /// the last hides the ingredients, which makes them null.
    /// </summary>
    [Theory]
    [InlineData("ITEM_101", "", "GENERIC_GARDEN_BUY_GET_DESCRIPTION", "FLOWER_101:1")]
    [InlineData("ITEM_101", "FLOWER_101", "GENERIC_GARDEN_PLANT_GET_DESCRIPTION", "FLOWER_101:1")]
    [InlineData("ITEM_101", "planted", "GENERIC_GARDEN_HARVEST_GET_DESCRIPTION", "FLOWER_101:1")]
    [InlineData("ITEM_101", "unknown", "GENERIC_DISCOVER_PLANT_DESCRIPTION", null)]
    public void The_guide_tells_what_the_player_can_do_now(string item, string has, string howToGet, string? ingredients)
    {
        using var game = HeadlessGame.AtLevel(1);
        if (has.StartsWith("FLOWER", StringComparison.Ordinal))
            game.Give(has);
        // ItemGuide is bound in a bare test screen, so its answer can be read without opening a
        // card.
        var screen = game.Show(_ => { }, bindings => bindings.Bind<ItemGuide>()).Container;
        if (has != "unknown")
            game.Discover("FLOWER_101");
        if (has == "planted")
            game.Plant("FLOWER_101", 8, 7);
        var entry = screen.Resolve<ItemGuide>().Describe(new ID(item));
        // The template is cut at its first placeholder, since the guide's text has the value
        // filled in there. The leading line break requires the sentence to begin a line of its
        // own.
        Assert.Contains($"\n{game.Get<ILocalisationProvider>().GetString(howToGet).Split('{')[0]}", entry.Text, StringComparison.Ordinal);
        Assert.Equal(ingredients, entry.Ingredients is null ? null : string.Join(' ', entry.Ingredients));
    }

    [Fact]
    public void The_guide_tells_what_the_player_has_to_wait_for()
    {
        using var game = HeadlessGame.AtLevel(1).Discover("FLOWER_001");
        // With the daisy already planted, nothing is left for the player to do but wait for the
        // clipping.
        game.Plant("FLOWER_001", 8, 7);
        var guide = game.Show(_ => { }, bindings => bindings.Bind<ItemGuide>()).Container.Resolve<ItemGuide>();
        Assert.Contains("one a day", guide.Describe(new("ITEM_CLIPPING_001")).Text, StringComparison.Ordinal);
        Assert.Contains("plan comes from a story", guide.Describe(new("SPECIAL_UNLOCKFOG_003")).Text, StringComparison.Ordinal);
    }
}
