/*
 * Plays the hive scene in a headless game through taps, drags, raw pointer events and the wheel,
 * then checks the table's items, the open screens, the camera and the drawn pieces. Each test
 * builds its own game and disposes of it, so no state passes between them. Where items are laid by
 * hand, Lay comes before SitDown, which enters the hive and taps the cover to reach merge mode.
 * PointOf turns a cell into a screen point through the main camera, so a point holds only as long
 * as the view does. Play lets movements finish, while Frames steps a few frames to catch something
 * halfway.
 */
using System.Numerics;
using Amberlea.Bees;
using Amberlea.Cutscenes;
using Amberlea.Garden;
using Amberlea.Hive;
using Amberlea.Tests.Garden;
using Amberlea.Visitor;
using static Amberlea.Tests.Hive.AtTheTable;

namespace Amberlea.Tests.Hive;

public sealed class HiveSceneTests
{
    /// <summary>
    /// Serves both as the expected text and, split at its blanks, as the filter in Overlays.
    /// Overlays sorts what it finds, so the names here must stand in sorted order or no comparison
    /// can succeed.
    /// </summary>
    private const string MERGE_MODE = "HiveSceneBackButtonHUD ItemBundleUI MergeGridAbilityHUD";
    private const string SEED = "ITEM_FLOWER_COMMONa";

    /// <summary>
    /// Follows a new player from the garden through both cutscenes to the first merge, then over a
    /// restart. The order matters: the cover and the honey are tapped once before the research is
    /// done, when they must do nothing, and again afterwards, when the same taps work.
    /// </summary>
    [Fact]
    public void On_the_first_visit_the_hive_is_mended_and_its_first_seeds_become_a_seedling()
    {
        using var game = HeadlessGame.AtLevel(2);
        List<string> scenes = [];
        // Notes the garden's picture of the hive before the repair, so that the last assertion can
        // show that it has changed.
        Assert.Equal("HIVE_0", InWorldHive());
        game.Get<CutsceneSceneController>().OnCutsceneStarted += scenes.Add;
        game.Give("BEE_CRAFTER_01").Give("RESEARCH_HIVE_001").Give("ITEM_NECTAR", 7).Play();
        // Accepts dialogs until none is left, so the test does not depend on how many the gifts
        // bring up.
        while (game.Screens.Contains("Dialog", StringComparison.Ordinal))
            game.Tap("Accept").Play();

        SkipCutscene(game.Open("HiveScene")).Picture("hive-rubble").Tap("Cover").TapStanding("Honey");
        Assert.Equal((false, 0), (game.Hive.IsInMergeMode, game.Table.AllGridItems.Count));

        SkipCutscene(game.TapStanding("STATION_RESEARCH").Play().Tap("RESEARCH_HIVE_001/Buttons/Craft"));
        Assert.Equal(["CUTSCENE_HIVE_INTRO", "CUTSCENE_MERGE_INTRO"], scenes);
        Assert.Equal(1, game.Get<BeeListController>().AllBees["BEE_CRAFTER_01"].BeeModel.BeeChores["COMPLETE_RESEARCH"].CurrentProgress);

        game.Tap("Cover").Play(0.5).Tap("BUNDLE_SEEDS").Play();
        Assert.Equal(6, game.OnTable(SEED));
        // The two-hour wait has just begun. The open prefix accepts 1:59:50 to 1:59:59, so a few
        // seconds of play do no harm.
        Assert.StartsWith("1:59:5", game.TextOf("BUNDLE_SEEDS/Countdown"));
        // Three of the six seeds go into the merge and three stay, so the first entry that is no
        // seed is the product, wherever it came to lie.
        var (cell, seedling) = game.MergeThree(SEED).Table.AllGridItems.First(entry => entry.Value != SEED);
        game.Play(3).Picture("hive-first-merge").TapAt(game.PointOf(cell));
        // The tap has collected the seedling: it is in the inventory once and its cell is free.
        Assert.Equal((1, false), (game.Amount(seedling), game.Table.HasItem(cell)));

        game.PressBack().Play().TapStanding("Honey").Restart().Open("HiveScene").Play();
        Assert.DoesNotContain("Cutscene", game.Screens);
        Assert.True(game.OnTable(DROP) >= 3);
        game.Open("GardenScene");
        Assert.NotEqual("HIVE_0", InWorldHive());

        // Works only while a scene with an InWorldHiveView is loaded, which is why the test opens
        // the garden again before the second call.
        string InWorldHive() => game.Runtime.Scenes.Find<InWorldHiveView>()!.Object.At("Picture")!.Get<SpriteRenderer>()!.Picture!.Key;
    }

