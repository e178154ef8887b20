/*
 * Works the placement menu with a pointer, as a player does: open it, drag an entry from the
 * palette to a cell, then move, turn or put back what stands there. Hold presses, moves and stays
 * down, so a test can look or interfere before LetGo; Drag does it all in one. OpenMenu and
 * PlaceFence bring the game to the starting point, while Highlighted and AssertStandsOn compare
 * marked cells, model and picture. Each case has a game of its own, with one daisy seedling in the
 * bag.
 */
using System.Numerics;
using Amberlea.Garden;
using static Amberlea.Tests.Garden.Gardening;

namespace Amberlea.Tests.Garden;

public sealed class PlacementTests : IDisposable
{
    private const string FENCE = "DECORATION_004";

    private readonly HeadlessGame _game = HeadlessGame.AtLevel(4);

    /// <summary>
    /// Ways for a drop to fail. The first three lie in where the pointer is let go, the others
    /// happen while it is still held.
    /// </summary>
    public enum Mishap
    {
        TakenCell,
        UnderTheHive,
        OverThePanel,
        FocusLost,
        Escape,
        SeedlingGone,
    }

    /// <summary>
    /// Null while nothing is selected; throws when the menu is not in the scene.
    /// </summary>
    private GridEntityView? Selected => _game.Runtime.Scenes.Find<GardenPlacementMenuInputHandler>()!.SelectedEntityView;

    /// <summary>
    /// Single demands exactly one decoration, so this also fails if a fence was doubled or lost.
    /// </summary>
    private DecorationController Fence => _game.Garden.AllDecorationControllers.Values.Single();

    private string[] Entries => [.. _game.Find("Palette").FindAll<PlaceableEntityMenuItem>().Select(entry => entry.ItemID.Value)];

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_seedling_is_planted_selected_and_moved_and_stands_there_after_a_restart()
    {
        OpenMenu().Hold(_game.Middle($"Content/{DAISY}"), _game.Cell(9, 7)).Picture("placement-drag");
        // The target cell is marked while the seedling is still in the hand.
        Assert.Equal([new(9, 7)], Highlighted());
        _game.LetGo().Picture("placement-planted");
        // Planting selects the new flower at once. It was the last seedling, so its entry has left
        // the palette as well.
        var daisy = Selected!.Entity;
        Assert.Equal((DAISY, new Vector2Int(9, 7), 0), (daisy.ItemID.Value, daisy.GridPosition, _game.Amount(DAISY)));
        Assert.DoesNotContain(DAISY, Entries);

        // Two refused moves: (7, 8) belongs to the clover and (10, 10) is outside the accessible
        // garden. The second starts at (9, 7), so it works only if the first put the daisy back
        // there.
        _game.Drag(_game.Cell(9, 7), _game.Cell(7, 8)).Drag(_game.Cell(9, 7), _game.Cell(10, 10));
        AssertStandsOn(daisy, 9, 7);
        _game.Drag(_game.Cell(9, 7), _game.Cell(7, 6));
        AssertStandsOn(daisy, 7, 6);
        Assert.Equal([new(7, 6)], Highlighted());
        Assert.False(_game.Views.HasEntity(new(9, 7)));

        // Unlike a fence, a planted flower can't go back into the bag: the amount stays 0 and the
        // daisy keeps its cell.
        _game.Drag(_game.Cell(7, 6), _game.Middle("Panel/Paper"));
        Assert.Equal(0, _game.Amount(DAISY));
        _game.Restart();
        Assert.Equal(new(7, 6), _game.Garden.AllFlowerControllers[daisy.EntityID].GridPosition);
        // That something was moved is part of the save too, not only the new position.
        Assert.True(_game.Garden.Model.HasMovedEntity);
    }

    [Theory]
    [InlineData(Mishap.TakenCell)]
    [InlineData(Mishap.UnderTheHive)]
    [InlineData(Mishap.OverThePanel)]
    [InlineData(Mishap.FocusLost)]
    [InlineData(Mishap.Escape)]
    [InlineData(Mishap.SeedlingGone)]
    public void A_drop_that_fails_plants_nothing_and_takes_nothing(Mishap mishap)
    {
        // For the last three mishaps the target is a free cell where planting would succeed, so
        // only the mishap itself can stop it.
        OpenMenu().Hold(_game.Middle($"Content/{DAISY}"), mishap switch
        {
            Mishap.TakenCell => _game.Cell(7, 8),
            Mishap.UnderTheHive => _game.Cell(9, 9),
            Mishap.OverThePanel => _game.Middle("Panel/Paper"),
            Mishap.FocusLost or Mishap.Escape or Mishap.SeedlingGone => _game.Cell(9, 7),
        });
        if (mishap == Mishap.FocusLost)
            _game.LookAway();
        if (mishap == Mishap.Escape)
            _game.PressBack();
        // Takes the seedling out of the bag while it is being dragged, so the drop has nothing
        // left to spend.
        if (mishap == Mishap.SeedlingGone)
            _game.Get<Inventory>().RemoveAmount(new(DAISY), 1);
        // Let go in every case, also after a cancelled drag, which must not plant belatedly.
        _game.LetGo();

        // The one flower is the clover from the start.
        Assert.Single(_game.Garden.AllFlowerControllers);
        // The bag is untouched, except where the test itself took the seedling.
        Assert.Equal(mishap == Mishap.SeedlingGone ? 0 : 1, _game.Amount(DAISY));
        Assert.Null(_game.Runtime.Scenes.Find<PlaceableEntityInWorldPreviewItem>());
        Assert.Empty(Highlighted());
    }

