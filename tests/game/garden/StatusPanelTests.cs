using System.Numerics;
using Amberlea.Garden;
using Amberlea.Services;
using Amberlea.Tests.Bees;
using Amberlea.Tests.Overworld;
using static Amberlea.Tests.Bees.Beekeeping;
using static Amberlea.Tests.Garden.Gardening;

namespace Amberlea.Tests.Garden;

public sealed class StatusPanelTests
{
    private const string PANEL = "EntityStatusPanelScene";
    private const string BUTTON = "Card/Action";
    private const string AMBER = "ITEM_HC";
    private const string WATER = "ITEM_001";

    [Fact]
    public void The_button_sends_the_only_bee_and_the_next_plant_waits_for_her()
    {
        using var game = HeadlessGame.AtLevel(2);
        var daisy = game.Work(DAISY);
        Open(game, game.Clover).Picture("status-nurture");
        Assert.Equal("Tend 0/2", Card(game));

        // The second tap comes while the first panel is still on its way out.
        game.Tap(BUTTON).Tap(daisy).Play(0.5).Picture("status-no-bee");
        Assert.Equal(game.Clover.EntityID, game.Bee(PIM).BeeModel.CurrentTask);
        Assert.Equal("No free bee 0/2", Card(game));
        Assert.Null(daisy.InteractionTimer);

        game.Tap(BUTTON).Play(7);
        Assert.Equal("Tend 0/2", Card(game));
        Assert.Equal(1, game.Progress(PIM, "NURTURE_FLOWER"));
    }

    [Theory]
    [InlineData("ripe radish", "Harvest Ready", 1)]
    [InlineData("TREE_001", "Tend 0/", 1)]
    [InlineData(SHRUB, "Tend 0/3", 1)]
    [InlineData("weed", "Clear 0/1", 1)]
    [InlineData("tired flower", "Water 19:5", 2)]
    [InlineData("MINE_LOG_01", "Clear 0/1", 2)]
    public void Every_kind_offers_its_work_and_what_takes_an_item_wants_a_second_tap(string work, string card, int taps)
    {
        using var game = HeadlessGame.AtLevel(4);
        var entity = game.Work(work);
        Open(game, entity).Play(2).Picture("status-" + work.Replace(' ', '-'));
        Assert.StartsWith(card, Card(game));

        for (var tap = 0; tap < taps; tap++)
        {
            Assert.Null(entity.InteractionTimer);
            game.Tap(BUTTON).Play(0.4);
        }

        Assert.Equal(entity.EntityID, game.Bee(PIM).BeeModel.CurrentTask);
        Assert.DoesNotContain(PANEL, game.Screens);
    }

    [Fact]
    public void A_crop_that_goes_with_its_event_takes_its_open_card_along_and_a_click_that_was_on_its_way()
    {
        using var game = HeadlessGame.AtLevel(4);
        var crop = game.Work("ripe radish");
        Open(game, crop).Play();
        var button = game.Middle(BUTTON);
        game.Runtime.Input.Press(0, button);
        game.Frames().Garden.DestroyEventCrops([crop.ItemID]);
        game.Runtime.Input.Release(0, button);
        Assert.DoesNotContain(PANEL, game.Play().Screens);
        Assert.False(game.Bee(PIM).BeeModel.HasTask);
    }

    [Fact]
    public void Without_its_tool_an_obstacle_refuses_and_the_panel_goes_by_the_back_key_or_a_tap_beside_it()
    {
        using var game = HeadlessGame.AtLevel(4);
        var rock = game.Work("MINE_ROCK_01");
        Spend(game, "ITEM_034");
        Open(game, rock).Tap(BUTTON).Tap(BUTTON).Play(0.5).Picture("status-missing");
        Assert.Equal("Missing 0/1", Card(game));
        Assert.Null(rock.InteractionTimer);

        Assert.DoesNotContain(PANEL, game.PressBack().Play(0.5).Screens);
        Assert.DoesNotContain(PANEL, Open(game, rock).TapAt(new(400, 20)).Play(0.5).Screens);
    }

