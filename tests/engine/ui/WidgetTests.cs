/*
 * Plays the part of a player towards buttons, sliders, dropdowns, scroll views and text fields,
 * and checks what they report and where they come to rest. Each test makes its own TestRuntime,
 * builds a canvas in a loaded scene, puts presses, moves, keys or wheel turns into the runtime's
 * input and then runs frames, in which the widgets respond. Tap and Drag do this for pointer 0.
 * Drag leaves the finger down, so its caller has to release it.
 */
using System.Numerics;

namespace Amberlea.Tests.Engine;

public class WidgetTests
{
    /// <summary>
    /// Presses in a frame of its own, then moves one step per frame. The division is by a float:
    /// with 10 frames, step 3 lies at 0.3 of the way and step 10 exactly at the end. The pointer
    /// stays down, so a test can look at the held state.
    /// </summary>
    private static void Drag(TestRuntime game, Vector2 from, Vector2 to, int frames = 10)
    {
        game.Runtime.Input.Press(0, from);
        game.Frame();
        for (var i = 1; i <= frames; i++)
        {
            game.Runtime.Input.Move(0, Vector2.Lerp(from, to, i / (float)frames));
            game.Frame();
        }
    }

    /// <summary>
    /// The place is read at the moment of the tap, so a widget that has moved is hit where it now
    /// is. The widget must sit on a UiRect, or the cast throws. Press and release both go in before
    /// the first frame.
    /// </summary>
    private static void Tap(TestRuntime game, Component widget)
    {
        var at = ((UiRect)widget.Transform).WorldRect.Centre;
        game.Runtime.Input.Press(0, at);
        game.Runtime.Input.Release(0, at);
        game.Frame(2);
    }

    [Fact]
    public void A_button_is_switched_in_three_ways_and_its_click_can_be_awaited()
    {
        using var game = new TestRuntime();
        var clicks = 0;
        Button button = null!;
        game.Load(scene => button = scene.AddCanvas("Canvas").AddPanel("Panel", Layout.Fill()).AddButton("Go", "Go", ButtonStyle.Primary,
            Layout.Centre(300, 100)));
        button.OnClicked += () => clicks++;
        var clicked = button.Clicked();
        Tap(game, button);
        game.Frame();
        Assert.True(clicked.IsCompletedSuccessfully);

        var group = button.Object.Parent!.Add<Group>();
        // Five switches, on the button, its object and the group of its parent. Each is off for
        // one tap and then on again; a switch that let its tap through would raise the count above
        // 1.
        foreach (var off in new Action<bool>[] { v => button.Interactable = v, v => button.Enabled = v, v => button.Object.Active = v,
            v => group.Interactable = v, v => group.TakesTaps = v })
        {
            off(false);
            Tap(game, button);
            off(true);
        }

        Assert.Equal(1, clicks);
        // Added after the counter, so the last click first counts to 2 and then destroys the
        // button from within its own event.
        button.OnClicked += button.Object.Destroy;
        Tap(game, button);
        Assert.Equal((2, true), (clicks, button.Object.IsGone));
        Assert.DoesNotContain(game.Lines, l => l.Level == LogLevel.Exception);
    }

    [Fact]
    public void A_double_click_on_a_button_can_be_one_click()
    {
        using var game = new TestRuntime();
        game.Runtime.Input.DoubleClickSeconds = 0.5;
        // Two taps come close together and a third after 5 frames of 0.1 seconds. Counted singly
        // they make 3 clicks; with the pair joined, 2.
        foreach (var (joins, clicks) in new[] { (false, 3), (true, 2) })
        {
            var told = 0;
            var button = game.Load(_ => { }).AddCanvas("Canvas").AddButton("Open", "", ButtonStyle.Primary, Layout.Centre(300, 100));
            button.JoinsDoubleClick = joins;
            button.OnClicked += () => told++;
            Tap(game, button);
            Tap(game, button);
            game.Frame(5, seconds: 0.1);
            Tap(game, button);
            Assert.Equal(clicks, told);
            // Waits again, so that the last tap of this round can't pair with the first of the
            // next.
            game.Frame(5, seconds: 0.1);
        }
    }

