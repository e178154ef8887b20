/*
 * Plays journeys on the map from pin to reward: fog lifts, sites are discovered and grow, and
 * stories run to their end. MapPlayer sets up a game and offers the steps, such as flying a trip,
 * collecting it and settling the map. A result is saved at once but shown later, so several tests
 * look before and after the map settles, and others check which of several waiting events comes
 * first. The last test plays through the stories and so relies on the whole chain.
 */
using System.Numerics;
using Amberlea.Cutscenes;
using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.Levels;
using Amberlea.Overworld;
using Quillon.Keystrand.Localisation;

namespace Amberlea.Tests.Overworld;

public sealed class MapJourneyTests
{
    private const string FIRST_LANTERN = "CLEARFOG_E001";
    /// <summary>
    /// The two houses lie at different depths of the fog: the lantern frees the first and only
    /// thins it over the second.
    /// </summary>
    private const string IN_LANTERN_LANE = "BUILDING_HOUSE_SMALL_01";
    private const string ON_THE_GREEN = "BUILDING_HOUSE_SMALL_03";

    [Fact]
    public void The_first_lantern_lifts_the_fog_from_Lantern_Lane_for_good()
    {
        using var game = MapPlayer.With(quarters: 0, "SPECIAL_UNLOCKFOG_001");
        game.Picture("map-first");
        Assert.Equal(
            [TileState.HalfFog, TileState.Fog, TileState.Mist], new[] { IN_LANTERN_LANE, ON_THE_GREEN, "SITE_SHORE" }.Select(game.FogOver));
        game.TapPin(FIRST_LANTERN).Play().Tap("Card/Bees/BEE_EXPLORER_01").Tap("Start").Play().PressBack();

        // Half of the time is over: she hovers at the pin.
        var trip = game.Get<ExpeditionManager>().AllExpeditions[FIRST_LANTERN];
        // Leaves 35 seconds on the clock however long the steps before took.
        game.Restart(after: trip.Timer!.TimeRemaining - TimeSpan.FromSeconds(35)).OpenMap().Picture("map-flight");
        var bee = game.Runtime.Scenes.Find<OverworldBeeView>()!.Transform.Position.AsVector2();
        // The bee hangs 0.75 below the marker, and the tenth allows for her hovering.
        Assert.InRange(Vector2.Distance(bee, game.Place("S01_Marker_FOG").Position - new Vector2(0, 0.75f)), 0, 0.1f);

        game.Get<GardenSceneController>().SwitchToSceneAsync().Forget();
        // One minute is more than the 35 seconds left, so the trip ends while the garden is open.
        game.Await("GardenScene").Skip(TimeSpan.FromMinutes(1));
        game.Get<ExpeditionPanelSceneController>().OpenMenuAsync(game.Get<ExpeditionManager>().AllExpeditions[FIRST_LANTERN]).Forget();
        game.Play().Tap("Collect").Until(() => game.Get<OverworldSceneController>().IsLoaded, "the map");
        // The map opens as it was before the trip. The place is unlocked and new pins appear only
        // as the fog lifts.
        Assert.True(game.Place(IN_LANTERN_LANE).IsLocked);
        Assert.Empty(game.Map.ExpeditionMarkers);

        game.Play(1.7).Picture("map-fog-lifts").Settle().Picture("map-lantern-lane");
        Assert.Equal([TileState.Empty, TileState.HalfFog], new[] { IN_LANTERN_LANE, ON_THE_GREEN }.Select(game.FogOver));
        Assert.Contains("DISCOVER_SITE_WALNUT", game.Map.ExpeditionMarkers.Keys);
        Assert.Null(game.Runtime.Scenes.Find<OverworldBeeView>());

        // The list is copied, because the restart builds a new map to compare it with.
        var pins = game.Map.ExpeditionMarkers.Keys.Order().ToList();
        game.Restart().OpenMap();
        Assert.Equal(TileState.Empty, game.FogOver(IN_LANTERN_LANE));
        Assert.Equal(pins, game.Map.ExpeditionMarkers.Keys.Order());
    }

    [Fact]
    public void A_tailwind_is_seen_to_carry_an_explorer_on()
    {
        using var game = MapPlayer.With(quarters: 1);
        var trip = game.Send("DISCOVER_SITE_WALNUT");
        game.Play(2);
        // The two seconds flown and half the duration take her past the middle of the trip, where
        // she waits at the site. Half a second is all the picture has to catch up.
        trip.Timer!.HurryTimeByAmount(TimeSpan.FromSeconds(trip.Duration / 2));

        var bee = game.Play(0.5).Runtime.Scenes.Find<OverworldBeeView>()!.Transform.Position.AsVector2();
        Assert.InRange(Vector2.Distance(bee, game.Place("SITE_WALNUT").Position - new Vector2(0, 0.75f)), 0, 0.1f);
    }

