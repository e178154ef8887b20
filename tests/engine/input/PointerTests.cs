/*
 * Sends presses, moves and releases to the input of a TestRuntime and compares what the touched
 * objects were told. Small components do the recording: Toucher writes its steps down, Dragger
 * also takes drags and can hand them on, and Disc makes a Toucher that can be hit in the world.
 * What the tests send is queued and delivered by the frames that follow, so steps are read only
 * after Frame; a loss of focus is the exception and is told at once. The steps gather in one list
 * per game, and TakeSteps empties it between two checks.
 */
using System.Numerics;

namespace Amberlea.Tests.Engine;

public class PointerTests
{
    /// <summary>Tells what a pointer does to its object.</summary>
    private class Toucher(List<string> steps) : Component
    {
        protected override void OnTapped() => Tell("tap");
        protected override void OnPointerDown(Pointer pointer) => Tell("down");
        protected override void OnPointerUp(Pointer pointer) => Tell(pointer.IsCancelled ? "up cancelled" : "up");
        protected override void OnFocusChanged(bool hasFocus) => Tell(hasFocus ? "focus" : "focus lost");
        protected void Tell(string step) => steps.Add($"{Object.Name} {step}");
    }

    private sealed class Dragger(List<string> steps, Func<SceneObject?>? heir = null) : Toucher(steps)
    {
        protected override void OnDragBegan(Pointer pointer)
        {
            Tell("drag began");
            // Asked anew at each drag, so a test can change the heir without building the scene
            // again. Without one the drag stays here.
            if (heir?.Invoke() is { } next)
                pointer.DragReceiver = next;
        }

        protected override void OnDragged(Pointer pointer) => Tell($"dragged by {pointer.Delta.X}");
        protected override void OnDragEnded(Pointer pointer) => Tell(pointer.IsCancelled ? "drag cancelled" : "drag ended");
    }

    /// <summary>A disc in the world, as large as one unit.</summary>
    private sealed class Disc(List<string> steps, int order) : Toucher(steps), IHitTarget
    {
        public DrawKey Key => DrawKey.World(0, order, 0, Transform.Position.Y, Object.Id);
        public SceneObject? Hit(Vector2 point) =>
            Vector2.Distance(point, new(Transform.Position.X, Transform.Position.Y)) < 0.5f ? Object : null;
        protected override void OnSwitchedOn() => Object.Runtime.Input.Add(this);
        protected override void OnSwitchedOff() => Object.Runtime.Input.Remove(this);
    }

    /// <summary>
    /// Centred panels lie here, and so does whatever the camera stands right in front of.
    /// </summary>
    private static readonly Vector2 MIDDLE = new(640, 360);

    [Fact]
    public void Widgets_come_before_the_world_and_the_camera_gets_what_is_left()
    {
        using var game = new TestRuntime();
        var steps = game.Steps;
        SceneObject veil = null!, front = null!;
        game.Load(scene =>
        {
            scene.Add("Camera").Add(new Camera());
            game.Runtime.Input.Surface = scene.Add("Surface").Add(new Toucher(steps)).Object;
            scene.Add("Back").Add(new Disc(steps, 1));
            front = scene.Add("Front").Add(new Disc(steps, 2)).Object;
            scene.Add("Beneath").Add(new Disc(steps, 0));
            var canvas = scene.AddCanvas("Canvas");
            veil = canvas.AddImage("Veil", Layout.Fill(), Color.Clear).Object;
            canvas.AddLabel("Text", "Text lets taps through", TextStyle.Body);
        });

        string Tap(Vector2 at)
        {
            game.Runtime.Input.Press(0, at);
            game.Runtime.Input.Release(0, at);
            // A press and its release come in separate frames even if sent together, so one frame
            // would show only "down".
            game.Frame(2);
            return game.TakeSteps();
        }

        Assert.Equal("", Tap(MIDDLE)); // faint as it is, it takes all
        veil.Active = false;
        Assert.Equal("Front down, Front up, Front tap", Tap(MIDDLE));
        front.Destroy();
        Assert.Equal("Back down, Back up, Back tap", Tap(MIDDLE));
        // Neither disc nor widget lies in this corner, so the tap falls through to the surface.
        // The veil before let nothing through, not even to there.
        Assert.Equal("Surface down, Surface up, Surface tap", Tap(new(10, 10)));
    }