    [Fact]
    public void A_button_sinks_under_the_finger_and_bounces_back_to_its_place()
    {
        using var game = new TestRuntime();
        Button button = null!;
        game.Load(scene => button = scene.AddCanvas("Canvas").AddButton("Go", "Go", ButtonStyle.Primary, Layout.Centre(300, 150)));
        Rect Seen() => ((UiRect)button.Transform).WorldRect;
        var rest = Seen();
        game.Runtime.Input.Press(0, rest.Centre);
        game.Frame(10);
        Assert.Equal((rest.Width * 0.97f, rest.Centre.Y - 4), (Seen().Width, Seen().Centre.Y));

        game.Runtime.Input.Release(0, rest.Centre);
        var highest = 0f;
        for (var i = 0; i < 12; i++)
        {
            game.Frame();
            highest = Math.Max(highest, Seen().Centre.Y);
        }

        // The bounce has to pass the resting place by a little and then end on it exactly, as the
        // rectangles are compared without tolerance.
        Assert.InRange(highest - rest.Centre.Y, 0.2f, 1.5f);
        Assert.Equal(rest, Seen());
    }

    [Fact]
    public void Sliders_and_dropdowns_tell_of_every_value_that_is_set()
    {
        using var game = new TestRuntime();
        var told = new List<string>();
        Slider slider = null!;
        Dropdown dropdown = null!;
        game.Load(scene =>
        {
            var canvas = scene.AddCanvas("Canvas");
            slider = canvas.AddSlider("Volume", Layout.Top(600, 80));
            dropdown = canvas.AddDropdown("Language", Layout.Centre(400, 90), "English", "Deutsch", "Français");
        });
        slider.OnChanged += v => told.Add($"{v:0.0}");
        dropdown.OnChanged += v => told.Add(dropdown.Options[v]);
        // Setting a value is told even if nothing changes, so 0.5 and option 0 each appear twice.
        // The 7 is brought down to the slider's upper end before it is told, hence 1.0.
        slider.Value = 0.5f;
        slider.Value = 0.5f;
        slider.Value = 7;
        dropdown.Value = 0;
        dropdown.Value = 0;
        Assert.Equal(["0.5", "0.5", "1.0", "English", "English"], told);

        told.Clear();
        Tap(game, slider);
        Tap(game, dropdown);
        Assert.True(dropdown.IsOpen);
        Tap(game, dropdown.Object.FindAbove<Canvas>()!.Object.FindAll<Button>().Single(b => b.Object.Name == "Option 0"));
        Assert.Equal(["0.5", "English"], told); // picking what is chosen already tells as well
        Assert.False(dropdown.IsOpen);
    }

