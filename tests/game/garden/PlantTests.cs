using System.Numerics;
using Amberlea.Garden;
using Amberlea.Tests.Overworld;
using static Amberlea.Tests.Garden.Gardening;

namespace Amberlea.Tests.Garden;

public sealed class PlantTests
{
    /// <summary>One cutting takes its neighbours' along, while the hand is on its way to one of them.</summary>
    [Theory]
    [InlineData(0.3)]
    [InlineData(0.7)]
    public void A_quick_harvest_hits_nothing_behind_the_clippings(double secondsToAim)
    {
        using var game = HeadlessGame.AtLevel(8).Settle();
        List<Vector2Int> cells = [];
        game.Views.GetAvailablePlantingTiles(cells);
        foreach (var cell in cells.Take(30))
            game.Bloom(DAISY, cell.X, cell.Y).ClippingReady = true;
        game.Play(2);

        var markers = game.Views.Object.Scene.FindAll<EntityActionMarker>().Where(marker => marker.IsShowing).ToList();
        var next = markers.First(marker => game.Runtime.HitShapes.AllAt(marker.Bounds.Centre) is [_, var behind, ..]
            && behind.Object.FindAbove<GardenInWorldHiveView>() is not null);
        var first = PointOn(markers.Where(marker => marker != next).MinBy(marker => Vector2.Distance(PointOn(marker), PointOn(next)))!);
        game.Runtime.Input.Press(0, first);
        game.Runtime.Input.Release(0, first);
        game.Play(secondsToAim);
        Assert.False(next.IsShowing);
        Assert.Equal("GardenScene", game.TapAt(PointOn(next)).Play(2).Screens);

        Vector2 PointOn(EntityActionMarker marker) => game.Runtime.Drawing.MainCamera!.ToScreen(marker.Bounds.Centre);
    }

    [Fact]
    public void A_radish_gives_twice_and_then_leaves_and_takes_no_further_tap()
    {
        using var game = HeadlessGame.AtLevel(5).Discover(RADISH);
        var radish = Grow(game, game.Plant(RADISH, 8, 7));
        var (view, point, gains) = (game.ViewOf<CropView>(radish), game.PointOn(radish), new List<string>());
        game.Get<ItemManager>().OnItemChanged += (_, item, _, _, _) => gains.Add(item.Value);
        game.Tend(radish).Tap(radish);
        Assert.Null(radish.InteractionCooldownTimer);
        Assert.Equal(ActionMarkerType.DoAction, game.MarkerOf(radish));

        game.Tend(radish).TapAt(point).TapAt(point);
        string[] harvest = ["ITEM_101", "ITEM_XP", "ITEM_FLOWER_UNCOMMONa"];
        Assert.Equal([.. harvest, .. harvest], gains);
        Assert.Equal("GardenScene", game.Screens);
        Assert.False(game.Views.HasEntity(radish.GridPosition));
        Assert.Empty(game.Garden.Model.AllCropModels);
        game.Until(() => view.IsGone, "the end of the petals");
    }

    [Fact]
    public void The_crops_of_an_ended_event_are_paid_for_and_give_nothing_more_while_they_go()
    {
        using var game = HeadlessGame.AtLevel(5).Discover(RADISH);
        var (ripe, visited) = (Grow(game, game.Plant(RADISH, 8, 7)), game.Plant(RADISH, 9, 7));
        game.Tend(ripe);
        var (view, nectar, isBeeFreed) = (game.ViewOf<CropView>(ripe), game.Amount("ITEM_NECTAR"), false);
        visited.Interact();
        visited.OnInteractionCompleted += () => isBeeFreed = true;

        game.Garden.DestroyEventCrops([new(RADISH)]);
        view.HandleTap();
        Assert.Equal((nectar + 2, 0, true), (game.Amount("ITEM_NECTAR"), game.Amount("ITEM_101"), isBeeFreed));
        game.Until(() => game.Runtime.Scenes.Find<CropView>() is null, "an empty bed");
    }

