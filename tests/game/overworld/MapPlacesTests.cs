/*
 * Drives the headless game as a player on the overworld map would, and checks what ruins, sites,
 * homes, the notice board, pins and fog show and open there. Each test builds its own game, either
 * with MapPlayer.With, which ends on the open map, or with HeadlessGame.AtLevel, and disposes of
 * it at the end. The MapPlayer helpers then send and collect trips, pan and tap. Settle runs
 * sequences down to rest while Play stops in the middle of them, so which of the two a test calls
 * is often the point of it. Scene switches are started with Forget, so their screen is awaited
 * before the next step.
 */
using System.Numerics;
using Amberlea.Cutscenes;
using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.Overworld;
using Amberlea.Recipes;

namespace Amberlea.Tests.Overworld;

public sealed class MapPlacesTests
{
    /// <summary>
    /// Serves both as the location's ID and as the key of its picture once it is whole; the ruin's
    /// picture has _LOCKED behind it.
    /// </summary>
    private const string STORE = "BUILDING_GARDEN";
    /// <summary>
    /// The place's ID, from which the key of the home's picture (_HOME) and the image of a visit
    /// note (_Full) are built.
    /// </summary>
    private const string LULU = "FORESTFRIEND_001";

    /// <summary>
    /// ITEM_023 alone is not the whole cost, so the first tap on Rebuild must take none of the
    /// three and leave the ruin as it is.
    /// </summary>
    [Fact]
    public void A_ruin_is_rebuilt_once_its_whole_cost_is_there_and_then_lets_the_player_in()
    {
        using var game = MapPlayer.With(quarters: 3, "DISCOVERY_BUILDING_GARDEN");
        game.Give("ITEM_023", 3).LookAt(STORE).Tap(STORE).Play().Picture("rebuild-missing").Tap("Deal/Rebuild");
        Assert.Equal((3, "BUILDING_GARDEN_LOCKED"), (game.Amount("ITEM_023"), game.PictureOf(STORE)));

        // The deal is still open after the refused tap, so Rebuild is tapped again without another
        // tap on the ruin.
        game.Give("ITEM_024").Play().Picture("rebuild-ready").Tap("Deal/Rebuild");
        // Cost and reward are booked with the tap, before anything is seen of the rebuilding: the
        // items are gone and the tokens there while the picture is still the ruin's.
        Assert.Equal((0, 0, 4), (game.Amount("ITEM_023"), game.Amount("ITEM_024"), game.Amount("ITEM_TOKEN_GARDEN")));
        Assert.Equal("BUILDING_GARDEN_LOCKED", game.PictureOf(STORE));
        Assert.False(game.Get<ModalDialogController>().IsShowingDialog);

        // 0.9 seconds catches the smoke for the picture. LargeItemFeedback is awaited by name
        // because Settle has no condition of its own for that screen.
        game.Play(0.9).Picture("rebuild-smoke").Await("LargeItemFeedback").Settle().Picture("rebuilt");
        Assert.Equal(STORE, game.PictureOf(STORE));
        game.Tap(STORE).Await("StoreGardenScene");
    }

    [Fact]
    public void A_ruin_that_a_story_rebuilds_answers_with_the_storys_trip_wherever_that_leads()
    {
        const string RUIN = "BUILDING_OBSERVATORY";
        using var game = MapPlayer.With(quarters: 6);
        // The ruin is asked three times for each trip: before it is sent, while it is under way,
        // and when its time is up but nobody has collected it. Only collecting may move the answer
        // on to the next trip in the list.
        foreach (var episode in new[] { "C122_E002", "C122_E004", "C122_E006", "C122_E008" })
        {
            Assert.Equal(episode, Answer());
            var trip = game.Send(episode);
            Assert.Equal(episode, Answer());
            // These are the steps of Fly done singly, since Fly sends and ends a trip in one go
            // and would leave no moment to ask in between.
            trip.WasSuccessful = true;
            trip.Timer!.HurryTimerFully();
            Assert.Equal(episode, Answer());
            game.Collect(trip).Settle();
        }

        // The picture has lost its _LOCKED ending through the trips alone; no deal was ever
        // tapped.
        Assert.Equal(RUIN, game.PictureOf(RUIN));

        // Closes the panel again before it reads the controller, which still holds the last trip
        // it loaded, so that the next LookAt and Tap meet the bare map.
        string Answer()
        {
            game.LookAt(RUIN).Tap(RUIN).Await("ExpeditionPanel").Play().PressBack().Play();
            return game.Get<ExpeditionPanelSceneController>().LastExpeditionLoaded!.ExpeditionID.Value;
        }
    }