    [Fact]
    public void A_scroll_view_moves_glides_gives_and_hides_what_is_outside()
    {
        using var game = new TestRuntime();
        var taps = new List<string>();
        ScrollView list = null!, shelf = null!;
        game.Load(scene =>
        {
            list = scene.AddCanvas("Canvas").AddScrollView("List", Layout.Centre(600, 600));
            list.Content.Object.Add(new LineLayout { IsColumn = true, Stretches = true });
            list.Content.Object.Add(new SizeFitter { FitsWidth = false });
            shelf = list.Content.AddScrollView("Shelf", Layout.Top(0, 200), horizontal: true);
            shelf.Content.Object.Add(new LineLayout { Stretches = true });
            shelf.Content.Object.Add(new SizeFitter { FitsHeight = false });
            for (var i = 0; i < 10; i++)
            {
                shelf.Content.AddPanel($"Jar {i}", Layout.Centre(150, 200));
                // A copy for each round; the handlers would otherwise share i and all tell of row
                // 10.
                var row = i;
                list.Content.AddPanel($"Row {i}", Layout.Top(0, 200)).Add(new Button()).OnClicked += () => taps.Add($"Row {row}");
            }
        });
        var row = (Button r) => ((UiRect)r.Transform).WorldRect.Centre;
        Assert.Equal(new Vector2(0, 1), list.NormalisedPosition);
        Assert.Equal(new Vector2(600, 2200), list.Content.Size);
        var centre = ((UiRect)list.Transform).WorldRect.Centre;

        // Across the shelf it moves; up and down it hands the drag to the list.
        var onShelf = centre + new Vector2(0, 130);
        // The list reaches 300 above its centre and the shelf fills the top 200 of that, so a
        // point 130 up is on the shelf. Ten jars of 150 in a width of 600 leave 900 to scroll, and
        // a drag of 100 is about 0.11 of it.
        Drag(game, onShelf, onShelf - new Vector2(100, 0));
        game.Runtime.Input.Release(0, onShelf - new Vector2(100, 0));
        game.Frame();
        Assert.True(shelf.NormalisedPosition.X > 0.1f);
        Assert.Equal(1, list.NormalisedPosition.Y);

        // The list can scroll 2200 - 600 = 1600, so 100 upwards takes it from 1 to about 0.94.
        // This is read before the release, to compare it with where the glide leads.
        Drag(game, onShelf, onShelf + new Vector2(0, 100));
        var held = list.NormalisedPosition.Y;
        game.Runtime.Input.Release(0, onShelf + new Vector2(0, 100));
        game.Frame(5);
        var after = list.NormalisedPosition.Y;
        Assert.True(after < held && held < 1, $"It glides on: {held}, then {after}.");
        game.Frame(300);

        // Beyond its end it gives less than the finger asks and comes back.
        list.NormalisedPosition = new(0, 1);
        Drag(game, centre, centre - new Vector2(0, 120));
        // The content lies at 0 when the list is at its top and goes negative when pulled down
        // past it, hence the turned sign.
        var over = list.Content.AnchoredPosition.Y;
        Assert.InRange(-over, 20, 170);
        game.Runtime.Input.Release(0, centre - new Vector2(0, 120));
        game.Frame(120);
        Assert.Equal(0, list.Content.AnchoredPosition.Y, 0.5f);

        // What is clipped away can't be tapped.
        var last = list.Content.Object.At("Row 9")!.Get<Button>()!;
        Tap(game, last);
        Assert.Empty(taps);
        list.Show((UiRect)last.Transform);
        game.Frame(120);
        Assert.Equal(0, list.NormalisedPosition.Y, 0.01f);
        Tap(game, last);
        Assert.Equal(["Row 9"], taps);

        // An entry that moves the list itself may be gone before the finger goes up.
        var entry = list.Content.AddPanel("Entry", Layout.Top(0, 200));
        entry.Add(new Button());
        entry.Add(new Handle(list));
        game.Frame();
        list.NormalisedPosition = Vector2.Zero;
        game.Frame();
        var grip = ((UiRect)entry.Transform).WorldRect.Centre;
        Drag(game, grip, grip + new Vector2(0, 30));
        // Destroyed with the finger still down. The list has to let go of the drag all the same,
        // or the wheel below couldn't move it.
        entry.Destroy();
        game.Runtime.Input.Release(0, centre);
        game.Frame(120);
        var still = list.NormalisedPosition.Y;
        game.Runtime.Input.Move(-1, centre);
        game.Runtime.Input.TurnWheel(2);
        game.Frame(60);
        Assert.True(list.NormalisedPosition.Y > still);

        // A list that is held doesn't run off to where the wheel would have sent it.
        Drag(game, centre, centre + new Vector2(0, 30));
        // Turned while the finger holds the list. The frames before the release let the list come
        // to rest, so a later change could only come from this turn.
        game.Runtime.Input.TurnWheel(2);
        game.Frame(60);
        held = list.NormalisedPosition.Y;
        game.Runtime.Input.Release(0, centre + new Vector2(0, 30));
        game.Frame(60);
        Assert.Equal(held, list.NormalisedPosition.Y, 0.001f);

        // Over a shelf that is at its end, the wheel moves the list.
        shelf.NormalisedPosition = list.NormalisedPosition = Vector2.One;
        game.Frame();
        game.Runtime.Input.Move(-1, ((UiRect)shelf.Transform).WorldRect.Centre);
        // The shelf is at its right-hand end and the list at its top, so only the list has room to
        // move for a turn of -1.
        game.Runtime.Input.TurnWheel(-1);
        game.Frame(60);
        Assert.True(list.NormalisedPosition.Y < 1);
    }