    /// <summary>
    /// The first tap ends the talk. The second lands the moment the hive is the only screen left
    /// and must be swallowed, or an impatient click would open the table behind the scene. The same
    /// tap 0.3 seconds later has to work, which shows that the point itself was a good one.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_click_too_many_at_the_end_of_a_scene_opens_nothing_behind_it(bool asOverlay)
    {
        using var game = HeadlessGame.AtLevel(4).EnterHive();
        // Both points are worked out while the hive is in view, before the cutscene opens over it.
        var (table, beside) = (game.PointOf(Cell("0,0")), game.PointOf(Cell("1,0")));
        game.Runtime.Dialogues.Add("test", "# TALK\n> TapToContinue\n> FadeOverlayToColour Black 1");
        game.Get<CutsceneSceneController>().StartCutsceneAsync("TALK", asOverlay).Forget();
        game.Await("CutsceneScene").Play(2).TapAt(table).Until(() => game.Screens == "HiveScene", "the hive").TapAt(beside);
        Assert.False(game.Hive.IsInMergeMode);
        Assert.True(game.Play(0.3).TapAt(beside).Hive.IsInMergeMode);
    }

    [Fact]
    public void What_Odile_strolls_across_can_be_taken_from_under_her()
    {
        using var game = HeadlessGame.AtLevel(4).Lay(JAR, "0,0").SitDown();
        game.Get<HCCharacterController>().TryCollectReward();
        // Her foot goes 0.6 below the centre of the cell, so her body covers the jar and the tap
        // has to reach it through her. TapStanding uses the same height by default.
        game.Find("Odile").Transform.Position = new(MergeGridView.Layout.CentreOf(Cell("0,0")) - new Vector2(0, 0.6f), 0);
        game.Play(0.1).TapAt(game.PointOf(Cell("0,0")));
        Assert.Null(game.ItemAt("0,0"));
    }

    /// <summary>
    /// Moves items about faster than their animations can finish, then compares the drawn pieces
    /// with the table's own record. The fixed seed makes the run repeatable, so a failure can be
    /// played again.
    /// </summary>
    [Fact]
    public void After_many_hasty_moves_every_item_is_seen_on_its_cell_and_what_is_finished_can_be_collected()
    {
        using var game = HeadlessGame.AtLevel(4).SitDown();
        var (random, input) = (new Random(7), game.Runtime.Input);
        // Taken before the test adds anything, so that Anywhere can pick occupied cells later as
        // well as free ones.
        var cells = game.Table.GetAllEmptyCells();
        Vector2 Anywhere() => game.PointOf(cells[random.Next(cells.Count)]);
        for (var move = 0; move < 250; move++)
        {
            // At least five cells are free here, so three new items fit and two cells remain. On
            // the first move this also fills the empty table, without which there would be nothing
            // to pick up below.
            if (game.Table.GetEmptyCellCount() > 4)
                game.Table.AddItems(new(random.Next(2) == 0 ? CELL : COMB), 3, MergeGridItemOrigin.BUNDLE);
            var held = game.Table.AllGridItems.Keys.ElementAt(random.Next(game.Table.AllGridItems.Count));
            input.Press(0, game.PointOf(held));
            // Twenty pixels make this a drag. Eight still count as a click, as the tooltip test
            // shows.
            input.Move(0, game.PointOf(held) + new Vector2(20, 0));
            // Counts down from 0, 1 or 2 to zero inclusive, which makes one to three stops on the
            // way.
            for (var stop = random.Next(3); stop >= 0; stop--)
            {
                game.Frames(random.Next(1, 4));
                input.Move(0, Anywhere());
            }

            game.Frames();
            input.Release(0, Anywhere());
            // Waits one to nine frames, so the next press may come while the last piece is still
            // on its way.
            game.Frames(random.Next(1, 10));
        }

        var views = game.Play(2).Find("Items").FindAll<MergeItemView>().ToList();
        // Sets ignore order but also swallow duplicates: two views of the same item on the same
        // cell would pass here. The count on the next line catches them.
        Assert.Equal(game.Table.AllGridItems.ToHashSet(), [.. views.Select(view => KeyValuePair.Create(view.GridPosition, view.ItemID))]);
        Assert.Equal(game.Table.AllGridItems.Count, views.Count);
        Assert.All(views, view =>
            Assert.True(Vector2.Distance(view.SpritePosition, MergeGridView.Layout.CentreOf(view.GridPosition)) < 0.001f));

        var jars = game.CellsWith(JAR);
        // The test adds cells and combs but no jars, so these must come from merges. Without this
        // check an empty list would let the collecting below pass untested.
        Assert.NotEmpty(jars);
        jars.ForEach(cell => game.TapAt(game.PointOf(cell)));
        Assert.Equal(jars.Count, game.Amount(JAR));
    }