    [Fact]
    public void A_shrub_gives_for_ever_and_is_ready_after_its_rest_without_a_tap()
    {
        using var game = HeadlessGame.AtLevel(5).Discover(SHRUB);
        var shrub = Grow(game, game.Plant(SHRUB, 8, 7));
        var berry = shrub.SequenceModel.InteractionRewardItemID!.Value;
        for (var harvests = 1; harvests <= 3; harvests++)
        {
            shrub.Interact();
            game.Skip(TimeSpan.FromSeconds(10)).Tap(shrub);
            Assert.Equal((harvests, $"{SHRUB}_HarvestCooldown", null), (game.Amount(berry), Overlay(game, shrub), game.MarkerOf(shrub)));
            game.Skip(TimeSpan.FromSeconds(shrub.SequenceModel.CurrentInteractionCooldown));
            Assert.Equal(($"{SHRUB}_Harvest", ActionMarkerType.DoAction), (Overlay(game, shrub), game.MarkerOf(shrub)));
        }
    }

    [Fact]
    public void A_tree_grows_through_five_sizes_bears_from_the_third_and_then_gives_for_ever()
    {
        using var game = HeadlessGame.AtLevel(20).Discover("TREE_001");
        var tree = game.Plant("TREE_001", 8, 6);
        var seen = new List<(string Picture, int Fruit)>();
        for (var visit = 0; visit < 25; visit++)
        {
            var before = game.Play(0.2).Amount("ITEM_131");
            game.Tend(tree);
            tree.CollectInteractionRewards();
            Assert.Null(tree.InteractionCooldownTimer);
            seen.Add((game.PictureOf(tree)[^2..], game.Amount("ITEM_131") - before));
            tree.CollectInteractionCooldownRewards();
        }

        Assert.Equal(
            [(("01", 0), 3), (("02", 0), 5), (("03", 1), 6), (("04", 1), 8), (("05", 2), 3)],
            seen.CountBy(visit => visit).Select(group => (group.Key, group.Value)));
    }

    [Fact]
    public void An_emptied_flower_sleeps_until_it_is_watered_for_one_can()
    {
        using var game = HeadlessGame.AtLevel(4);
        var daisy = game.Bloom(DAISY, 8, 7);
        var view = game.Give("ITEM_001", 2).Play(0.1).ViewOf<FlowerView>(daisy);
        var cans = game.Amount("ITEM_001");
        daisy.DeductNectar(daisy.Model.CurrentNectar, secondsSinceCollection: 0);
        game.Play();
        Assert.Empty(game.Garden.HarvestableFlowers);
        Assert.NotNull(view.Object.At("Zzz"));

        daisy.Interact();
        daisy.Interact();
        game.Until(() => daisy.InteractionTimer is null, "the end of the watering");
        Assert.Equal((cans - 1, false), (game.Amount("ITEM_001"), daisy.Model.IsTired));
        Assert.Contains(daisy.EntityID, game.Garden.HarvestableFlowers);
        Assert.Null(view.Object.At("Zzz"));
        Assert.Equal(Color.White, view.Picture.SpriteRenderer.Color);
        game.Tap(daisy);
        Assert.Equal(1, game.Amount("ITEM_XP"));
    }

    [Fact]
    public void Clippings_come_off_a_bed_in_a_wave_that_a_gap_stops()
    {
        using var game = HeadlessGame.AtLevel(4);
        FlowerController[] bed = [game.Bloom(DAISY, 6, 7), game.Bloom(DAISY, 7, 7), game.Bloom(DAISY, 8, 7), game.Bloom(DAISY, 10, 7)];
        game.Play(0.1);
        foreach (var flower in bed)
            flower.NextClippingTimer!.HurryTimerFully();
        Assert.Equal(ActionMarkerType.Collect, game.Play(0.1).MarkerOf(bed[2]));

        game.Tap(bed[0]);
        Assert.Equal([false, false, false, true], bed.Select(flower => flower.ClippingReady));
        Assert.Equal((3, null), (game.Amount("ITEM_CLIPPING_001"), game.MarkerOf(bed[2])));
    }