    [Fact]
    public void The_walnut_grove_is_found_and_grows_with_its_third_trip()
    {
        const string GROVE = "SITE_WALNUT";
        using var game = MapPlayer.With(quarters: 1);
        Assert.Null(game.PictureOf(GROVE));
        game.Collect(game.Fly("DISCOVER_SITE_WALNUT")).Play(2).Picture("map-discovery").Settle();
        Assert.Equal(("SITE_WALNUT_01", "map-stars-1", null), (game.PictureOf(GROVE), Stars(), game.PictureOf(GROVE, "Cloud")));

        game.Collect(game.Fly(GROVE)).Settle().Collect(game.Fly(GROVE)).Settle();
        // The dust is noted after the flight but before the collecting, so any reward for the
        // third trip would show.
        var (third, dust) = (game.Fly(GROVE), game.Amount("ITEM_XP"));
        game.Get<GardenSceneController>().SwitchToSceneAsync().Forget();
        // Collecting from the garden loads the map anew, which must first show the old level and
        // then let the site grow.
        game.Await("GardenScene").Play().Collect(third).Until(() => game.Get<OverworldSceneController>().IsLoaded, "the map");
        Assert.Equal(("SITE_WALNUT_01", "map-stars-1"), (game.PictureOf(GROVE), Stars()));
        game.Play(2.4).Picture("map-site-level").Settle().Play().Picture("map-two-stars");
        Assert.Equal(("SITE_WALNUT_02", "map-stars-2"), (game.PictureOf(GROVE), Stars()));


        // Only the second level pays star dust, and that is yet to be flown.
        Assert.Equal(dust, game.Amount("ITEM_XP"));
        // A discovered site opens its panel when it is tapped itself, without a pin.
        game.Tap(GROVE).Await("ExpeditionPanel");

        string? Stars() => game.PictureOf(GROVE, "Picture/Stars");
    }

    [Fact]
    public void A_site_rises_before_the_level_that_came_with_its_reward_is_celebrated()
    {
        const string GROVE = "SITE_WALNUT";
        using var game = MapPlayer.With(quarters: 1, "DISCOVERY_SITE_WALNUT");
        for (var trip = 1; trip < 3; trip++)
            game.Collect(game.Fly(GROVE)).Settle();

        var levels = game.Get<MilestoneManager>();
        // A full target of dust arrives together with the third trip's reward, so the level and
        // the site's growth compete to be shown.
        game.Collect(game.Fly(GROVE)).Give("ITEM_XP", levels.GetXPTargetForLevel(levels.PlayerLevel));
        game.Until(() => game.PictureOf(GROVE) == "SITE_WALNUT_02", "the second level");
        // The screens are compared as a whole, so any dialog already lying over the map would fail
        // here.
        Assert.Equal("OverworldScene", game.Screens);
        game.Await("LevelUpModalDialog");
    }

    [Fact]
    public void A_discovery_waits_for_the_letter_that_was_open_and_the_island_for_the_discovery()
    {
        const string ISLAND = "UPGRADE_CLEARFOG_099";
        using var game = MapPlayer.With(quarters: 3);
        var trip = game.Fly("DISCOVER_BUILDING_GARDEN");
        // The island is given before the trip is collected, so its letter is open when the
        // discovery becomes due. Five seconds show that the discovery really waits.
        game.Give(ISLAND).Collect(trip).Await("GenericModalDialog").Play(5);
        Assert.Null(game.PictureOf("BUILDING_GARDEN"));

        game.AcceptDialog().Until(() => game.PictureOf("BUILDING_GARDEN") is not null, "the discovery");
        // At the moment the discovery appears the shore must still be covered; it clears only
        // while the map settles.
        Assert.NotEqual(TileState.Empty, game.FogOver("SITE_SHORE"));
        Assert.Equal(TileState.Empty, game.Settle().FogOver("SITE_SHORE"));
    }

    [Fact]
    public void Every_story_can_be_played_from_its_pin_to_the_end()
    {
        using var game = MapPlayer.With(quarters: 0);
        var (expeditions, panel) = (game.Get<ExpeditionManager>(), game.Get<ExpeditionPanelSceneController>());
        var (played, cutscenes, read) = (new List<ID>(), new List<string>(), new List<string>());
        game.Get<CutsceneSceneController>().OnCutsceneStarted += cutscenes.Add;
        PlayAll();

        // The island comes by letter, and the wishes with friendship.
        game.Give("UPGRADE_CLEARFOG_099").Settle();
        var campaigns = game.Get<DataStore>().Get<CampaignData>().AllItemIDs;
        // These campaigns are added by hand, since the test does not play the friendships that
        // would bring them.
        foreach (var campaign in campaigns.Where(id => id.Value.StartsWith("C_FRIEND", StringComparison.Ordinal)))
            expeditions.AddCampaign(campaign);
        PlayAll();

        // Comparing sorted lists demands that each story was played exactly once, so a missing or
        // repeated one fails.
        Assert.Equal(game.Get<DataStore>().Get<StoryExpeditionData>().AllItemIDs.Order(), played.Order());
        Assert.Contains("CUTSCENE_KETTLE", cutscenes);
        Assert.Contains(game.Get<ILocalisationProvider>().GetString("CONTEND_END_TITLE"), read);
        Assert.DoesNotContain(cutscenes, scene => scene.StartsWith("CUTSCENE_MEET", StringComparison.Ordinal));
        Assert.All(game.Map.OverworldLocations.Values, place => Assert.True(place is { IsDiscovered: true, IsLocked: false }));
        Assert.Equal("FORESTFRIEND_001_HOME_02", game.PictureOf("FORESTFRIEND_001"));
        Assert.Equal("BUILDING_OBSERVATORY", game.PictureOf("BUILDING_OBSERVATORY"));

        void PlayAll()
        {
            // The stories are read anew each round, because collecting one can open others. The
            // loop ends only if a collected story leaves the list.
            while (expeditions.ExpeditionStories.Keys.FirstOrDefault() is { } story)
            {
                game.TapPin(story.Value).Until(() => panel.IsLoaded, $"the panel of {story}");
                Assert.Equal(story, panel.LastExpeditionLoaded!.ExpeditionID);
                // The panel is opened just to see that the pin leads to its own story; the flight
                // is then started without it.
                panel.CloseMenuAsync().Forget();
                // Settling adds the titles it meets to the list, where the closing title is looked
                // for at the end.
                game.Collect(game.Fly(story.Value)).Settle(read);
                played.Add(story);

                // A new recipe takes her to its station.
                if (!game.Get<OverworldSceneController>().IsLoaded)
                    game.OpenMap().Settle(read);
            }
        }
    }
}