    /// <summary>
    /// Holds the third drop over a pair and ends the hold in different ways. The count of three
    /// drops after each proves that no merge took place, until the proper release at the end makes
    /// one.
    /// </summary>
    [Fact]
    public void A_held_item_follows_the_mouse_ignores_the_other_button_and_goes_home_on_the_back_key_or_a_loss_of_focus()
    {
        using var game = HeadlessGame.AtLevel(4).Lay(DROP, "-2,0 0,0 1,0").SitDown();
        var (input, table) = (game.Runtime.Input, game.Find("Table").Get<MergeGridView>()!);
        var (home, target) = (game.PointOf(Cell("-2,0")), game.PointOf(Cell("0,0")));
        // Picks up the drop at -2,0 and carries it to the centre of 0,0 without letting go. That
        // centre is the origin of the world, so a piece that follows the mouse has a position of
        // almost zero length. The frames between the steps let the game see the press before the
        // movement.
        void Hold()
        {
            input.Press(-1, home);
            game.Frames();
            input.Move(-1, target);
            game.Frames();
            Assert.True(table.TryGetItemView(Cell("-2,0"))!.SpritePosition.Length() < 0.01f);
        }

        Hold();
        // Measures the neighbour at 1,0 while the third drop still hangs over the pair, because
        // the lean belongs to the hold and not to a finished merge.
        Assert.InRange(game.Play(0.4).Picture("hive-lean").Find("Table").Get<MergeGridView>()!
            .TryGetItemView(Cell("1,0"))!.SpritePosition.X, 0.4, 0.55);
        game.PressBack();
        // The button comes up over the pair after the back key has ended the hold. This late
        // release must not merge, and the key press must have been spent on the piece and not on
        // leaving the table.
        input.Release(-1, target);
        Assert.Equal((3, true), (game.Play().OnTable(DROP), game.Hive.IsInMergeMode));

        Hold();
        // No release follows here. The loss of focus alone must send the piece home, and the next
        // Hold must be able to start afresh.
        game.Runtime.ChangeFocus(false);
        game.Play().Runtime.ChangeFocus(true);
        Assert.Equal(3, game.Play().OnTable(DROP));

        Hold();
        // Pointer -2 is the other button. Its press and release over the pair must neither drop
        // nor merge what pointer -1 is holding.
        input.Press(-2, target);
        input.Release(-2, target);
        Assert.Equal(3, game.Play().OnTable(DROP));
        input.Release(-1, target);
        Assert.Equal(CELL, game.Play().ItemAt("0,0"));
        // With nothing in hand, the same key now leaves the table.
        Assert.False(game.PressBack().Hive.IsInMergeMode);
    }

    [Fact]
    public void Two_alike_get_a_word_of_help_a_short_tap_a_tooltip_and_a_drag_beside_the_table_takes_nothing()
    {
        using var game = HeadlessGame.AtLevel(4).Lay(DROP, "-2,0 0,0").SitDown();
        // The drag starts beside the table, where there is no piece, so the drop at -2,0 must stay
        // although the drag ends on the other one.
        game.Move(Cell("-4,0"), Cell("0,0"));
        Assert.Equal(DROP, game.ItemAt("-2,0"));

        game.Play().Move(Cell("-2,0"), Cell("0,0")).Picture("hive-near-miss");
        Assert.Equal("It takes three alike!", game.TextOf("MergeFailedHelpText"));
        Assert.Equal("Honey drop", game.TapAt(game.PointOf(Cell("0,1"))).Picture("hive-tooltip").TextOf("Heading"));
        Assert.True(game.Has("Frame/Card/Tail"));

        // A tap on the other one is about that one.
        var place = game.Middle("Heading");
        // The failed merge has shifted the pieces and one now lies on 0,1, so the other is looked
        // up by its kind. A changed place of the heading shows that the tooltip has moved over to
        // it.
        Assert.NotEqual(place, game.TapAt(game.PointOf(game.CellsWith(DROP).First(cell => cell != Cell("0,1")))).Play().Middle("Heading"));
    }