    [Fact]
    public void A_fence_turns_about_its_second_cell_where_it_must_and_goes_back_into_the_bag()
    {
        // The daisy blocks the first way to turn. The fence covers (8, 6) and (9, 6); about its
        // first cell it would need (8, 7), so it has to turn about (9, 6) and cover (9, 7).
        _game.Plant(DAISY, 8, 7);
        // Taps the second cell, which must select the fence just as its first one does.
        PlaceFence(8, 6).Picture("placement-fence").TapAt(_game.Cell(9, 6));
        AssertStandsOn(Fence, 8, 6);

        _game.Tap("Turn").Picture("placement-turned");
        Assert.Equal(RotationDirection.RIGHT, Fence.Model.RotationDirection);
        AssertStandsOn(Fence, 9, 6);
        Assert.Equal([new(9, 6), new(9, 7)], Highlighted());
        // The cell it turned away from has to be free again.
        Assert.False(_game.Views.HasEntity(new(8, 6)));
        Assert.Equal($"{FENCE}_RIGHT", _game.PictureOf(Fence));

        // Held over the panel and let go there, a decoration returns to the bag and its entry to
        // the palette.
        _game.Hold(_game.Cell(9, 6), _game.Middle("Panel/Paper")).Picture("placement-put-back").LetGo();
        Assert.Empty(_game.Garden.AllDecorationControllers);
        Assert.Equal(1, _game.Amount(FENCE));
        Assert.Contains(FENCE, Entries);
        Assert.Empty(Highlighted());
    }

    [Fact]
    public void A_weed_that_takes_the_last_room_keeps_the_fence_from_turning()
    {
        _game.Plant(DAISY, 8, 7);
        PlaceFence(8, 6);
        // With the daisy on (8, 7) and now a weed on (9, 7), neither of the fence's cells can
        // serve as the pivot. The weed comes while the fence is already selected, so the button
        // has to notice the change.
        _game.Garden.Register(_game.Get<WeedController.NewFactory>().Create(new("WEED"), new(9, 7)));
        _game.Tap("Turn");
        Assert.Equal(RotationDirection.LEFT, Fence.Model.RotationDirection);
        Assert.Same(Fence, Selected!.Entity);
        Assert.False(_game.Find("Turn").Get<Button>()!.Interactable);
    }

    [Theory]
    [InlineData(Mishap.FocusLost)]
    [InlineData(Mishap.Escape)]
    public void A_move_that_is_cut_short_over_the_panel_leaves_the_fence_where_it_stood(Mishap mishap)
    {
        // Over the panel, letting go would normally put the fence away, so a cancelled move that
        // still counted as a drop would show in the amount.
        PlaceFence(8, 6).Hold(_game.Cell(8, 6), _game.Middle("Panel/Paper"));
        (mishap == Mishap.Escape ? _game.PressBack() : _game.LookAway()).LetGo();
        AssertStandsOn(Fence, 8, 6);
        Assert.Equal((0, -1), (_game.Amount(FENCE), _game.Runtime.Screen.TargetFrameRate));
    }

    [Fact]
    public void The_right_button_neither_drops_what_is_held_nor_picks_up_more()
    {
        var entry = OpenMenu().Middle($"Content/{DAISY}");
        _game.Hold(entry, _game.Cell(9, 7));
        // Pointer -2 is the right button, pressed on the palette entry while the first pointer
        // still holds a seedling.
        _game.Runtime.Input.Press(-2, entry);
        // Released over a free cell, where a drop by the wrong button would plant at once.
        _game.Frames().Runtime.Input.Release(-2, _game.Cell(9, 7));
        _game.Play(0.2);
        Assert.Single(_game.Garden.AllFlowerControllers);
        _game.LetGo();
        // The drag has survived the other button, and the pointer that began it can still finish
        // it.
        Assert.Equal(new(9, 7), Selected!.Entity.GridPosition);
    }