    [Theory]
    [InlineData(2, 25, 0)]
    [InlineData(3, 25, 1)]
    [InlineData(3, 40, 0)]
    public void From_level_three_one_tap_ends_the_last_half_minute_of_a_rest_for_free(int level, int secondsLeft, int counted)
    {
        using var game = HeadlessGame.AtLevel(level);
        var amber = game.Amount("ITEM_HC");
        game.Clover.Interact();
        game.Clover.InteractionTimer!.HurryTimerFully();
        game.Play(7).Clover.InteractionCooldownTimer!.HurryTimeByAmount(TimeSpan.FromSeconds(173 - secondsLeft));
        game.Play(0.5).Tap(game.Clover);
        Assert.Equal((counted, amber), (game.Clover.SequenceModel.InteractionCount, game.Amount("ITEM_HC")));
        Assert.Equal(counted == 0, game.Clover.InteractionCooldownTimer is not null);
    }

    [Fact]
    public void A_walled_in_tree_stays_closed_over_a_restart_and_wants_a_bee_once_a_neighbour_is_cleared()
    {
        using var game = HeadlessGame.AtLevel(4);
        Assert.All(game.Garden.AllTreeControllers.Values, tree => Assert.False(tree.CachedEntityIsOpenState));
        var tree = game.Restart().Garden.AllTreeControllers.Values.First();
        game.ViewOf<TreeView>(tree).HandleTap();
        Assert.Equal(("GardenScene", null), (game.Play().Screens, game.MarkerOf(tree)));

        game.Garden.Destroy(game.Views.GridEntityViews[tree.GetAdjacentGridPositions()[0]].Entity.EntityID);
        Assert.Equal(ActionMarkerType.DoAction, game.Play(0.1).MarkerOf(tree));
        Assert.Equal(Color.White, game.ViewOf<TreeView>(tree).Picture.SpriteRenderer.Color);
    }

    [Fact]
    public void A_drag_that_begins_on_a_plant_moves_the_garden_and_is_no_tap()
    {
        using var game = HeadlessGame.AtLevel(4);
        var start = game.Tend(game.Clover).PointOn(game.Clover);
        game.Drag(start, start + new Vector2(60, -40));
        Assert.Equal(start + new Vector2(60, -40), game.PointOn(game.Clover), (a, b) => Vector2.Distance(a, b) < 6);
        Assert.True(game.Clover.Model.IsAwaitingRewardCollection);
    }

    [Theory]
    [InlineData(0, 60)]
    [InlineData(7, 0)]
    [InlineData(0, 0)]
    public void A_visit_or_a_rest_of_no_length_leaves_no_timer_behind(float visitSeconds, int restSeconds)
    {
        using var game = HeadlessGame.AtLevel(4);
        PlantSequenceElement stage = new("Seedling", InteractionTarget: 3, visitSeconds, restSeconds);
        var shrub = game.Get<ShrubController.ExistingFactory>().Create(new(new(SHRUB), new(8, 7), new([stage])));
        shrub.Interact();
        game.Skip(TimeSpan.FromSeconds(70)).Play(0.1);
        Assert.True(shrub is { IsIdle: true, Model: { InteractionTimerModel: null, InteractionCooldownTimerModel: null } });
        Assert.True(shrub.Model.IsAwaitingInteractionCooldownRewardCollection);
    }