    [Fact]
    public void A_button_in_the_world_moves_with_it_and_is_sorted_with_what_stands_there()
    {
        using var game = new TestRuntime();
        Camera camera = null!;
        game.Load(scene =>
        {
            camera = scene.Add("Camera").Add(new Camera());
            scene.Add("Plant", new Vector3(2, 1, 0)).Add(new Disc(game.Steps, 1));
            scene.Add("Timers").AddWorldCanvas("Timer", new(2, 1), new(100, 100), sortOrder: 2).AddPanel("Hurry", Layout.Fill())
                .Add(new Toucher(game.Steps));
        });

        // Both things stand at (2, 1), so the camera has to go there to bring them to the middle.
        camera.Transform.Position = new(2, 1, 0);
        // The ways are pixels to the right. The panel lies in front but is the smaller one: at 30
        // it is passed and the plant behind it is found, at 60 the plant has ended too.
        foreach (var (way, found) in new[] { (0, "Hurry"), (30, "Plant"), (60, null) })
            Assert.Equal(found, game.Runtime.Input.Find(MIDDLE + new Vector2(way, 0))?.Name);
    }

    [Fact]
    public void The_second_half_of_a_double_click_reaches_only_what_the_first_one_hit()
    {
        using var game = new TestRuntime();
        var (input, steps) = (game.Runtime.Input, game.Steps);
        SceneObject card = null!, beneath = null!;
        game.Load(scene =>
        {
            scene.Add("Camera").Add(new Camera());
            input.Surface = scene.Add("Surface").Add(new Toucher(steps)).Object;
            beneath = scene.Add("Beneath").Add(new Disc(steps, 0)).Object;
            card = scene.AddCanvas("Canvas").AddPanel("Card", Layout.Centre(200, 200)).Add(new Dragger(steps)).Object;
        });
        input.DoubleClickSeconds = 0.5;

        // The pause comes before the press, as one single frame of that length. The press gets a
        // frame of its own, so that a drag starts from where it went down.
        string Tap(Vector2 way = default, double pause = 0.1, Vector2 drag = default)
        {
            game.Frame(seconds: pause);
            input.Press(0, MIDDLE + way);
            game.Frame();
            input.Release(0, MIDDLE + way + drag);
            game.Frame(2);
            return game.TakeSteps();
        }

        const string CARD = "Card down, Card up, Card tap", BENEATH = "Beneath down, Beneath up, Beneath tap";
        // Quick taps on the same object all reach it; nothing is held back as long as the target
        // stays the same.
        Assert.Equal((CARD, CARD, CARD), (Tap(), Tap(), Tap()));
        card.Active = false;
        // Beneath lies open now, but the tap before went to the card, so this one is swallowed.
        Assert.Equal("", Tap());
        // With the pause of the next tap this makes the half second, and Beneath can be reached.
        game.Frame(4, seconds: 0.1);
        Assert.Equal(BENEATH, Tap());
        card.Active = true;
        Assert.Equal("", Tap(pause: 2)); // A single slow frame holds her click back; she was as fast as ever.
        Assert.Equal("Card down, Card drag began, Card dragged by 20, Card up, Card drag ended", Tap(drag: new(20, 0)));
        Assert.Equal(CARD, Tap(way: new(15, 0)));

        // What comes where nothing was may be what she waited for.
        (card.Active, beneath.Active) = (false, false);
        game.Frame(5, seconds: 0.1);
        // The surface gets a tap only where nothing else was hit. It doesn't count as a first
        // target, so Beneath is reached right after it.
        Assert.Equal("Surface down, Surface up, Surface tap", Tap());
        beneath.Active = true;
        Assert.Equal(BENEATH, Tap());

        // A dialog slides out before its scene goes. What lay behind it waits from then on, the next dialog doesn't.
        game.Frame(5, seconds: 0.1);
        var dialog = game.Load(scene => scene.AddCanvas("Canvas").AddPanel("Card", Layout.Centre(200, 200)).Add(new Dragger(steps)));
        Assert.Equal(CARD, Tap());
        // The last tap is more than half a second old after this, so what holds the next one back
        // can only be the unloading.
        game.Frame(5, seconds: 0.1);
        game.Runtime.Scenes.Unload(dialog).Forget();
        Assert.Equal("", Tap());
        dialog = game.Load(scene => scene.AddCanvas("Canvas").AddPanel("Card", Layout.Centre(200, 200)).Add(new Dragger(steps)));
        Assert.Equal(CARD, Tap());

        game.Runtime.Scenes.Unload(dialog).Forget();
        // The half second counts from the unloading, and 0.6 is past it.
        game.Frame(6, seconds: 0.1);
        Assert.Equal(BENEATH, Tap());
        // Another tap on Beneath would get through otherwise, as the one before hit it too.
        // IgnoreTaps holds back even that, until half a second has gone by.
        input.IgnoreTaps();
        Assert.Equal("", Tap(way: new(15, 0)));
        game.Frame(5, seconds: 0.1);
        Assert.Equal(BENEATH, Tap(way: new(15, 0)));
    }