    [Fact]
    public void A_site_answers_with_its_own_trip_while_a_story_waits_there()
    {
        const string SITE = "SITE_BROOK";
        using var game = MapPlayer.With(quarters: 6);
        // The two story trips follow the discovery in this order, each one collected and settled
        // before the next is sent.
        foreach (var trip in new[] { "DISCOVER_SITE_BROOK", "C016_E001", "C016_E002" })
            game.Collect(game.Fly(trip)).Settle();

        // After the restart the map has to be opened again, so the answer comes from restored
        // state and not from what the earlier map remembered.
        game.Restart().Settle().OpenMap().LookAt(SITE).Tap(SITE).Await("ExpeditionPanel");
        Assert.Equal(SITE, game.Get<ExpeditionPanelSceneController>().LastExpeditionLoaded!.ExpeditionID.Value);
    }

    [Fact]
    public void A_site_whose_trip_came_back_before_the_map_was_opened_lets_her_unpack()
    {
        const string SITE = "SITE_WALNUT";
        using var game = MapPlayer.With(quarters: 1, "DISCOVERY_SITE_WALNUT");
        // Fly ends the trip but does not collect it. The map that is opened after the visit to the
        // garden therefore finds it already complete, and the panel must still load it.
        game.Fly(SITE);
        game.Get<GardenSceneController>().SwitchToSceneAsync().Forget();
        game.Await("GardenScene").Play(3).OpenMap().LookAt(SITE).Tap(SITE).Await("ExpeditionPanel");
        Assert.Equal(SITE, game.Get<ExpeditionPanelSceneController>().LastExpeditionLoaded!.ExpeditionID.Value);
    }

    /// <summary>
    /// The upgrade token comes along with the discovery, so the store is whole without the
    /// rebuilding ever having been played, and its five spots must be there all the same.
    /// </summary>
    [Fact]
    public void A_store_that_came_whole_with_its_token_gets_its_spots_at_the_door()
    {
        using var game = MapPlayer.With(quarters: 3, "DISCOVERY_BUILDING_GARDEN", "UPGRADE_BUILDING_GARDEN");
        game.LookAt(STORE).Tap(STORE).Await("StoreGardenScene");
        Assert.Equal(5, game.Get<StoreItemSpotListController>().AllStoreItemSpots.Count);
    }

    [Fact]
    public void A_drag_from_a_house_or_a_pin_pans_and_opens_nothing()
    {
        using var game = MapPlayer.With(quarters: 3, "DISCOVERY_BUILDING_GARDEN");
        // One drag starts on a building and one on the arrow of a trip's pin, as both also answer
        // to taps.
        foreach (var (place, thing) in new[] { (STORE, STORE), ("SITE_WALNUT", "ExpeditionMarker(DISCOVER_SITE_WALNUT)/Offset/Pin/Arrow") })
        {
            // Both the camera's position and the screen point of the drag depend on where the
            // camera stands, so they are read only after LookAt has panned.
            var before = game.LookAt(place).CameraPosition;
            var from = game.Runtime.Drawing.MainCamera!.ToScreen(game.Find(thing).Transform.Position);
            game.Drag(from, from + new Vector2(200, 0)).Play();
            // The map follows the pointer: 200 to the right on the screen moves the camera to the
            // left, so its X must fall, here by more than 1.
            Assert.True(game.CameraPosition.X < before.X - 1);
            Assert.Equal("OverworldScene", game.Screens);
        }
    }