    [Fact]
    public void A_tooltip_goes_at_a_tap_on_itself_at_the_wheel_and_at_a_drag_which_still_moves_its_piece()
    {
        using var game = HeadlessGame.AtLevel(4).Lay(DROP, "0,0").SitDown();
        game.TapAt(game.PointOf(Cell("0,0"))).Play();
        game.TapAt(((UiRect)game.Find("Heading").Transform).WorldRect.Centre).Play();
        Assert.DoesNotContain("Tooltip", game.Screens);

        Assert.Contains("Tooltip", game.TapAt(game.PointOf(Cell("0,0"))).Play().Screens);
        // There is no Move between press and release, as with a very quick flick. The distance
        // between the two points alone must make it a drag.
        game.Runtime.Input.Press(0, game.PointOf(Cell("0,0")));
        game.Runtime.Input.Release(0, game.PointOf(Cell("-2,0")));
        game.Frames(8);
        Assert.Equal((null, DROP), (game.ItemAt("0,0"), game.ItemAt("-2,0")));
        Assert.DoesNotContain("Tooltip", game.Play().Screens);

        // A hand may tremble while it clicks.
        var place = game.PointOf(Cell("-2,0"));
        game.Runtime.Input.Press(0, place);
        game.Runtime.Input.Release(0, place + new Vector2(8, 0));
        Assert.Contains("Tooltip", game.Play().Screens);

        // The wheel moves the table from under it.
        game.Runtime.Input.Move(-1, place);
        game.Runtime.Input.TurnWheel(-1);
        Assert.DoesNotContain("Tooltip", game.Play().Screens);
    }

    /// <summary>
    /// The second tap comes while she is already waving. If it made the wave the animation to
    /// return to, she would never go back, so the test asks for the earlier name and for a loop.
    /// </summary>
    [Fact]
    public void A_bee_without_a_desk_waves_when_she_is_clicked_and_goes_on()
    {
        using var game = HeadlessGame.AtLevel(4).Open("HiveScene").Play();
        var bee = game.Find("BEE_EXPLORER_01/Figure").Get<SkeletonRenderer>()!.Skeleton!;
        var before = bee.Playing()!.Animation.Name;
        game.Tap("BEE_EXPLORER_01/Touch").Tap("BEE_EXPLORER_01/Touch");
        Assert.Equal("Wave", bee.Playing()!.Animation.Name);
        game.Play(3);
        Assert.Equal((before, true), (bee.Playing()!.Animation.Name, bee.Playing()!.Loops));
    }

    [Fact]
    public void A_piece_is_in_front_of_the_bees_while_it_is_in_hand()
    {
        using var game = HeadlessGame.AtLevel(4).Lay(DROP, "0,0").SitDown();
        // One item lies on the table, so the first view found is the one that is dragged.
        var piece = game.Runtime.Scenes.Find<MergeItemView>()!.Object.Find<SpriteRenderer>()!;
        var bee = game.Runtime.Scenes.Find<HiveWorkshopBeeView>()!.Object.Find<SkeletonRenderer>()!;
        game.Runtime.Input.Press(0, game.PointOf(Cell("0,0")));
        game.Frames().Runtime.Input.Move(0, game.PointOf(Cell("-4,0")));
        game.Frames(3);
        Assert.True(IsInFront());
        game.Runtime.Input.Release(0, game.PointOf(Cell("-4,0")));
        game.Play();
        Assert.False(IsInFront());

        // The greater key is drawn later and so in front. Both keys are read anew at each call,
        // since picking up and putting down change the order.
        bool IsInFront() => piece.Key.CompareTo(bee.Key) > 0;
    }