    [Fact]
    public void A_text_field_writes_deletes_copies_and_hides()
    {
        using var game = new TestRuntime();
        var input = game.Runtime.Input;
        TextField field = null!;
        game.Load(scene => field = scene.AddCanvas("Canvas").AddTextField("Name", "Your name", Layout.Centre(400, 90)));
        input.Type("ignored");
        game.Frame();
        Tap(game, field);
        // The tag has to show as typed instead of acting as markup. The bee takes two chars in a
        // string, and one Backspace has to remove both.
        input.Type("Maya <b>🐝");
        game.Frame();
        Assert.Equal(("Maya <b>🐝", "Maya <b>🐝"), (field.Text, field.Label.ShownText));

        // Holds the keys down together for a frame, pressed in the order given, so a modifier goes
        // first. All are up again before the next call.
        void Press(params Key[] keys)
        {
            foreach (var key in keys)
                input.PressKey(key);
            game.Frame();
            foreach (var key in keys)
                input.ReleaseKey(key);
            game.Frame();
        }

        Press(Key.Backspace);
        Assert.Equal("Maya <b>", field.Text);
        Press(Key.Control, Key.A);
        Press(Key.Control, Key.X);
        Assert.Equal("", field.Text);
        field.MaxLength = 10;
        // The cut text has 8 characters. Pasted a second time, at the start, only its first 2 fit
        // into the limit of 10, and the caret stays behind them.
        Press(Key.Control, Key.V);
        Press(Key.Home);
        Press(Key.Control, Key.V);
        Assert.Equal("MaMaya <b>", field.Text);

        field.IsPassword = true;
        // The field is full, so the x isn't taken, and Delete removes the character behind the
        // caret, at index 2. The text keeps its 9 real characters; only the label shows dots.
        input.Type("x");
        Press(Key.Delete);
        Assert.Equal("MaMaya <b>".Remove(2, 1), field.Text);
        Assert.Equal(new string('•', 9), field.Label.ShownText);

        // On some keyboards this is how an at sign or an accent is written; no command hides in it.
        field.IsPassword = false;
        field.Text = "ma";
        input.Type("ź");
        Press(Key.Control, Key.Alt, Key.X);
        Assert.Equal("maź", field.Text);

        // The key that leaves the field does nothing else; the next one is the game's.
        input.PressKey(Key.Escape);
        game.Frame();
        input.ReleaseKey(Key.Escape);
        game.Frame();
        Assert.False(field.HasFocus || input.WentUp(Key.Escape));
        input.PressKey(Key.Escape);
        input.ReleaseKey(Key.Escape);
        game.Frame();
        Assert.True(input.WentDown(Key.Escape) && input.WentUp(Key.Escape));

        field.TakeFocus();
        input.Press(0, new(5, 5));
        game.Frame();
        Assert.False(field.HasFocus);
    }

    [Fact]
    public void A_quiet_screen_allocates_nothing()
    {
        using var game = new TestRuntime();
        game.Load(scene =>
        {
            var canvas = scene.AddCanvas("Canvas");
            var panel = canvas.AddImage("Panel", "ui-panel", Layout.Fill(40));
            panel.Object.Add(new GridLayout { CellSize = new(300, 100) });
            for (var i = 0; i < 30; i++)
                panel.AddButton($"Button {i}", "Collect <color=red>12</color>", ButtonStyle.Primary, Layout.Centre(300, 100));
            canvas.AddScrollView("List", Layout.Centre(100, 100));
        });

        void Live(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                game.Frame();
                game.Runtime.Drawing.Draw();
            }
        }

        // The first hundred frames may still allocate; only the second hundred are measured, and
        // only on this thread.
        Live(100);
        var before = GC.GetAllocatedBytesForCurrentThread();
        Live(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
        // An empty screen would allocate nothing either, so something must have been drawn.
        Assert.True(game.Runtime.Drawing.List.Vertices.Length > 1000);
    }

    /// <summary>
    /// Lets a drag that begins on an entry move the list, by handing the pointer on to it.
    /// </summary>
    private sealed class Handle(ScrollView list) : Component
    {
        protected override void OnDragBegan(Pointer pointer) => list.BeginDrag(pointer);
    }
}