    [Fact]
    public void The_notice_board_shows_a_note_for_each_order_and_opens_them()
    {
        const string BOARD = "BUILDING_NOTICEBOARD";
        using var game =
            MapPlayer.With(quarters: 2, "DISCOVERY_BUILDING_NOTICEBOARD", "ITEM_101", "ITEM_102", "ITEM_124", "ITEM_002", "ITEM_003");
        // As a ruin the board shows no notes; they are counted again after it has been rebuilt.
        Assert.Empty(Notes());
        game.Give("ITEM_023", 4).LookAt(BOARD).Tap(BOARD).Play().Tap("Deal/Rebuild").Settle();
        var orders = game.Get<OrderManager>().OrderBoardOrders.Where(order => order.OrderState == OrderInfoState.Active).ToList();
        // Only the first order gets its cost, so that its note shows the Ready mark. The check
        // below relies on the first view found belonging to the first order.
        game.Get<Inventory>().AddItems(orders[0].CostList.AsReadOnly());
        game.Play().Picture("notice-board");
        Assert.Equal(orders.Count, Notes().Count);
        Assert.True(Notes()[0].Object.At("Ready")!.Active);
        game.Tap(BOARD).Await("OrderBoard");

        // Searches the board anew on each call, because the notes hanging there change during the
        // test.
        List<InWorldOrderBoardNoticeView> Notes() => [.. game.Place(BOARD).Object.FindAll<InWorldOrderBoardNoticeView>()];
    }

    [Fact]
    public void A_friend_is_met_at_the_first_knock_and_then_the_door_opens()
    {
        using var game = MapPlayer.With(quarters: 1, "DISCOVERY_FORESTFRIEND_001");
        var (cutscenes, started) = (game.Get<CutsceneSceneController>(), new List<string>());
        // Collects the names of the cutscenes in the order they start, for the exact comparison at
        // the end.
        cutscenes.OnCutsceneStarted += started.Add;
        ((OverworldForestFriendView)game.LookAt(LULU).Place(LULU)).OpenBuilding();
        // The knock is abandoned at once by leaving for the garden. The end of the unrelated
        // cutscene that follows there must not be taken for the end of the meeting and open the
        // home, so the garden has to remain the only screen.
        game.Get<GardenSceneController>().SwitchToSceneAsync().Forget();
        game.Await("GardenScene").Play(3);
        cutscenes.StartCutsceneAsync("CUTSCENE_LEVEL_008", displayAsOverlay: true).Forget();
        game.Await("CutsceneScene").Play().Tap("Skip").Play(3);
        Assert.Equal("GardenScene", game.Screens);

        // Forgets what the first half started, so that the list ends up with the second knock's
        // cutscenes alone.
        started.Clear();
        game.Open("OverworldScene").LookAt(LULU).Tap(LULU).Until(() => cutscenes.IsLoaded, "the meeting");
        // Skipping the meeting must lead on into the home without a second tap.
        game.Play(3).Tap("Skip").Await("ForestFriendLulu");
        Assert.Equal(["CUTSCENE_MEET_LULU"], started);
    }

    [Fact]
    public void A_discovery_that_the_home_and_the_panel_both_ask_for_plays_once()
    {
        using var game = MapPlayer.With(quarters: 1);
        var (overworld, story, ended) = (game.Get<OverworldManager>(), new ID("DISCOVER_FORESTFRIEND_001"), 0);
        var trip = game.Fly(story.Value);
        game.Get<GardenSceneController>().SwitchToSceneAsync().Forget();
        // Counts finished discovery animations, so a second playing would make it 2.
        overworld.OnDiscoverLocationAnimationEnded += _ => ended++;
        game.Await("GardenScene").Play().Collect(trip);

        // As after a story's cutscene.
        (overworld.DiscoverAnimationCutscene, overworld.DiscoverAnimationCutsceneExpeditionID) = (true, story);
        // Settle may return between two playings; the further six seconds give a second one time
        // to end and be counted.
        game.Settle().Play(6);
        Assert.Equal((1, "FORESTFRIEND_001_HOME"), (ended, game.PictureOf(LULU)));
    }

    [Fact]
    public void A_ruin_wears_its_arrow_only_when_its_cloud_has_gone()
    {
        using var game = MapPlayer.With(quarters: 3);
        // Half a second stops in the middle of the discovery, when the arrow must still be
        // missing; Settle then plays it to its end.
        game.Collect(game.Fly("DISCOVER_BUILDING_GARDEN")).Play(0.5);
        Assert.Null(Arrow());
        game.Settle();
        Assert.NotNull(Arrow());

        RebuildAttentionBadgeUI? Arrow() => game.Place(STORE).Object.Find<RebuildAttentionBadgeUI>();
    }

