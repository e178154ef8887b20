/*
 * Leafs through the collection book as a player would and checks its tabs, badges, pages, rewards
 * and replayed scenes. OpenBook leads there from the garden, TurnTo changes the tab, and HasBadge
 * looks for a badge below a path. Tests prepare bees, friends and chores directly in their models,
 * then read the outcome from texts, amounts and the names of the open screens. The time played
 * after a move lets the change of screen end before the next tap.
 */
using Amberlea.Bees;
using Amberlea.Collection;
using Amberlea.Cutscenes;
using Amberlea.Friends;
using Amberlea.Garden;
using Amberlea.Levels;
using Amberlea.Tests.Bees;
using Amberlea.Tests.Garden;
using static Amberlea.Tests.Bees.Beekeeping;

namespace Amberlea.Tests.Collection;

public sealed class CollectionTests
{
    private const string BOOK = "CollectionUIContentScene";
    private const string PAGE = "CollectionUIInfoScene";
    private const string STAR_DUST = "ITEM_XP";
    private const string TAB = "Tabs/Viewport/Content/";
    private const string PIMS_CARD = "Gardener/" + PIM;

    [Fact]
    public void The_large_pictures_of_the_news_are_read_while_the_page_turns()
    {
        using var game = HeadlessGame.AtLevel(5).Open("CollectionUIContentScene").Play();
        var asked = new List<string>();
        // The loader is added once the book is open, so earlier requests are not counted. TurnTo
        // plays just 0.7 seconds, and the three large pictures must be asked for within them.
        game.Runtime.Assets.AddLoader(key =>
        {
            asked.Add(key);
            return Task.FromResult<Picture?>(game.Runtime.Pictures.Find(key));
        });
        TurnTo(game, "News");
        Assert.Equal(3, asked.Count(key => key.StartsWith("stage-", StringComparison.Ordinal)));
    }

    [Fact]
    public void A_page_pays_once_and_its_badges_stay_out_after_a_restart()
    {
        using var game = HeadlessGame.AtLevel(4);
        // Marks the others as seen, which leaves Pim and the HCCharacter as the sources of badges.
        // Without this the book would still have a badge at the end.
        game.Get<CollectionUIInformation>().Model.AllViewedIDs
            .UnionWith([new(VIVIAN), new("BEE_CRAFTER_01"), .. game.Garden.DiscoveredEntitiesIDs]);
        var starDust = game.Amount(STAR_DUST);
        Assert.True(HasBadge(OpenBook(game), PIMS_CARD));
        // A tab's badge is read while another tab is open: that of Bees from News, and that of
        // News from Bees.
        Assert.True(HasBadge(TurnTo(game, "News"), TAB + "Bees"));
        Assert.False(HasBadge(TurnTo(game, "Bees"), TAB + "News"));

        game.Tap(PIMS_CARD).Await(PAGE).Play().PressBack().Play();
        Assert.Equal("GardenScene " + BOOK, game.Screens);
        Assert.False(HasBadge(game, PIMS_CARD));

        // Pim's page is visited a second time after the restart, yet the star dust stands just 5
        // above the start, so both the payment and the seen mark were saved.
        OpenBook(game.Restart()).Tap(PIMS_CARD).Await(PAGE).Play().PressBack().Play();
        Assert.Equal(starDust + 5, game.Amount(STAR_DUST));
        Assert.False(HasBadge(game, TAB + "News") || HasBadge(TurnTo(game, "Plants"), TAB + "Bees"));

        // The book keeps its badge in the garden until the page of the HCCharacter has been opened
        // as well.
        Assert.True(HasBadge(game.PressBack().Play(), "Book"));
        TurnTo(OpenBook(game), "Friends").Tap("HCCharacter").Await(PAGE).Play().PressBack().Play().PressBack().Play();
        Assert.False(HasBadge(game, "Book"));
    }

