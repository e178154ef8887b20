using System.Numerics;

namespace Amberlea.Tests.Engine;

public sealed class SkeletonTests : IDisposable
{
    private const string ARM = """
        {
          "bones": { "arm": { "at": [128, 0] }, "hand": { "at": [128, -128], "in": "arm" } },
          "slots": { "arm": {}, "hand": { "alpha": 0.5 } },
          "skins": { "": "robot", "glove": { "*": "robot", "hand": "glove" } },
          "animations": {
            "Wave": { "seconds": 1, "parts": {
              "arm": { "turn": [[0, 0], [0.5, 90, "Linear"], [1, 0, "Linear"]] },
              "hand": { "picture": [[0, "hand"], [0.5, "fist"]], "alpha": [[0, 1]], "move": { "wave": [0, 128], "beats": 0.5 } } } },
            "Nod": { "like": "Wave", "seconds": 2, "parts": { "arm": { "turn": [[0, -90]] } } }
          }
        }
        """;

    private readonly TestRuntime _game = new();
    private readonly PictureIndex _pictures = new();

    public SkeletonTests()
    {
        var page = new PicturePage("", 64, 64, 1);
        foreach (var key in new[] { "robot/arm", "robot/hand", "robot/fist", "glove" })
            _pictures.Add(new(key, page, 0, 0, 2, 2, 1, 1, default, 2));
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Bones_carry_each_other_and_show_the_first_pose_at_once()
    {
        var skeleton = New(ARM);
        Assert.Equal(Rect.Between(new(0.5f, -0.5f), new(1.5f, 1.5f)), skeleton.Bounds);

        skeleton.Play("Nod");
        Near(Rect.Between(new(-0.5f, -0.5f), new(1.5f, 0.5f)), skeleton.Bounds);
        skeleton.Play("Wave").Time = 0.5f;
        skeleton.Advance(0);
        Near(Rect.Between(new(0.5f, -0.5f), new(1.5f, 0.5f)), skeleton.Bounds);

        skeleton.Stop();
        skeleton.Advance(0.5f);
        skeleton.FlipX = true;
        Near(Rect.Between(new(-1.5f, -0.5f), new(-0.5f, 0.5f)), skeleton.Bounds);
        skeleton.Rest();
        Near(Rect.Between(new(-1.5f, -0.5f), new(-0.5f, 1.5f)), skeleton.Bounds);
    }

    [Fact]
    public void An_entry_completes_at_the_end_of_its_first_run_only()
    {
        var skeleton = New(ARM);
        var looped = skeleton.Play("Wave", loop: true);
        looped.OnCompleted += () => _game.Steps.Add("looped");
        var replaced = skeleton.Play("Wave", track: 1);
        replaced.OnCompleted += () => _game.Steps.Add("replaced");
        skeleton.Advance(0.9f);
        skeleton.Play("Nod", track: 1);
        for (var i = 0; i < 30; i++)
            skeleton.Advance(0.1f);
        Assert.Equal("looped", _game.TakeSteps());
        Assert.Equal(
            (true, false, "Nod", 2f),
            (looped.IsCompleted, replaced.IsCompleted, skeleton.Playing(1)!.Animation.Name, skeleton.Playing(1)!.Time));
        Assert.InRange(looped.Time, 0.85f, 0.95f);
    }

    [Fact]
    public void One_animation_gives_way_to_the_next_in_the_time_of_the_mix()
    {
        var skeleton = New(ARM);
        skeleton.Play("Nod");
        skeleton.Play("Wave", mix: 1);
        Assert.Equal(-0.5f, skeleton.Bounds.X, 3);
        skeleton.Play("Wave", mix: 0);
        Assert.Equal(0.5f, skeleton.Bounds.X, 3);
    }

    [Fact]
    public void What_a_figure_lacks_is_a_warning_and_a_missing_figure_takes_any_name()
    {
        var skeleton = New(ARM);
        skeleton.Wear("glove");
        skeleton.Wear("hat");
        skeleton.Play("Nod");
        var missing = skeleton.Play("Fly", loop: true);
        skeleton.Advance(1);
        Assert.Equal(("glove", true), (skeleton.Skin, missing.IsCompleted));
        Assert.Equal(
            ["The skeleton \"Arm\" has no skin \"hat\".", "The skeleton \"Arm\" has no animation \"Fly\"."],
            _game.Lines.Select(l => l.Text));

        var view = _game.Runtime.ProjectScene.Add("View").Add<SkeletonRenderer>();
        using var handle = _game.Runtime.Assets.Load<SkeletonData>("nobody");
        _game.Frame(2);
        view.Show(handle.Result, "hat");
        var entry = view.Skeleton!.Play("Fly");
        _game.Frame(12, 0.1);
        Assert.True(entry.IsCompleted);
        Assert.Equal("There is no skeleton \"nobody\".", _game.Lines[^1].Text);
        Assert.All(_game.Lines, l => Assert.Equal(LogLevel.Warning, l.Level));
    }

    [Theory]
    [InlineData("\"in\": \"arm\"", "\"in\": \"leg\"", "bones.hand.in (line 2): \"leg\" is no bone above this one")]
    [InlineData("\"Linear\"", "\"Slow\"", "animations.Wave.parts.arm.turn[1] (line 7): \"Slow\" is no ease")]
    [InlineData("[1, 0,", "[0.5, 0,", "animations.Wave.parts.arm.turn[2] (line 7): doesn't come after the key before it")]
    [InlineData("\"hand\": \"glove\"", "\"hand\": \"mitten\"", "skins.glove (line 4): there is no picture \"mitten\"")]
    [InlineData("\"alpha\": 0.5", "\"alfa\": 0.5", "slots.hand.alfa (line 3): is unknown here; there are bone, picture, color, alpha")]
    public void A_fault_is_named_with_its_place(string right, string wrong, string reason)
    {
        var text = ARM[..ARM.IndexOf(right, StringComparison.Ordinal)] + wrong
            + ARM[(ARM.IndexOf(right, StringComparison.Ordinal) + right.Length)..];
        Assert.Equal(reason, Assert.Throws<FormatException>(() => SkeletonReader.Read("Arm", text, _pictures)).Message);
    }

    [Fact]
    public void Every_figure_of_the_game_can_be_read_and_drawn()
    {
        var view = _game.Runtime.ProjectScene.Add("View").Add<SkeletonRenderer>();
        Assert.Contains("bee", _game.Runtime.Skeletons.Keys);
        foreach (var key in _game.Runtime.Skeletons.Keys)
        {
            var data = _game.Runtime.Skeletons.Find(key);
            foreach (var skin in data.Skins.Keys)
            {
                view.Show(data, skin);
                Assert.True(view.Bounds.Size.Length() > 0.2f, $"{key} shows nothing in \"{skin}\".");
            }

            foreach (var animation in data.Animations.Keys)
                view.Skeleton!.Play(animation);
        }

        _game.Frame();
        Assert.False(_game.Runtime.Drawing.Draw().Pieces.IsEmpty);
        Assert.Empty(_game.Lines);
    }

    private static void Near(Rect expected, Rect actual) =>
        Assert.True(
            Vector2.Distance(expected.Min, actual.Min) + Vector2.Distance(expected.Max, actual.Max) < 0.001f,
            $"{actual} isn't {expected}.");

    private Skeleton New(string text) => new(SkeletonReader.Read("Arm", text, _pictures), _game.Runtime.Waits);
}