    [Fact]
    public void A_tap_beside_the_panel_closes_it_and_reaches_what_it_was_meant_for()
    {
        using var game = HeadlessGame.AtLevel(4);
        var daisy = game.Work(DAISY);
        Open(game, game.Clover).Play().Tap(daisy).Play();
        Assert.Equal(daisy, game.Get<EntityStatusPanelSceneController>().ShownView?.Entity);
        Assert.Equal("GardenScene", game.Tap(daisy).Play().Screens);
        Assert.Equal("GardenScene SettingsPanel", Open(game, daisy).Play().Tap("Settings").Play().Screens);

        // What opens by itself covers the card, and goes at one click all the same.
        Open(game.PressBack().Play(), daisy).Play().Get<SettingsPanelSceneController>().OpenMenuAsync().Forget();
        Assert.Equal("GardenScene", game.Play().TapAt(new(20, 20)).Play().Screens);
    }

    [Fact]
    public void The_price_of_a_skip_falls_with_the_rest_and_what_is_shown_is_paid()
    {
        using var game = HeadlessGame.AtLevel(3);
        var (plant, amber) = (Resting(game, seconds: 1204), game.Amount(AMBER));
        Open(game, plant).Picture("status-skip");
        Assert.Equal("2", game.TextOf("Held/Amount"));
        game.Until(() => (int)plant.InteractionCooldownTimer!.SecondsRemaining == 1200, "twenty minutes").Frames();
        Assert.Equal("1", game.TextOf("Held/Amount"));

        game.Tap(BUTTON).Play(0.2).Picture("status-confirm").Tap(BUTTON).Play();
        Assert.Equal(amber - 1, game.Amount(AMBER));
        Assert.Null(plant.InteractionCooldownTimer);
        Assert.DoesNotContain(PANEL, game.Screens);
    }