    [Fact]
    public void What_is_unknown_has_no_page_and_two_quick_taps_open_only_one()
    {
        using var game = HeadlessGame.AtLevel(4);
        Assert.DoesNotContain(PAGE, OpenBook(game).Tap("Gardener/" + DORRIT).Play().Screens);

        var pages = game.Get<CollectionUIInfoSceneController>();
        // Neither call is awaited, so the second comes while the first page is still opening. The
        // first one wins: a single panel exists, and it is Pim's.
        pages.OpenMenuAsync(new(PIM)).Forget();
        pages.OpenMenuAsync(new(VIVIAN)).Forget();
        Assert.Equal(PIM, Assert.Single(game.Play().Runtime.Scenes.Loaded.SelectMany(s => s.FindAll<InfoPanelBase>())).Object.Name);
    }

    [Fact]
    public void The_last_claimed_chore_brings_the_next_rank_and_each_claim_pays_once()
    {
        using var game = HeadlessGame.AtLevel(4);
        var chores = game.Bee(PIM).BeeModel.BeeChores;
        // The keys are copied because the last claim brings the chores of the next rank, which
        // would change the collection in the midst of the loop.
        var finished = chores.Keys.ToList();
        foreach (var chore in chores.Values)
            chore.CurrentProgress = 99;
        OpenBook(game).Tap(PIMS_CARD).Await(PAGE).Play();
        var starDust = game.Amount(STAR_DUST);

        foreach (var chore in finished)
        {
            // The rank must still be 1 before each claim, the last included, so no earlier claim
            // may raise it.
            Assert.Equal(1, game.Bee(PIM).BeeModel.Rank);
            // The spot is worked out once and tapped twice, as the button may be gone after the
            // first tap. The second must pay nothing: four chores would bring 4 times 5, or 20
            // star dust, not 40.
            var button = game.Middle(chore + "/State/Claim");
            game.TapAt(button).TapAt(button);
        }

        game.Await("NewBeeModalDialog").Play().Picture("new-rank");
        Assert.Equal(starDust + (5 * finished.Count), game.Amount(STAR_DUST));
        Assert.Equal(("New rank: Planter", "Gardener, Planter"), (game.TextOf("Dialog/Ribbon"), game.TextOf("Right/Sub")));
        Assert.Equal("Brings 2.25 nectar a minute now, up from 2.", game.TextOf("Dialog/Body"));
        // The page still open behind the dialog must already list the chores of the new rank,
        // starting from 0.
        Assert.All(game.Bee(PIM).RankData.BeeChoreDataList, c => Assert.Equal($"0/{c.Target}", game.TextOf(c.GeneratedID + "/State")));
    }

    [Fact]
    public void The_work_that_a_bee_ends_while_her_page_is_open_counts_on_it()
    {
        using var game = HeadlessGame.AtLevel(4);
        OpenBook(game).Tap(PIMS_CARD).Await(PAGE).Play();
        var count = game.TextOf("NURTURE_FLOWER/State");
        game.Send(PIM, game.Clover).Play(8);
        // A text such as 0/3 must have become 1/3 without the page being opened again.
        Assert.Equal(count.Replace("0/", "1/", StringComparison.Ordinal), game.TextOf("NURTURE_FLOWER/State"));
    }

    [Fact]
    public void What_a_level_brings_while_the_book_is_open_counts_in_the_bag()
    {
        const string WATERING_CAN = "ITEM_001";
        using var game = HeadlessGame.AtLevel(4).Give(WATERING_CAN, 2);
        Assert.Equal("2", TurnTo(OpenBook(game), "Inventory").TextOf(WATERING_CAN + "/Amount"));
        // The star dust brings a new level, whose gift adds 4 cans to the 2. The tab is not turned
        // again, so the open page has to follow the bag by itself.
        Assert.Equal("6", game.Give(STAR_DUST, 35).Play().TextOf(WATERING_CAN + "/Amount"));
    }