    [Fact]
    public void A_cutscene_that_was_seen_on_the_map_does_not_mislead_the_next_discovery()
    {
        using var game = MapPlayer.With(quarters: 1);
        var (overworld, discovered) = (game.Get<OverworldManager>(), new List<string>());
        // Gives the second story trip a cutscene at its end. This has to be in the data before
        // that trip is flown, and no restart may follow, since that would undo it.
        game.Change<StoryExpeditionData>(stories =>
            [.. stories.Select(story => story.ID == "C001_E002" ? story with { CompleteCutscene = new("CUTSCENE_KETTLE", true) } : story)]);
        game.Collect(game.Fly("C001_E001")).Settle().Collect(game.Fly("C001_E002")).Settle();
        // Subscribed only after the story trips have settled, so the list holds the later
        // discovery alone.
        overworld.OnDiscoverLocationAnimationEnded += discovered.Add;

        var trip = game.Fly("DISCOVER_FORESTFRIEND_001");
        game.Get<GardenSceneController>().SwitchToSceneAsync().Forget();
        game.Await("GardenScene").Play().Collect(trip).Settle();
        // Compares the whole list, so a missing, repeated or wrongly named discovery fails.
        Assert.Equal([LULU], discovered);
    }

    [Fact]
    public void A_sequence_whose_map_is_taken_away_still_opens_its_quarter_and_lets_the_dialogs_go()
    {
        using var game = MapPlayer.With(quarters: 0);
        // Leaves the map 0.3 seconds into the sequence that clears the first quarter's fog.
        game.Collect(game.Fly("CLEARFOG_E001")).Play(0.3);
        game.Get<GardenSceneController>().SwitchToSceneAsync().Forget();
        // Settle is a check here too: it fails if dialogs stay blocked, as they would if the
        // interrupted sequence never released them.
        game.Await("GardenScene").Settle().OpenMap();
        Assert.Equal(TileState.Empty, game.FogOver(LULU));
        Assert.Contains("DISCOVER_SITE_WALNUT", game.Map.ExpeditionMarkers.Keys);
    }

    [Fact]
    public void The_letter_hangs_over_the_island_until_it_is_taken_and_the_mist_goes()
    {
        using var game = MapPlayer.With(quarters: 4);
        game.LookAt("S99_Marker_FOG").Picture("map-letter");
        // Kept from before the fog goes, so that the check at the end looks at this very pin and
        // not at one found later.
        var pin = game.Find("Letter/Pin");
        game.TapAt(game.Runtime.Drawing.MainCamera!.ToScreen(pin.Get<BoxShape>()!.Bounds.Centre)).Await("PremiumIsland");
        // The token is given directly and not through the screen that the letter has opened.
        game.Give("UPGRADE_CLEARFOG_099").Settle().Picture("map-island");
        Assert.False(pin.Active);
        Assert.Equal(TileState.Empty, game.FogOver("SITE_SHORE"));
    }

    [Fact]
    public void The_island_opens_for_a_player_who_has_not_been_on_the_map_since_the_start()
    {
        // MapPlayer.With would open the map, so the game is built by hand and restarted. The token
        // itself must then bring the player to the map, as nothing here asks for that scene.
        using var game = HeadlessGame.AtLevel(5).Restart().Settle();
        game.Give("UPGRADE_CLEARFOG_099").Settle();
        Assert.Equal("OverworldScene", game.Screens);
        Assert.Equal(TileState.Empty, game.FogOver("SITE_SHORE"));
    }

    [Fact]
    public void A_pin_counts_down_and_its_last_half_minute_is_free()
    {
        const string TRIP = "DISCOVER_SITE_WALNUT";
        using var game = MapPlayer.With(quarters: 1);
        var trip = game.LookAt("SITE_WALNUT").Send(TRIP);
        var pin = game.Play().Map.ExpeditionMarkers[TRIP];
        // Calls the handler directly while much more than half a minute is left; it must do
        // nothing, and the trip stays in progress.
        pin.FreeHurryButtonTapped();
        Assert.True(game.Play().Get<ExpeditionManager>().AllExpeditions[TRIP].IsInProgress);

        // Skips all but the last 20 seconds, which lies inside the free half minute. With 10
        // minutes left, for example, it would skip 9:40.
        game.Skip(trip.Timer!.TimeRemaining - TimeSpan.FromSeconds(20)).Picture("map-free");
        var free = game.Middle($"ExpeditionMarker({TRIP})/Offset/Pin/Sign/Pill/Free");
        game.TapAt(game.Runtime.Drawing.MainCamera!.ToScreen(free));
        Assert.Equal((true, false), (trip.IsComplete, pin.Object.Active));
    }