    [Fact]
    public void Without_amber_a_skip_asks_about_the_shop_and_amber_that_arrives_is_noticed()
    {
        using var game = HeadlessGame.AtLevel(3);
        var plant = Resting(game, seconds: 600);
        Spend(game, AMBER);
        Open(game, plant).Picture("status-no-amber").Tap(BUTTON).Await("GenericModalDialog").Play();
        Assert.NotNull(plant.InteractionCooldownTimer);

        Assert.Equal("GardenScene", game.Tap("Decline").Play().Screens);
        Assert.Equal("1", Open(game, plant).TextOf("Lacking/Amount"));
        Assert.Equal("1", game.Give(AMBER).Frames(2).TextOf("Held/Amount"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_open_panel_turns_free_for_the_last_half_minute(bool isTired)
    {
        using var game = HeadlessGame.AtLevel(3);
        var plant = isTired ? (PlantController)game.Work("tired flower") : Resting(game, seconds: 34);
        var rest = plant.InteractionCooldownTimer ?? ((FlowerController)plant).EmptyNectarCooldownTimer!;
        rest.HurryTimeByAmount(rest.TimeRemaining - TimeSpan.FromSeconds(34));
        var before = (game.Amount(AMBER), game.Amount(WATER));
        Assert.StartsWith(isTired ? "Water" : "Skip", Card(Open(game, plant)));

        game.Play(4).Picture("status-free");
        Assert.StartsWith("Free", Card(game));
        game.Tap(BUTTON).Play(0.5);
        Assert.True(rest.IsComplete);
        Assert.False(isTired && ((FlowerController)plant).Model.IsTired);
        Assert.Equal(before, (game.Amount(AMBER), game.Amount(WATER)));
    }

    [Fact]
    public void The_card_of_a_tired_flower_goes_when_the_nectar_is_back_and_needs_no_water()
    {
        using var game = HeadlessGame.AtLevel(2);
        var flower = (FlowerController)game.Work("tired flower");
        var rest = flower.EmptyNectarCooldownTimer!;
        rest.HurryTimeByAmount(rest.TimeRemaining - TimeSpan.FromSeconds(4));
        Assert.StartsWith("Water", Card(Open(game, flower)));
        Assert.DoesNotContain(PANEL, game.Play(5).Screens);
    }

    [Fact]
    public void A_click_that_comes_late_for_a_free_skip_doesnt_enter_the_hive_behind_the_card()
    {
        using var game = HeadlessGame.AtLevel(8).Settle();
        var shrub = game.Discover(SHRUB).Plant(SHRUB, 8, 8);
        shrub.Interact();
        shrub.InteractionTimer!.HurryTimerFully();
        var rest = shrub.InteractionCooldownTimer!;
        rest.HurryTimeByAmount(rest.TimeRemaining - TimeSpan.FromSeconds(5));
        game.Get<EntityStatusPanelSceneController>().OpenSceneAsync(shrub, game.ViewOf<ProgressableEntityView>(shrub)).Forget();
        Assert.StartsWith("Free", Card(game.Play()));

        var button = game.Middle(BUTTON);
        game.Until(() => shrub.InteractionCooldownTimer is null, "the end of the rest").Play(0.3).TapAt(button);
        Assert.Equal("GardenScene", game.Play().Screens);
        Assert.Equal("HiveScene", game.TapAt(button).Play(2).Screens);
    }

    [Theory]
    [InlineData(3, PANEL)]
    [InlineData(4, "GenericModalDialog")]
    public void Water_that_is_missing_is_offered_from_level_four(int level, string open)
    {
        using var game = HeadlessGame.AtLevel(level);
        var flower = game.Work("tired flower");
        Spend(game, WATER);
        Open(game, flower).Picture("status-no-water").Tap(BUTTON).Play();

        Assert.Equal("GardenScene " + open, game.Screens);
        Assert.False(game.Bee(PIM).BeeModel.HasTask);
    }

    [Theory]
    [InlineData(1280)]
    [InlineData(960)]
    public void The_panel_of_a_plant_at_the_edge_is_brought_into_view_and_leaves_the_plant_in_sight(int width)
    {
        using var game = HeadlessGame.AtLevel(4).Resize(width, 720);
        var plant = game.ViewOf<ProgressableEntityView>(game.Work("tired flower"));
        var camera = game.Runtime.Drawing.MainCamera!;
        game.Get<CameraController>().TeleportTo(plant.Transform.Position.AsVector2() + new Vector2(2, -2));
        game.Play(0.1).Tap(plant.Entity).Await(PANEL).Play(2).Picture("status-edge-" + width);

        var card = ((UiRect)game.Find("Holder/Card").Transform).WorldRect;
        Assert.InRange(card.Top, 0, 720 * 0.85f);
        Assert.InRange(card.Y - camera.ToScreen(plant.Picture.SpriteRenderer.Bounds.Max).Y, 0, 60);
    }

    [Fact]
    public void A_tap_on_the_marker_is_a_tap_on_its_plant()
    {
        using var game = HeadlessGame.AtLevel(2).Play();
        var marker = game.ViewOf<ProgressableEntityView>(game.Clover).UI.EntityActionMarker;
        game.TapAt(game.Runtime.Drawing.MainCamera!.ToScreen(marker.Object.Find<HitShape>()!.Bounds.Centre)).Await(PANEL);

        game.Play(0.5).Tap(BUTTON).Play(0.5);
        Assert.Null(game.MarkerOf(game.Clover));
        Assert.Equal(0, marker.Object.At("Holder")!.Transform.LocalPosition.Y);
    }

    private static HeadlessGame Open(HeadlessGame game, GridEntityController entity) => game.Tap(entity).Await(PANEL).Play(0.6);

    private static string Card(HeadlessGame game) => $"{game.TextOf("Action/Text")} {game.TextOf("Progress/Track/Text")}";

    private static void Spend(HeadlessGame game, string item) => game.Get<Inventory>().RemoveAmount(new ID(item), game.Amount(item));

    private static PlantController Resting(HeadlessGame game, int seconds)
    {
        var plant = (PlantController)game.Work("FLOWER_010");
        plant.Interact();
        plant.InteractionTimer!.HurryTimerFully();
        var rest = game.Play(0.2).Garden.AllFlowerControllers[plant.EntityID].InteractionCooldownTimer!;
        rest.HurryTimeByAmount(rest.TimeRemaining - TimeSpan.FromSeconds(seconds));
        return plant;
    }
}