    /// <summary>
    /// The stash scope keeps back the dialogs while the broom is dragged once over the jar and
    /// twice over the same cell. When it ends, two questions about one item are waiting. Accepting
    /// both must pay five nectar in all, not ten. The jar is finished and must not ask: a third
    /// dialog would still be open at the end.
    /// </summary>
    [Fact]
    public void The_broom_pays_once_for_an_item_however_often_it_has_asked()
    {
        using var game = HeadlessGame.AtLevel(4).Lay(CELL, "0,0").Lay(JAR, "1,0").SitDown();
        var broom = game.Middle("Broom");
        using (game.Get<ModalDialogController>().CreateDialogStashScope(this))
            game.Drag(broom, game.PointOf(Cell("1,0"))).Drag(broom, game.PointOf(Cell("0,0"))).Drag(broom, game.PointOf(Cell("0,0")));

        game.Play().Picture("hive-broom").Tap("Accept").Play().Tap("Accept").Play();
        Assert.Equal((5, null, JAR), (game.Amount("ITEM_NECTAR"), game.ItemAt("0,0"), game.ItemAt("1,0")));
        Assert.DoesNotContain("Dialog", game.Screens);
    }

    [Fact]
    public void The_back_key_puts_a_held_broom_back_before_it_leaves_the_table()
    {
        using var game = HeadlessGame.AtLevel(4).Lay(CELL, "0,0").SitDown();
        var home = game.Middle("Broom/Tool");
        // The back key comes while the broom hangs over an item. The tool must be home within 0.2
        // seconds, and letting go afterwards must not ask to sweep the item away.
        game.Hold(home, game.PointOf(Cell("0,0"))).PressBack().Play(0.2);
        Assert.Equal((true, home), (game.Hive.IsInMergeMode, game.Middle("Broom/Tool")));
        Assert.DoesNotContain("Dialog", game.LetGo().Play().Screens);

        // The same hold without the back key does ask, which proves that the silence above was the
        // key's doing.
        Assert.Contains("Dialog", game.Hold(home, game.PointOf(Cell("0,0"))).LetGo().Play().Screens);
        Assert.False(game.PressBack().Play().PressBack().Hive.IsInMergeMode);
    }

    [Fact]
    public void Merge_mode_ends_with_the_right_HUDs_however_fast_it_is_entered_and_left()
    {
        using var game = HeadlessGame.AtLevel(4);
        game.Get<HiveSceneController>().VisitAsync("STATION_KILN").Forget();
        // Enters merge mode as soon as the scene is loaded, without waiting for the visit to the
        // kiln, which runs on unawaited. The two must not leave a mixture of HUDs.
        game.Until(() => game.Get<HiveSceneController>().IsLoaded, "the hive").Hive.EnterMergeMode(true);
        Assert.Equal(MERGE_MODE, Overlays(game.Play(2)));

        // The gap between changes takes the values 0, 1, 2, 3, 4, 6, 8, 11, 14, 18 and 23 frames,
        // close together at first and wider later, so the changes fall at many points of the
        // transition. At 0 all three come in the same frame.
        for (var frames = 0; frames < 26; frames += 1 + (frames / 4))
        {
            // Three changes are an odd number, so the rounds end in turn outside and inside the
            // mode and both sets of HUDs are checked. Eleven rounds after a start inside end
            // outside, which is why the mode is entered again below.
            for (var change = 0; change < 3; change++)
                game.Frames(frames).Hive.EnterMergeMode(!game.Hive.IsInMergeMode);
            Assert.Equal(game.Hive.IsInMergeMode ? MERGE_MODE : "NavigationHUD", Overlays(game.Play()));
        }

        game.Hive.EnterMergeMode(true);
        // Leaves for the garden straight from merge mode. Neither the mode nor the table's close
        // zoom may still be there on the return.
        game.Play().Get<GardenSceneController>().SwitchToSceneAsync().Forget();
        game.Await("GardenScene").Play().EnterHive();
        Assert.Equal((false, "NavigationHUD"), (game.Hive.IsInMergeMode, Overlays(game)));
        Assert.True(game.Get<CameraController>().CurrentZoom > 0.8f);
    }