    [Fact]
    public void A_drag_goes_to_the_nearest_that_wants_it_and_can_be_handed_on()
    {
        using var game = new TestRuntime();
        var steps = game.Steps;
        SceneObject? heir = null;
        game.Load(scene =>
        {
            var canvas = scene.AddCanvas("Canvas");
            // The row inside takes the press but wants no drags, so they go to the list around it.
            // Other is no relative of either and gets a drag only by being named as receiver.
            var list = canvas.AddPanel("List", Layout.Centre(600, 600)).Add(new Dragger(steps, () => heir));
            list.AddPanel("Row", Layout.Centre(200, 100)).Add(new Toucher(steps));
            canvas.AddPanel("Other", Layout.TopLeft(10, 10)).Add(new Dragger(steps));
        });
        var input = game.Runtime.Input;

        // Nine pixels are still a tap.
        input.Press(0, MIDDLE);
        game.Frame();
        input.Move(0, MIDDLE + new Vector2(9, 0));
        game.Frame();
        input.Release(0, MIDDLE + new Vector2(9, 0));
        game.Frame();
        Assert.Equal("Row down, Row up, Row tap", game.TakeSteps());

        foreach (var handsOn in new[] { false, true })
        {
            // The list still hears that the drag began, as it is the one that hands it on. From
            // there on Other alone hears of it, with the first 12 pixels included.
            heir = handsOn ? game.Runtime.Scenes.Loaded[^1].At("Canvas/Other") : null;
            input.Press(0, MIDDLE);
            game.Frame();
            // Twelve pixels are beyond a tap. The first step of the drag brings the whole way
            // since the press, 12, and the next only the 3 that were added. The row still gets its
            // "up", but no tap.
            input.Move(0, MIDDLE + new Vector2(12, 0));
            game.Frame();
            input.Move(0, MIDDLE + new Vector2(15, 0));
            game.Frame();
            input.Release(0, MIDDLE + new Vector2(15, 0));
            game.Frame();
            Assert.Equal(
                handsOn
                    ? "Row down, List drag began, Other drag began, Other dragged by 12, Other dragged by 3, Row up, Other drag ended"
                    : "Row down, List drag began, List dragged by 12, List dragged by 3, Row up, List drag ended",
                game.TakeSteps());
        }
    }