    [Fact]
    public void The_garden_wants_attention_for_an_idle_seedling_and_tells_its_longest_wait()
    {
        using var game = HeadlessGame.AtLevel(4);
        var garden = game.Garden;
        foreach (var entityID in garden.AllMineControllers.Keys.Concat(garden.AllTreeControllers.Keys).ToList())
            garden.Destroy(entityID);
        game.Give("ITEM_001").Bloom(DAISY, 8, 7);
        game.Play(0.1);
        Assert.Equal((true, 0), (garden.DoesRequireAttention(), garden.GetLongestPlantTimer()));

        game.Clover.Interact();
        Assert.False(garden.DoesRequireAttention());
        Assert.Equal(7, garden.GetLongestPlantTimer(), tolerance: 1);

        var shrub = game.Plant(SHRUB, 9, 7);
        Assert.True(game.Play(0.1).Garden.DoesRequireAttention());
        shrub.Interact();
        shrub.InteractionTimer!.HurryTimerFully();
        Assert.False(garden.DoesRequireAttention());
        Assert.Equal(shrub.SequenceModel.CurrentInteractionCooldown, garden.GetLongestPlantTimer(), tolerance: 1);
    }

    [Theory]
    [InlineData(8, 7, true)]
    [InlineData(10, 6, false)]
    public void A_crown_turns_sheer_while_a_plant_behind_it_is_discovered_or_has_its_panel_open(int x, int y, bool isBehind)
    {
        using var game = HeadlessGame.AtLevel(20).Discover("TREE_001");
        var (tree, daisy) = (GrownTree(game), game.Plant(DAISY, x, y));
        var crown = game.Play().ViewOf<TreeView>(tree).Picture.SpriteRenderer;

        game.ViewOf<FlowerView>(daisy).HandleTap();
        game.Play();
        Assert.Equal(isBehind, crown.Color != Color.White);
        game.PressBack().Play();
        Assert.Equal(Color.White, crown.Color);
        var middle = game.Runtime.Drawing.MainCamera!.ToScreen(crown.Bounds.Centre);
        Assert.Same(tree, game.Runtime.Input.Find(middle)?.FindAbove<TreeView>()?.Entity);

        game.Garden.Model.AllDiscoveredEntities.Clear();
        game.Garden.MarkEntityAsDiscovered(daisy.ItemID, daisy.EntityID);
        game.Await("NewFlowerDiscoveredScene");
        Assert.Equal(isBehind, crown.Color != Color.White);
        game.Until(() => !game.Views.IsDiscoveryAnimationPlaying, "the end of the discovery").Play();
        Assert.Equal(Color.White, crown.Color);
    }

    [Fact]
    public void In_the_edit_menu_a_crown_is_sheer_until_its_tree_is_selected()
    {
        using var game = HeadlessGame.AtLevel(20).Discover("TREE_001");
        var tree = GrownTree(game);
        var view = game.Play().ViewOf<TreeView>(tree);
        game.Tap("Trowel").Play();
        Assert.NotEqual(Color.White, view.Picture.SpriteRenderer.Color);
        game.TapAt(game.Runtime.Drawing.MainCamera!.ToScreen(view.Transform.ToWorld(new(0, 0.2f)))).Play();
        Assert.Equal(Color.White, view.Picture.SpriteRenderer.Color);
    }

    /// <summary>Clears the garden and stands a tree of full size in its middle.</summary>
    private static PlantController GrownTree(HeadlessGame game)
    {
        foreach (var entityID in game.Garden.AllMineControllers.Keys.ToList())
            game.Garden.Destroy(entityID);
        var tree = game.Plant("TREE_001", 6, 5);
        while (tree.Model.CurrentStageIndex < tree.SequenceModel.LastElementIndex)
            tree.SequenceModel.CountSingleInteraction();
        return tree;
    }

    private static PlantController Grow(HeadlessGame game, PlantController plant)
    {
        for (var size = 1; plant.Stage == FlowerStage.Nurturing; size++)
        {
            Assert.Equal($"{plant.ItemID}_grow_{size}", game.Play().PictureOf(plant));
            game.Tend(plant).Tap(plant);
        }

        Assert.Equal($"{plant.ItemID}_Active", game.PictureOf(plant));
        return plant;
    }

    private static string Overlay(HeadlessGame game, PlantController plant) =>
        game.ViewOf<PlantView>(plant).Picture.Object.At("Harvest")!.Get<SpriteRenderer>()!.Picture!.Key;
}