    [Fact]
    public void The_guide_shows_the_honey_from_the_table_and_from_the_garden_though_research_waits()
    {
        using var game = HeadlessGame.AtLevel(4).Give("RESEARCH_MERGETABLE_001").Play().AcceptDialogs().SitDown();
        game.Play().Get<HiveSceneController>().VisitAsync("HONEY").Forget();
        // A smaller zoom is a closer view, so a value above 0.8 means the camera has drawn back
        // from the table.
        Assert.True(game.Play(3).Get<CameraController>().CurrentZoom > 0.8f);

        // She leaves with a close view, which the hive remembers.
        game.Get<CameraController>().AutoZoomSequence(0.3f, duration: 0.1f, Ease.Linear, "test");
        game.Play().LeaveHive().Get<HiveSceneController>().VisitAsync("HONEY").Forget();
        game.Await("HiveScene").Play(4);
        // The camera must have travelled to the honey in spite of the remembered close view. Only
        // the horizontal place is compared.
        Assert.Equal(game.Find("Honey").Transform.Position.X, game.Get<CameraController>().Transform.Position.X, tolerance: 0.1f);
    }

    [Theory]
    [InlineData(1280, 0)]
    [InlineData(960, 0)]
    [InlineData(1720, 25)]
    [InlineData(960, 25)]
    public void In_merge_mode_every_cell_is_in_the_window_and_under_no_button(int width, int leaves)
    {
        using var game = HeadlessGame.AtLevel(4).Resize(width, 720);
        foreach (var leaf in HiveManager.MERGE_TABLE_UPGRADES.Skip(1).Take(leaves))
            game.Table.UnlockGridSection(leaf);
        // Seven kinds of bundle crowd the list beside the table, since it is their buttons that
        // could cover cells.
        foreach (var bundle in new[] { "WALNUT", "WOOD", "GRAIN", "STONE", "CLAY", "GLOW", "SHELL" })
            game.Give($"BUNDLE_{bundle}");

        var table = game.SitDown().Play().Find("Table");
        Assert.All(game.Table.GetAllEmptyCells(), cell =>
        {
            // Half the distance between neighbouring centres is half a cell in pixels. Keeping the
            // centre that far from each border keeps the cell whole: with a half of 40 in a window
            // 960 wide, x must lie between 40 and 920.
            var (point, half) = (game.PointOf(cell), Vector2.Distance(game.PointOf(cell), game.PointOf(cell + new Vector2Int(1, 0))) / 2);
            Assert.True(point.X > half && point.X < width - half && point.Y > half && point.Y < 720 - half, $"{cell} is cut off.");
            // Looks at the outer edge of the cell, where a button would overlap first: the left
            // edge for a negative x, the right one for a positive x, the centre for zero. What the
            // pointer finds there must belong to the table.
            Assert.Same(table, game.Runtime.Input.Find(point + new Vector2(half * Math.Sign(cell.X), 0))?.Parent);
        });
    }

    [Theory]
    [InlineData(960, 1720)]
    [InlineData(1720, 960)]
    public void The_room_is_seen_whole_whether_the_window_changed_during_the_visit_at_the_table_or_outside(int first, int second)
    {
        using var game = HeadlessGame.AtLevel(4).Resize(first, 720).EnterHive();
        var camera = game.Runtime.Drawing.MainCamera!;

        // Three changes of size, each met differently: in the room, at the table with a return to
        // the room, and in the garden before coming back in.
        AssertWholeRoom(game.Resize(second, 720));
        AssertWholeRoom(game.Tap("Cover").Play().Resize(first, 720).PressBack());
        AssertWholeRoom(game.LeaveHive().Resize(second, 720).EnterHive());

        void AssertWholeRoom(HeadlessGame game)
        {
            var painted = game.Play(2).Find("Room/Walls").Get<SpriteRenderer>()!.Bounds;
            // Both areas are upright rectangles, so if two opposite corners of the view lie on the
            // painted walls, all of it does.
            Assert.True(painted.Contains(camera.Seen.Min) && painted.Contains(camera.Seen.Max), "The camera looks past the room.");
            Assert.All(["Honey/Picture", "STATION_RESEARCH/Picture", "STATION_KILN/Picture", "Guest corner"], name =>
            {
                var thing = game.Find(name).Get<SpriteRenderer>()!.Bounds;
                Assert.True(camera.Seen.Contains(thing.Centre), $"{name} is out of sight.");
            });
        }
    }