    [Fact]
    public void Losing_focus_ends_a_drag_without_tap_or_drop()
    {
        using var game = new TestRuntime();
        game.Load(scene => scene.AddCanvas("Canvas").AddPanel("Card", Layout.Centre(200, 200)).Add(new Dragger(game.Steps)));
        var input = game.Runtime.Input;
        input.Press(-1, MIDDLE);
        game.Frame();
        input.Move(-1, MIDDLE + new Vector2(20, 0));
        game.Frame();
        // Kept from before the loss of focus, to see that the pointer itself is marked as up and
        // cancelled.
        var pointer = input.Pointers[0];
        game.TakeSteps();

        // Told within this call and not in the next frame. The "up" comes before the end of the
        // drag, as it does with a normal release.
        game.Runtime.ChangeFocus(false);
        Assert.Equal("Card focus lost, Card up cancelled, Card drag cancelled", game.TakeSteps());
        Assert.True(pointer is { IsUp: true, IsCancelled: true });

        // What the mouse still sends after the cancelling belongs to no press and must reach
        // nobody.
        input.Move(-1, MIDDLE);
        input.Release(-1, MIDDLE);
        game.Frame(3);
        Assert.Equal("", game.TakeSteps());
    }

    /// <summary>
    /// Pointers -2 and -3 press and release like the others but make no tap.
    /// </summary>
    [Theory]
    [InlineData(1, "Card down, Card up, Card tap")]
    [InlineData(-1, "Card down, Card up, Card tap")]
    [InlineData(-2, "Card down, Card up")]
    [InlineData(-3, "Card down, Card up")]
    public void Fingers_and_the_left_mouse_button_tap(int pointer, string steps)
    {
        using var game = new TestRuntime();
        game.Load(scene => scene.AddCanvas("Canvas").AddPanel("Card", Layout.Centre(200, 200)).Add(new Toucher(game.Steps)));
        game.Runtime.Input.Press(pointer, MIDDLE);
        game.Runtime.Input.Release(pointer, MIDDLE);
        game.Frame(2);
        Assert.Equal(steps, game.TakeSteps());
    }

    [Fact]
    public void A_drag_that_begins_on_a_plant_is_no_tap_and_a_quick_tap_is_never_lost()
    {
        using var game = new TestRuntime();
        game.Load(scene =>
        {
            scene.Add("Camera").Add(new Camera());
            scene.Add("Plant").Add(new Disc(game.Steps, 0));
        });
        var input = game.Runtime.Input;
        input.Press(0, MIDDLE);
        game.Frame();
        input.Move(0, MIDDLE + new Vector2(11, 0));
        game.Frame();
        // Released right where it was pressed: having been 11 pixels away once is enough to make
        // it no tap, even though nobody here takes drags.
        input.Release(0, MIDDLE);
        game.Frame(2);
        Assert.Equal("Plant down, Plant up", game.TakeSteps());

        // Both within one frame: the press comes in it and the release in the next.
        input.Press(0, MIDDLE);
        input.Release(0, MIDDLE);
        game.Frame();
        Assert.Equal("Plant down", game.TakeSteps());
        game.Frame();
        Assert.Equal("Plant up, Plant tap", game.TakeSteps());
    }

    [Fact]
    public void At_a_few_frames_a_second_a_click_waits_neither_for_the_way_there_nor_for_a_tremble()
    {
        using var game = new TestRuntime();
        game.Load(scene =>
        {
            var canvas = scene.AddCanvas("Canvas");
            canvas.AddPanel("Left", Layout.Centre(100, 100)).Add(new Toucher(game.Steps));
            canvas.AddPanel("Right", Layout.Centre(100, 100).Moved(300, 0)).Add(new Toucher(game.Steps));
        });
        // Right is moved by 300 units of the canvas but is met 200 pixels away, so units and
        // pixels differ here. The move by 90 ends between the two panels, after the release, and
        // must not spoil the tap.
        foreach (var place in new[] { MIDDLE, MIDDLE + new Vector2(200, 0) })
        {
            game.Runtime.Input.Press(-1, place);
            game.Runtime.Input.Release(-1, place + Vector2.One);
            game.Runtime.Input.Move(-1, place + new Vector2(90, 0));
        }

        // Six events are waiting and four frames are enough: one for each press and each release,
        // while the moves take none of their own.
        game.Frame(4);
        Assert.Equal("Left down, Left up, Left tap, Right down, Right up, Right tap", game.TakeSteps());
    }
}