    [Fact]
    public void A_click_that_comes_late_for_a_free_return_doesnt_enter_the_cafe_behind_the_pin()
    {
        const string TRIP = "SITE_MILL";
        using var game = MapPlayer.With(quarters: 6, "DISCOVERY_SITE_MILL", "DISCOVERY_BUILDING_CAFE", "UPGRADE_BUILDING_CAFE");
        var trip = game.Send(TRIP);

        // The pin of a new map hears of the trip's end after the explorer.
        game.Open("GardenScene").OpenMap().LookAt(TRIP).Skip(trip.Timer!.TimeRemaining - TimeSpan.FromSeconds(5));
        // The button's screen point is taken while the button is still there, and is used again
        // for both taps after the trip has ended.
        var free = game.Runtime.Drawing.MainCamera!.ToScreen(game.Middle($"ExpeditionMarker({TRIP})/Offset/Pin/Sign/Pill/Free"));
        // The trip runs out by itself this time, and the tap lands 0.3 seconds later, where the
        // button was a moment ago.
        game.Until(() => trip.IsComplete, "the end of the trip").Play(0.3).TapAt(free);
        Assert.Equal("OverworldScene", game.Play(2).Screens);
        // The counter-check: the same point, tapped again after two seconds, does leave the map.
        // So the café really lies behind the pin, and the first tap was held back and did not just
        // miss.
        Assert.DoesNotContain("OverworldScene", game.TapAt(free).Play(2).Screens);
    }

    [Fact]
    public void A_spot_that_loads_on_a_finished_errand_shows_the_next_one()
    {
        const string SPOT = "MEADOW";
        using var game = HeadlessGame.AtLevel(5);
        // Adds a spot for generated errands and lists it in the first section. Both changes come
        // before the token that opens that quarter, so the spot is known by the time it opens.
        game.Change<OverworldPlaceData>(places => [.. places, new(new(SPOT), OverworldPlaceKind.GENERATED, new(8, -11))]);
        game.Change<OverworldSectionData>(all => [all[0] with { GeneratedExpeditionLocations = [new(SPOT)] }, .. all[1..]]);
        game.Give("UPGRADE_CLEARFOG_001").Get<OverworldManager>().CheckUpgradeInventory();
        game.Get<ExpeditionGenerated.Factory>().Create();
        // The errand goes by the ID of its spot. It is finished but not collected when the map
        // opens, so the picture starts out disabled.
        var errand = game.Fly(SPOT);
        var picture = game.OpenMap().Place(SPOT).Object.At("Picture")!.Get<SpriteRenderer>()!;
        Assert.False(picture.Enabled);

        // Collecting frees the spot for a new errand. The renderer fetched above must come on
        // again, without the map being loaded anew.
        game.Collect(errand).Settle().Get<ExpeditionGenerated.Factory>().Create();
        Assert.True(picture.Enabled);
        game.LookAt(SPOT).Picture("map-errand").Tap(SPOT).Await("ExpeditionPanel");
    }