    [Fact]
    public void In_an_upright_window_the_stations_on_either_side_are_a_drag_away()
    {
        using var game = HeadlessGame.AtLevel(4).Resize(540, 960).EnterHive();
        foreach (var (station, way) in new[] { ("STATION_FOOD", -400), ("STATION_RESEARCH", 400) })
        {
            // Starts on the side away from the drag, so that it stays in the window of 540: -400
            // runs from 470 to 70, and 400 from 70 to 470. The second station is sought from where
            // the first search ended.
            var from = new Vector2(270 - (way / 2), 300);
            game.Drag(from, from + new Vector2(way, 0)).Drag(from, from + new Vector2(way, 0)).Play(2);
            var place = game.Find(station + "/Picture").Get<SpriteRenderer>()!.Bounds.Centre;
            Assert.True(game.Runtime.Drawing.MainCamera!.Seen.Contains(place), $"{station} stays out of sight.");
        }
    }

    [Fact]
    public void The_wheel_zooms_over_the_cover_and_over_an_item_on_the_table()
    {
        using var game = HeadlessGame.AtLevel(4).Lay(DROP, "0,0").EnterHive();

        Assert.True(ZoomByWheel(1) < 1);
        game.Tap("Cover").Play();
        Assert.True(ZoomByWheel(-1) > 1);

        // Returns the new zoom as a share of the old one, so below 1 is closer and above 1 is
        // farther. The pointer goes to the middle cell first, which lies under the cover on the
        // first call and under the drop on the second.
        float ZoomByWheel(int notches)
        {
            var before = game.Get<CameraController>().CurrentZoom;
            game.Runtime.Input.Move(-1, game.PointOf(Vector2Int.Zero));
            game.Runtime.Input.TurnWheel(notches);
            return game.Play().Get<CameraController>().CurrentZoom / before;
        }
    }

    [Fact]
    public void A_new_crafter_lights_up_her_station_and_her_recipe_leads_there()
    {
        using var game = HeadlessGame.AtLevel(4).EnterHive();
        Assert.DoesNotContain("RecipeBook", game.TapStanding("STATION_CARPENTRY").Play().Screens);

        // Without cutscenes the dialogs follow one another directly, and accepting the recipe
        // leads straight to the hive.
        game.Get<CutsceneSceneController>().CutscenesEnabled = false;
        game.LeaveHive().Give("BEE_CRAFTER_02").Await("NewBeeModalDialog").Play().Tap("Accept").Await("NewRecipeModalDialog").Play();
        game.Tap("Accept").Await("HiveScene").Play(3);
        Assert.Null(game.Get<TooltipTravelController>().TargetTravelDestination);
        Assert.Equal(Color.White, game.Find("STATION_CARPENTRY/Picture").Get<SpriteRenderer>()!.Color);
        // Find throws when there is nothing of that name, so this asserts that the bubble is
        // missing. For the same reason the bare Find below, once recipe and ingredients are there,
        // asserts that it has come.
        Assert.Throws<InvalidOperationException>(() => game.Find("BEE_CRAFTER_02/Bubble"));

        game.Give("RECIPE_ITEM_035").Give("ITEM_030").Give("ITEM_032").Play().Find("BEE_CRAFTER_02/Bubble");
        Assert.Contains("RecipeBook", game.TapStanding("STATION_CARPENTRY").Play().Screens);
    }

    [Fact]
    public void A_steady_frame_at_the_table_takes_no_memory()
    {
        // Twelve seconds of play come first, so that what is allocated once on entering is done
        // before the count begins.
        using var game = HeadlessGame.AtLevel(6).Lay(JAR, "0,0").Lay(DROP, "1,0").SitDown().Play(12);
        // Counts the bytes of this thread alone, so tests running beside this one do not disturb
        // it. Anything allocated between the two readings fails the test, so the loop must stay
        // bare.
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var frame = 0; frame < 20; frame++)
            game.Runtime.Frame(1 / 60.0);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    /// <summary>
    /// Needs a cutscene that is about to open, for it waits for its scene first. The closing is not
    /// awaited but runs during the 1.5 seconds of play that follow.
    /// </summary>
    private static HeadlessGame SkipCutscene(HeadlessGame game)
    {
        game.Await("CutsceneScene").Play().Get<CutsceneSceneController>().CloseCutsceneAsync().Forget();
        return game.Play(1.5);
    }

    /// <summary>
    /// Scenes other than these HUDs are left out, and sorting makes the result independent of the
    /// order in which they were loaded.
    /// </summary>
    private static string Overlays(HeadlessGame game) => string.Join(' ', game.Runtime.Scenes.Loaded.Select(scene => scene.Name)
        .Where(name => name == "NavigationHUD" || MERGE_MODE.Split(' ').Contains(name)).Order());
}
