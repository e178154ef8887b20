using System.Numerics;
using Amberlea.Bees;
using Amberlea.Expeditions;
using Amberlea.Garden;
using Amberlea.HUD;
using Amberlea.Overworld;
using Amberlea.Tests.Garden;

namespace Amberlea.Tests.HUD;

public sealed class PowerItemTests : IDisposable
{
    private const string WATER = "ITEM_001";
    private const string PICKAXE = "ITEM_034";
    private const string SHEARS = "ITEM_035";
    private const string AXE = "ITEM_036";
    private const string SUNSHINE = "ITEM_HURRY_PLANTS";
    private const string TUNE = "ITEM_FAST_NECTAR";
    private const string RIBBON = "ITEM_HURRY_EXPEDITIONS";

    private readonly HeadlessGame _game = HeadlessGame.AtLevel(6);

    public PowerItemTests() => _game.Play().Until(() => _game.Screens == "GardenScene", "the garden alone", () => _game.Tap("Accept"));

    private ID? Selected => _game.Get<PowerItemsHUDSceneController>().CurrentlySelectedPowerItem;

    private bool IsHumming => _game.Runtime.Audio.Playing.Any(sound => sound.Path.EndsWith("PowerItem_Rays", StringComparison.Ordinal));

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(WATER, SUNSHINE)]
    [InlineData(SUNSHINE, WATER)]
    [InlineData(TUNE, WATER)]
    [InlineData(SHEARS, AXE)]
    [InlineData(AXE, PICKAXE)]
    [InlineData(PICKAXE, SHEARS)]
    public void Each_item_works_on_its_own_target_and_costs_one(string item, string wrongItem)
    {
        _game.Give(item).Give(wrongItem);
        var (target, hasWorked) = TargetOf(item);
        var (held, heldWrong) = (_game.Amount(item), _game.Amount(wrongItem));

        Hold(wrongItem, target);
        Assert.False(IsHumming);
        _game.LetGo();
        Assert.Equal((heldWrong, false), (_game.Amount(wrongItem), hasWorked()));

        var bar = Hold(item, target).Object.Find<ProgressionBar>();
        _game.Picture($"power-{item}");
        Assert.Equal((item, true, true), (Selected?.Value, IsHumming, bar is not null));
        _game.LetGo().Play();
        Assert.Equal((held - 1, true, false, null), (_game.Amount(item), hasWorked(), IsHumming, Selected));
    }

    [Fact]
    public void A_tired_flower_asks_for_the_can_only_if_it_takes_the_water()
    {
        var daisy = _game.Bloom(Gardening.DAISY, 9, 7);
        daisy.DeductNectar(daisy.Model.CurrentNectar, secondsSinceCollection: 0);
        daisy.ClippingReady = true;
        Assert.Null(MarkerWithCanInHand());
        daisy.ClippingCollected();
        Assert.Equal(ActionMarkerType.DoAction, MarkerWithCanInHand());

        ActionMarkerType? MarkerWithCanInHand()
        {
            Hold(WATER, _game.Play(0.2).Middle($"PowerItems/{WATER}") + new Vector2(20, 20));
            var marker = _game.MarkerOf(daisy);
            _game.LetGo();
            return marker;
        }
    }

    [Fact]
    public void A_ribbon_shortens_a_trip()
    {
        _game.Tap("Travel/Map").Until(() => _game.Screens == "OverworldScene", "the map").Play(2);
        var marker = _game.Runtime.Scenes.Find<ExpeditionViewMarker>()!;
        var trip = marker.Expedition;
        _game.Get<CameraController>().TeleportTo(marker.Transform.Position.AsVector2());
        var target = _game.Runtime.Drawing.MainCamera!.ToScreen(marker.Object.Get<BoxShape>()!.Bounds.Centre);
        Hold(RIBBON, target);
        Assert.Equal(2, _game.LetGo().Amount(RIBBON));

        _game.Get<Inventory>().AddItems(trip.CostItems);
        var explorer = _game.Get<BeeListController>().ExplorerBees.Values.First();
        _game.Get<ExpeditionManager>().StartExpedition(trip, [explorer.BeeModel.EntityID]);
        trip.Timer!.ExtendTimeByAmount(TimeSpan.FromHours(1) - trip.Timer.TimeRemaining);
        Hold(RIBBON, target);
        Assert.Equal(1, _game.Picture("power-ribbon").LetGo().Amount(RIBBON));
        Assert.Equal(30, trip.Timer.TimeRemaining.TotalMinutes, tolerance: 0.1);
    }

    [Fact]
    public void Nothing_is_spent_over_the_strip_outside_the_window_with_the_focus_lost_by_the_back_key_or_without_a_free_gardener()
    {
        var ferns = _game.Give(SHEARS, 3).Views.AllMineViews.Values.Where(view => view.EntityIsOpen).Select(view => view.Entity).ToList();
        var (camera, overStrip) = (_game.Get<CameraController>(), _game.Middle($"PowerItems/{SHEARS}") + new Vector2(20, 20));
        var target = TargetOf(SHEARS).Point;
        foreach (var place in new[] { overStrip, overStrip with { Y = -5 } })
        {
            var way = camera.ScreenToWorldPoint(target) - camera.ScreenToWorldPoint(place);
            camera.PanByDelta(way);
            _game.Play(0.5);
            Hold(SHEARS, place);
            Assert.Equal(3, _game.LetGo().Amount(SHEARS));
            camera.PanByDelta(-way);
            target = _game.Play(0.5).PointOn(Mine(9, 7));
        }

        Hold(SHEARS, target);
        Assert.Equal((3, null), (_game.LookAway().Amount(SHEARS), Selected));

        Hold(SHEARS, target);
        Assert.Equal((3, null), (_game.PressBack().LetGo().Amount(SHEARS), Selected));

        foreach (var (bee, fern) in _game.Get<BeeListController>().GardenerBees.Values.Zip(ferns))
        {
            fern.Interact();
            _game.Get<BeeListController>().AssignTask(bee, fern.EntityID);
        }

        Hold(SHEARS, target);
        Assert.Equal(1, _game.LetGo().Amount(SHEARS));
    }

    [Fact]
    public void Sunshine_on_a_resting_shrub_may_be_the_first_deed_after_a_start()
    {
        var shrub = _game.Give(SUNSHINE).Plant("FLOWER_021", 9, 7);
        while (shrub.Stage != FlowerStage.Harvesting)
        {
            _game.Tend(shrub);
            shrub.CollectInteractionCooldownRewards();
        }

        shrub.Interact();
        shrub.InteractionTimer!.HurryTimerFully();
        _game.Play(0.2);
        shrub.CollectInteractionRewards();
        var held = _game.Play().Amount(SUNSHINE);
        Hold(SUNSHINE, _game.Restart().Play(8).PointOn(_game.Garden.AllShrubControllers.Values.Single()));
        Assert.Equal(held - 1, _game.LetGo().Amount(SUNSHINE));
    }

    [Fact]
    public void An_item_that_is_gone_by_the_time_of_its_drop_does_nothing()
    {
        var (target, hasWorked) = TargetOf(TUNE);
        _game.Give(TUNE);
        Hold(TUNE, target);
        _game.Get<Inventory>().RemoveAmount(new ID(TUNE), _game.Amount(TUNE));
        _game.LetGo().Play();
        Assert.Equal((false, false, null), (hasWorked(), IsHumming, Selected));
    }

    [Fact]
    public void A_change_of_scene_in_mid_drag_leaves_nothing_behind()
    {
        Hold(SHEARS, _game.Give(SHEARS).PointOn(Mine(11, 6)));
        Assert.True(IsHumming);
        _game.Get<OverworldSceneController>().SwitchToSceneAsync().Forget();
        _game.Until(() => _game.Screens == "OverworldScene", "the map").LetGo().Play();
        Assert.Equal((false, null, -1, 1), (IsHumming, Selected, _game.Runtime.Screen.TargetFrameRate, _game.Amount(SHEARS)));
    }

    [Fact]
    public void A_click_explains_an_item_and_the_strip_makes_way_for_the_edit_menu()
    {
        Assert.Equal([WATER], _game.Find("PowerItems").FindAll<PowerItemsHUDItem>().Select(slot => slot.ItemID.Value));
        Assert.Contains("tired flower", _game.Tap($"PowerItems/{WATER}").Picture("power-tip").TextOf("Tip/Use"));
        Assert.Null(_game.Play(2).Runtime.Scenes.Find<PowerItemTipPanel>());

        var place = _game.Middle($"PowerItems/{WATER}");
        Assert.Null(_game.Tap("Trowel").Play().Runtime.Scenes.Find<PowerItemsHUDItem>());
        Assert.Equal(place, _game.PressBack().Play().Middle($"PowerItems/{WATER}"));
    }

    private PowerItemsHUDDraggableItem Hold(string item, Vector2 target) =>
        _game.Hold(_game.Middle($"PowerItems/{item}"), target).Runtime.Scenes.Find<PowerItemsHUDDraggableItem>()!;

    private GridEntityController Mine(int x, int y) => _game.Views.GridEntityViews[new(x, y)].Entity;

    /// <summary>Makes something ready for the item.</summary>
    private (Vector2 Point, Func<bool> HasWorked) TargetOf(string item)
    {
        switch (item)
        {
            case TUNE:
                _game.Bloom(Gardening.DAISY, 10, 7); // Stands before the bowl.
                return (_game.Cell(11, 8) + new Vector2(0, 40), () => _game.Get<NectarCollectionController>().FastNectarToCollect > 0);
            case SUNSHINE:
                _game.Clover.Interact();
                _game.Skip(TimeSpan.FromSeconds(10)).Play();
                return (_game.PointOn(_game.Clover), () => _game.Clover.IsIdle);
            case WATER:
                var daisy = _game.Bloom(Gardening.DAISY, 9, 7);
                daisy.DeductNectar(daisy.Model.CurrentNectar, secondsSinceCollection: 0);
                return VisitTo(daisy);
            default:
                var kind = _game.Get<DataStore>().Get<MineData>().Items.First(mine => mine.HarvestCost![0].ItemID == item);
                return VisitTo(_game.Get<MineController.NewFactory>().Create(kind.ID, new(9, 7)));
        }

        (Vector2, Func<bool>) VisitTo(ProgressableEntityController entity) => (
            _game.Play(0.2).PointOn(entity),
            () => entity.InteractionTimer is not null && _game.Get<BeeListController>().GetAvailableBeeCount(BeeJob.Gardener) == 1);
    }
}
