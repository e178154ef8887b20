using System.Numerics;
using Amberlea.Expeditions;
using Amberlea.HUD;
using Amberlea.Overworld;
using Amberlea.Tests.Overworld;

namespace Amberlea.Tests.HUD;

public sealed class MapListTests
{
    [Fact]
    public void The_town_list_follows_discoveries_and_rebuilds_and_leads_to_a_house()
    {
        using var game = MapPlayer.With(quarters: 3, "DISCOVERY_FORESTFRIEND_001");
        var list = game.Get<OverworldRidazadazStatusHUDSceneController>();
        list.OpenMenuAsync().Forget();
        Assert.Equal("BUILDING_HOUSE_MEDIUM_02", Rows(game.Play(), "REBUILD")[0]);

        game.Give("DISCOVERY_BUILDING_GARDEN").Play().Picture("town-list");
        Assert.Equal(["BUILDING_GARDEN", "BUILDING_HOUSE_MEDIUM_02"], Rows(game, "REBUILD").Take(2));
        Assert.Equal("Abandoned", game.TextOf("REBUILD/BUILDING_GARDEN/Line"));
        game.Tap("REBUILD/BUILDING_GARDEN").Play();
        Assert.InRange(Vector2.Distance(game.CameraPosition, game.Place("BUILDING_GARDEN").Position), 0, 0.05f);

        // Lulu waits below the edge, until the houses are folded away.
        Assert.True(game.Find("Paper").At("MoreBelow")!.Active);
        game.Tap("REBUILD/Title").Play().Picture("town-list-folded");
        Assert.Empty(Rows(game, "REBUILD"));
        Assert.False(game.Find("Paper").At("MoreBelow")!.Active);

        game.Give("ITEM_023", 3).Give("ITEM_024").Get<OverworldManager>().RebuildBuildingViaRebuildUI(new("BUILDING_GARDEN"));
        Assert.Empty(Rows(game.Settle(), "REBUILD"));
        Assert.Equal("Open", game.Tap("REBUILD/Title").TextOf("REBUILD/BUILDING_GARDEN/Line"));
        game.Give("UPGRADE_BUILDING_NOTICEBOARD").Give("DISCOVERY_BUILDING_NOTICEBOARD").Play();
        Assert.Equal(
            ("Rebuilt", "Lived in"),
            (game.TextOf("REBUILD/BUILDING_NOTICEBOARD/Line"), game.TextOf("REBUILD/BUILDING_HOUSE_SMALL_01/Line")));
        game.PressBack().Play();
        Assert.False(list.IsLoadingOrLoaded);
    }

    [Fact]
    public void A_trip_moves_through_the_list_and_a_sequence_closes_it_even_while_it_loads()
    {
        const string TRIP = "DISCOVER_FORESTFRIEND_001";
        using var game = MapPlayer.With(quarters: 1, "DISCOVERY_SITE_WALNUT");
        var list = game.Get<OverworldStatusHUDSceneController>();
        list.OpenMenuAsync().Forget();
        Assert.Contains(TRIP, Rows(game.Play(), "AVAILABLE"));
        Assert.Equal(["SITE_WALNUT"], Rows(game, "SITE_PLURAL"));

        var trip = game.Send(TRIP);
        trip.WasSuccessful = true;
        game.Skip(trip.Timer!.TimeRemaining - TimeSpan.FromSeconds(9)).Picture("trip-list");
        Assert.Equal([TRIP], Rows(game, "EXPEDITION_IN_PROGRESS"));
        Assert.Equal(trip.AssignedBees, game.Find(TRIP).FindAll<BeePortraitDisplay>().Select(portrait => portrait.Bee.BeeModel.EntityID));
        Assert.DoesNotContain(TRIP, Rows(game, "AVAILABLE"));
        Assert.Matches("^[78]s$", game.TextOf($"EXPEDITION_IN_PROGRESS/{TRIP}/Line"));
        Assert.Empty(Rows(game.Play(10), "EXPEDITION_IN_PROGRESS"));

        var town = game.Get<OverworldRidazadazStatusHUDSceneController>();
        town.OpenMenuAsync().Forget();
        game.Map.UnloadUIScenesForTransition();
        game.Collect(trip).Settle();
        Assert.False(list.IsLoadingOrLoaded || town.IsLoadingOrLoaded);
    }

    private static List<string> Rows(HeadlessGame game, string section) =>
        [.. game.Find(section).FindAll<OWStatusElementBase>().Select(row => row.Object.Name)];
}