    [Theory]
    [InlineData("RESEARCH_CLEARFOG_001", false)]
    [InlineData("RESEARCH_CLEARFOG_002", true)]
    public void Every_lantern_but_the_first_is_carried_to_the_map_at_once(string recipe, bool opensMap)
    {
        using var game = HeadlessGame.AtLevel(4);
        game.Give("RESEARCH_CLEARFOG_002", 1).Give("ITEM_NECTAR", 20).Give("ITEM_003");
        game.Get<WorkshopRecipeBookSceneController>().OpenMenuAsync(new ID("STATION_RESEARCH")).Forget();
        var craft = game.Play().Find($"{recipe}/Buttons/Craft");
        // Scrolls the recipe into view first, because a tap goes to a point on the screen and the
        // button may lie outside the visible part of the list.
        craft.FindAbove<ScrollView>()!.Show((UiRect)craft.Transform);
        game.Play().Tap($"{recipe}/Buttons/Craft").Play(5);
        // The product's ID follows from the recipe's: RESEARCH_CLEARFOG_002 yields
        // SPECIAL_UNLOCKFOG_002.
        Assert.Equal(1, game.Amount(recipe.Replace("RESEARCH_CLEARFOG", "SPECIAL_UNLOCKFOG", StringComparison.Ordinal)));
        Assert.Equal(opensMap, game.Get<OverworldSceneController>().IsLoaded);
    }

    [Fact]
    public void No_place_stands_in_the_water_or_hides_another()
    {
        using var game = MapPlayer.With(quarters: 6);
        // Data-only locations are left out; a Picture is read from every place that remains.
        var places = game.Map.OverworldLocations.Values.Where(place => !place.IsDataOnlyLocation).ToList();
        foreach (var place in places)
        {
            // The Valley shapes are measured from the hive, so the position is made relative to
            // it. Dry means well inside the island, or else more than 1 inland from the shore and
            // clear of the river.
            var foot = place.Position - Valley.HIVE;
            var isDry = Valley.ISLAND.Reach(foot) < 0.9f || (Valley.Offshore(foot) < -1 && !Valley.RIVER.IsNear(foot, margin: 0));
            Assert.True(isDry, $"{place.LocationID} is wet.");
            // The picture's bounds are shrunk by 0.2, so places may touch at their edges. One is
            // hidden only if its position lies inside another's picture, and the loop tests each
            // pair both ways round.
            var body = place.Object.At("Picture")!.Get<SpriteRenderer>()!.Bounds.Grow(-0.2f);
            var hidden = places.FirstOrDefault(other => other != place && body.Contains(other.Position));
            Assert.True(hidden is null, $"{place.LocationID} hides {hidden?.LocationID}.");
        }
    }

    [Theory]
    [InlineData("ITEM_023", "SITE_WOOD")]
    [InlineData("ITEM_TOKEN_GARDEN", STORE)]
    public void The_guide_takes_the_player_from_the_garden_to_where_an_item_comes_from(string item, string place)
    {
        using var game = MapPlayer.With(quarters: 3, "DISCOVERY_SITE_WOOD", "DISCOVERY_BUILDING_GARDEN");
        game.Get<GardenSceneController>().SwitchToSceneAsync().Forget();
        game.Await("GardenScene").Play().Get<GuideTooltipSceneController>().OpenMenuAsync(new(item)).Forget();
        // Starts from the garden, so Travel has to change the scene and also move the camera; the
        // four seconds are for the pan to arrive.
        game.Play().Picture($"guide-{item}").Tap("Footer/Travel").Await("OverworldScene").Play(4);
        Assert.Equal("OverworldScene", game.Screens);
        Assert.InRange(Vector2.Distance(game.CameraPosition, game.Place(place).Position), 0, 0.05f);
    }

    [Fact]
    public void A_visit_from_a_note_ends_at_the_home_and_the_note_does_not_come_back()
    {
        using var game = MapPlayer.With(quarters: 1, "DISCOVERY_FORESTFRIEND_001");
        game.Get<GardenSceneController>().SwitchToSceneAsync().Forget();
        game.Await("GardenScene").Play().Get<ModalDialogController>().Enqueue(
            new("OKAY", "OKAY", [], game.Get<ForestFriendModalDialogSceneController>(), ImagePath: LULU + "_Full", TargetID: LULU));
        // On this note the button named Decline is the one that brings the player to the map.
        game.Await("ForestFriendModalDialog").Play().Picture("note").Tap("Decline").Await("OverworldScene").Play(5);
        // After five seconds the map must be the only screen, so the note has not come back, and
        // the camera must obey the player again.
        Assert.Equal(("OverworldScene", false), (game.Screens, game.Get<CameraController>().IsPlayerInputBlocked));
        Assert.InRange(Vector2.Distance(game.CameraPosition, game.Place(LULU).Position), 0, 0.05f);
    }
}