    [Fact]
    public void A_scene_that_has_begun_can_be_played_again_and_again_and_a_locked_one_not_at_all()
    {
        const string SEEN = "CUTSCENE_GARDEN_INTRO";
        using var game = HeadlessGame.AtLevel(2);
        // Plays the scene once so that it counts as begun; the restart after it shows that this is
        // remembered.
        game.Get<CutsceneSceneController>().StartCutsceneAsync(SEEN, displayAsOverlay: true).Forget();
        SkipCutscene();

        // This scene has not begun yet, so the tap must leave the screens as they are.
        TurnTo(OpenBook(game.Restart()), "Cutscenes").Tap("CUTSCENE_HIVE_INTRO").Play();
        Assert.Equal("GardenScene " + BOOK, game.Screens);
        game.Tap(SEEN);
        SkipCutscene();

        // With scenes switched off the tap leads nowhere. The flag goes back on after that, and
        // the next tap must play the scene, so a vain attempt may not block later ones.
        game.Get<CutsceneSceneController>().CutscenesEnabled = false;
        game.Tap(SEEN).Play().Get<CutsceneSceneController>().CutscenesEnabled = true;
        game.Tap(SEEN);
        SkipCutscene();
        Assert.Equal("GardenScene " + BOOK, game.Screens);
        Assert.Equal("GardenScene", game.PressBack().Play().Screens);

        void SkipCutscene() => game.Await("CutsceneScene").Play().PressBack().Play(2);
    }

    [Fact]
    public void A_friend_is_shown_once_she_has_been_met_and_her_button_leads_to_the_map()
    {
        const string LULU = "FORESTFRIEND_001";
        using var game = HeadlessGame.AtLevel(4);
        // At level 0 she exists but does not count as met: her name is hidden and she has no
        // badge.
        var lulu = Meet(game, game.Get<DataStore>().Get<ForestFriendData>().Get(new(LULU)), level: 0);
        Assert.Equal(("???", false), (TurnTo(OpenBook(game), "Friends").TextOf(LULU + "/Name"), HasBadge(game, LULU)));

        // The level is set on the model directly, so the book is closed and opened again before
        // the name and badge are read.
        lulu.FriendshipLevel = 2;
        Assert.Equal(
            ("Lulu", true), (TurnTo(OpenBook(game.PressBack().Play()), "Friends").TextOf(LULU + "/Name"), HasBadge(game, LULU)));
        game.Tap(LULU + "/Visit").Await("OverworldScene").Play(2);
        Assert.DoesNotContain(BOOK, game.Screens);
    }

    [Fact]
    public void What_a_friend_loves_is_found_out_by_presents_until_she_is_family()
    {
        using var game = HeadlessGame.AtLevel(4);
        var data = game.Get<DataStore>().Get<ForestFriendData>().Get(new("FORESTFRIEND_001"));
        // One level below the top there is still something to find out, at the top nothing. Levels
        // run up to the number of entries, as the ranks of bees do.
        Assert.True(HasQuestionsAt(data.Levels.Count - 1));
        Assert.False(HasQuestionsAt(data.Levels.Count));

        bool HasQuestionsAt(int level)
        {
            Meet(game, data, level);
            game.Get<CollectionUIInfoSceneController>().OpenMenuAsync(data.ID).Forget();
            // Read while the page is open, since PressBack takes it away, and with it the items
            // looked for.
            var hasQuestions = game.Await(PAGE).Play().Has("UnknownItem");
            game.PressBack().Play();
            return hasQuestions;
        }
    }