    [Fact]
    public void A_tap_selects_a_drag_pans_and_the_wheel_zooms_only_beside_the_panel()
    {
        var camera = _game.Get<CameraController>();
        // Starts on the clover, so the pan also shows that a drag over an unselected plant doesn't
        // select it.
        OpenMenu().Drag(_game.Cell(7, 8), _game.Cell(7, 8) + new Vector2(0, 60));
        Assert.Null(Selected);
        // The single highlighted cell serves as the key to the entity that was selected.
        Assert.Same(_game.Clover, _game.TapAt(_game.Cell(7, 8)).Views.GridEntityViews[Highlighted().Single()].Entity);
        _game.TapAt(_game.Cell(5, 8));
        Assert.Null(Selected);

        var zoom = camera.CurrentZoom;
        // The wheel over the panel comes first, because both checks compare with the same zoom,
        // which the second changes.
        Assert.Equal(zoom, ZoomAfterWheelAt(_game.Middle("Panel/Paper")));
        Assert.True(ZoomAfterWheelAt(_game.Cell(9, 7)) < zoom);

        float ZoomAfterWheelAt(Vector2 point)
        {
            // The pointer is moved before the wheel turns, since its place decides whether the
            // camera or the panel gets the turn.
            _game.Runtime.Input.Move(-1, point);
            _game.Runtime.Input.TurnWheel(1);
            _game.Play(0.5);
            return camera.CurrentZoom;
        }
    }

    [Fact]
    public void The_palette_is_sorted_scrolls_and_explains_what_is_tapped()
    {
        var plants = _game.Get<DataStore>().Get<FlowerData>();
        // Given in reverse, so that a sorted palette can't come about merely from the order of the
        // gifts.
        foreach (var plant in plants.Items.Reverse())
            _game.Give(plant.ID);
        OpenMenu();
        var shown = Entries.Select(id => plants.Get(new(id))).ToList();
        Assert.True(shown[0].IsEventTransientCrop);
        // Event crops lead the palette and are skipped. One that came later would stay in this
        // list.
        var lasting = shown.SkipWhile(plant => plant.IsEventTransientCrop).Select(plant => (plant.Group, plant.Rarity)).ToList();
        // Tuples compare by group first and by rarity within a group.
        Assert.Equal(lasting.Order(), lasting);

        var entry = $"Content/{Entries[4]}";
        _game.Tap(entry).Picture("placement-tooltip");
        Assert.Equal(shown[4].ID, _game.Runtime.Scenes.Find<ItemToolTip>()!.ItemID);
        // A second tap on the same entry closes its tooltip.
        Assert.Null(_game.Play().Tap(entry).Runtime.Scenes.Find<ItemToolTip>());

        var before = _game.Middle(entry);
        // Mostly upward, so it must scroll the list and not pull the seedling out.
        _game.Drag(before, before + new Vector2(10, 100));
        Assert.True(_game.Middle(entry).Y > before.Y + 50);
        Assert.Single(_game.Garden.AllFlowerControllers);
    }

    [Fact]
    public void The_hand_that_shows_how_to_plant_lets_go_over_a_free_cell_in_plain_sight()
    {
        OpenMenu().Resize(1000, 720).Play(0.6);
        var cell = CellUnderHand();
        // The neighbour one step nearer on both axes stands straight below on the screen, so its
        // picture rises in front of the cell. The cell stays free but is no longer in plain sight.
        _game.Bloom(DAISY, cell.X - 1, cell.Y - 1);
        // Gives the hand time to begin another round, in which it picks its cell anew.
        _game.Play(2.5).Picture("placement-hand");
        Assert.NotEqual(cell, CellUnderHand());

        Vector2Int CellUnderHand()
        {
            var tip = _game.Find("Guidance/Hand").Transform.Position.AsVector2();
            var free = new List<Vector2Int>();
            _game.Views.GetAvailablePlantingTiles(free);
            // Exactly one free cell may lie within 10 pixels of the hand; a hand over a taken cell
            // fails here.
            return Assert.Single(free, cell => Vector2.Distance(_game.Cell(cell.X, cell.Y), tip) < 10);
        }
    }

    private HeadlessGame OpenMenu() => _game.Tap("Trowel").Await("GardenPlacementMenu").Play(0.5);

    private HeadlessGame PlaceFence(int x, int y)
    {
        // The fence has to be in the bag before the drag, as the palette lists what the player
        // owns.
        _game.Give(FENCE);
        return OpenMenu().Tap("Panel/Decoration").Drag(_game.Middle($"Content/{FENCE}"), _game.Cell(x, y));
    }

    private List<Vector2Int> Highlighted()
    {
        var grid = _game.Runtime.Scenes.Find<BaseTileGridView>()!;
        // Reads the marking from the tiles' names, so it sees what the grid shows and not what the
        // menu believes.
        return [.. grid.AllPositionsWithin.Where(cell => grid.GetTile(cell)!.Name == "Highlighted")];
    }

    /// <summary>Model, occupied cells and picture agree.</summary>
    private void AssertStandsOn(GridEntityController entity, int x, int y)
    {
        // The view is looked up by the entity's own position, so a grid that still listed it
        // elsewhere would fail here or give another entity.
        var view = _game.ViewOf<GridEntityView>(entity);
        Assert.Equal((new Vector2Int(x, y), entity, true), (entity.GridPosition, view.Entity, view.Object.Active));
        // The pivot offset matters for footprints of several cells, such as the fence, whose
        // picture doesn't sit on the middle of its first cell.
        Assert.Equal(
            FootprintHelper.ConvertCellPosToWorldPos(new(x, y)) + entity.FootprintData.PivotOffset, view.Transform.Position.AsVector2());
    }
}