    [Fact]
    public void Every_tab_page_and_chore_has_its_pictures_and_its_words()
    {
        using var game = HeadlessGame.AtLevel(4);
        // Holds dialogs back until the test ends. Each bee given below would otherwise bring up
        // her NewBeeModalDialog and stand in the way of the taps.
        using var stash = game.Get<ModalDialogController>().CreateDialogStashScope(this);
        var (data, information) = (game.Get<DataStore>(), game.Get<CollectionUIInformation>());
        ID[] plants = [.. data.Get<FlowerData>().AllItemIDs, .. data.Get<TreeData>().AllItemIDs];
        game.Discover([.. plants.Select(plant => plant.Value)]);
        game.Bucket<PlayerProgressionModel>().AllDiscoveredItems.UnionWith(data.Get<ItemData>().AllItemIDs);
        foreach (var bee in data.Get<BeeData>().AllItemIDs)
            game.Give(bee.Value);
        foreach (var friend in data.Get<ForestFriendData>().Items)
            Meet(game, friend, friend.Levels.Count);
        // Counted after the preparations have been played through, so that warnings they cause are
        // not put down to the book.
        var linesBefore = game.Play().Lines.Count;

        var chores = data.Get<BeeData>().Items.SelectMany(bee => bee.Levels).SelectMany(rank => rank.BeeChoreDataList);
        // Asks for a capitalised word, perhaps a colon, a space and then text without underscores:
        // "Water: 3 flowers" passes, "WATER_FLOWER" does not.
        Assert.All(chores, chore => Assert.Matches("^[A-Z][a-z]+:? [^_]+$", information.GetLocalisedChoreText(chore)));

        OpenBook(game);
        foreach (var tab in new[] { "Plants", "Friends", "News", "Cutscenes", "Inventory" })
            TurnTo(game, tab);
        var pages = game.Get<CollectionUIInfoSceneController>();
        foreach (var id in plants.Concat(data.Get<BeeData>().AllItemIDs)
            .Concat(data.Get<ForestFriendData>().AllItemIDs).Concat(GuestCollectionData.GuestLookup.Keys))
        {
            pages.OpenMenuAsync(id).Forget();
            // Fails on an empty story and on an underscore anywhere, which would be an id in place
            // of a text.
            Assert.DoesNotMatch("^$|_", game.Await(PAGE).Frames(6).TextOf("Right/Story"));
            // The page has to be closed before the next one is asked for, since a page requested
            // while another is opening is dropped.
            pages.CloseMenuAsync().Forget();
            game.Frames(2);
        }

        Assert.DoesNotContain(game.Lines.Skip(linesBefore), line => line.Level is LogLevel.Warning or LogLevel.Error);
    }

    [Theory]
    [InlineData(Gardening.DAISY, "A new flower!", "Daisy")]
    [InlineData(Gardening.RADISH, "A new vegetable!", "Radish")]
    [InlineData(Gardening.SHRUB, "A new shrub!", "Elder")]
    [InlineData("TREE_001", "A new tree!", "Apple tree")]
    public void A_banner_names_a_discovered_plant_and_goes_by_itself(string plant, string title, string name)
    {
        using var game = HeadlessGame.AtLevel(3);
        var view = game.ViewOf<PlantView>(game.Work(plant));
        game.Get<NewFlowerDiscoveredSceneController>().OpenSceneAsync(view).Forget();
        // The banner is still up at 2.3 seconds. By 3.5 it must have gone without a tap, leaving
        // the garden as the single screen.
        game.Play(2.3).Picture("banner-" + plant);

        Assert.Equal((title, name), (game.TextOf("Card/Ribbon"), game.TextOf("Card/Name")));
        // Compares just the beginning, so the picture's key may carry more than the plant's id.
        Assert.StartsWith(plant, game.Find("Card/Plant").Get<Image>()!.Picture!.Key);
        Assert.Equal("GardenScene", game.Play(1.2).Screens);
    }

    /// <summary>
    /// Has to start in the garden, where the Book button is. The first Play lets a change still
    /// running come to its end, so that the tap is not lost.
    /// </summary>
    private static HeadlessGame OpenBook(HeadlessGame game) => game.Play().Tap("Book").Await(BOOK).Play(0.6);

    private static HeadlessGame TurnTo(HeadlessGame game, string tab) => game.Tap(TAB + tab).Play(0.7);

    /// <summary>
    /// Goes by whether a badge exists below the path. The object at the path itself must exist, so
    /// a mistyped path fails and does not pass for a missing badge.
    /// </summary>
    private static bool HasBadge(HeadlessGame game, string path) => game.Find(path).Find<AttentionBadgeUI>() is not null;

    /// <summary>
    /// Gives the friend's token, takes her from the collection if she is there, and otherwise
    /// creates her. A second call for the same friend thus changes the level of the one already
    /// met. Her data must name a token, as a null one throws here.
    /// </summary>
    private static ForestFriend Meet(HeadlessGame game, ForestFriendData data, int level)
    {
        var friends = game.Give(data.RequiredDiscoverTokenID!.Value).Get<ForestFriendManager>().ForestFriendCollection;
        var friend = friends.GetValueOrDefault(data.ID) ?? game.Get<ForestFriend.Factory>().Create(data.ID);
        friend.FriendshipLevel = level;
        return friend;
    }
}
