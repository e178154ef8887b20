using System.Numerics;

namespace Amberlea.Tests.Engine;

public sealed class TweenTests : IDisposable
{
    private readonly TestRuntime _game = new();
    private readonly SceneObject _bee;

    public TweenTests()
    {
        _bee = _game.Runtime.ProjectScene.Add("Bee");
        _game.Frame();
    }

    private float X => _bee.Transform.LocalPosition.X;

    public void Dispose()
    {
        Assert.Empty(_game.Lines);
        _game.Dispose();
    }

    [Theory]
    [InlineData(Ease.Default, 0.4375f)]
    [InlineData(Ease.Linear, 0.25f)]
    [InlineData(Ease.InSine, 0.0761f)]
    [InlineData(Ease.OutCubic, 0.5781f)]
    [InlineData(Ease.InOutQuart, 0.0313f)]
    [InlineData(Ease.OutExpo, 0.8232f)]
    [InlineData(Ease.InCirc, 0.0318f)]
    [InlineData(Ease.InBack, -0.0641f)]
    [InlineData(Ease.OutBack, 0.8174f)]
    [InlineData(Ease.InOutBack, -0.0996f)]
    [InlineData(Ease.OutElastic, 0.9116f)]
    [InlineData(Ease.InBounce, 0.0273f)]
    [InlineData(Ease.OutBounce, 0.4727f)]
    public void Eases_have_their_usual_shape(Ease ease, float atQuarter) => Assert.Equal(atQuarter, ease.At(0.25f), 3);

    [Fact]
    public void Every_ease_leads_steadily_from_start_to_end()
    {
        foreach (var ease in Enum.GetValues<Ease>())
        {
            Assert.Equal((0, 1), (ease.At(0), ease.At(1)));
            for (var i = 0; i < 1000; i++)
                Assert.True(MathF.Abs(ease.At((i + 1) / 1000f) - ease.At(i / 1000f)) < 0.05f, $"{ease} jumps at {i / 1000f}.");
        }
    }

    [Fact]
    public void A_tween_made_while_a_frame_ends_shows_its_first_value_before_the_frame_is_drawn()
    {
        _bee.Add(new Starter(() => _bee.MoveLocalXTo(5, 0)));
        _game.Frame();
        Assert.Equal(5, X);
    }

    [Fact]
    public void Of_two_tweens_on_one_value_the_younger_wins_and_the_older_takes_over_again()
    {
        _bee.MoveLocalXTo(10, 1, Ease.Linear);
        _bee.MoveLocalXTo(-10, 0.5, Ease.Linear);
        _game.Frame();
        _game.Frame(5, 0.05);
        Assert.Equal(-5, X, 3);
        _game.Frame(10, 0.05);
        Assert.Equal(7.5f, X, 3);
    }

    [Fact]
    public void Killing_stops_in_place_lets_waiters_go_on_and_completes_nothing()
    {
        var move = Told(_bee.MoveLocalXTo(10, 1, Ease.Linear), "move");
        var turn = Told(_bee.TurnTo(90, 1), "turn");
        _game.Frame();
        _game.Frame(5, 0.1);
        move.Kill();
        Assert.Equal("move ended", _game.TakeSteps());

        _game.Frame(1, 0.1);
        Assert.Equal("after move", _game.TakeSteps());
        Tweens.Kill(_bee, complete: true);
        Assert.Equal("turn completed, turn ended", _game.TakeSteps());
        Assert.Equal((5f, 90f, true), (X, _bee.Transform.LocalRotation, turn.IsCompleted));
        _game.Frame();
        Assert.Equal("after turn", _game.TakeSteps());
    }

    [Fact]
    public void Tweens_are_killed_by_component_by_transform_or_by_object()
    {
        var wing = _bee.Add(new Starter(() => { }));
        var move = _bee.Transform.MoveBy(Vector2.One, 1);
        var throughWing = wing.ScaleTo(2, 1);
        var number = Tweens.Number(wing, () => 0, _ => { }, 1, 1);
        var other = Tweens.Call(_bee, 1, () => { });

        Tweens.Kill(_bee.Transform);
        Assert.Equal((true, true, false, false), (move.IsOver, throughWing.IsOver, number.IsOver, other.IsOver));
        Tweens.Kill(wing);
        Assert.Equal((true, false), (number.IsOver, other.IsOver));
        Tweens.Kill(_bee);
        Assert.True(other.IsOver);
    }

    [Fact]
    public void A_tween_ends_quietly_with_its_object_even_in_the_frame_in_which_it_would_complete()
    {
        var move = Told(_bee.MoveLocalXTo(10, 0), "move");
        var endless = Tweens.Sequence(this).Append(_bee.TurnBy(360, 1)).Interval(1).RepeatForever();
        _bee.Destroy();
        _game.Frame(3);
        Assert.Equal((true, false, true), (move.IsOver, move.IsCompleted, endless.IsOver));
        Assert.Equal("move ended, after move", _game.TakeSteps());
    }

    [Fact]
    public void Speed_direction_delay_and_real_time()
    {
        _bee.Transform.LocalRotation = 350;
        _bee.TurnTo(10, Pace.PerSecond(40), Ease.Linear).After(0.1);
        _bee.MoveBy(new(8, 0), Pace.PerSecond(8), Ease.Linear).Unscaled();
        _game.Frame();
        _game.Runtime.Clock.TimeScale = 0.5f;
        _game.Frame(6, 0.1);
        Assert.Equal(358, _bee.Transform.LocalRotation, 3);
        Assert.Equal(4.8f, X, 3);
        _game.Frame(6, 0.1);
        Assert.Equal((370f, 8f), (_bee.Transform.LocalRotation, X));
    }

    [Fact]
    public void Colour_opacity_and_rectangle_of_a_widget()
    {
        var canvas = _game.Runtime.ProjectScene.Add("Canvas", new UiRect());
        var image = canvas.AddChild("Image", new UiRect()).Add<Image>();
        var group = image.Object.Add<Group>();
        image.TintTo(Color.Black, 1, Ease.Linear);
        image.FadeTo(0.5f, Pace.PerSecond(1), Ease.Linear);
        group.FadeTo(0, 1, Ease.Linear);
        image.AnchorsTo(new(0, 0), new(1.01f, 1), 1);
        image.SlideXTo(30, 1);
        image.ResizeTo(new(40, 20), 0);
        Assert.Throws<InvalidOperationException>(() => _bee.SlideXTo(1, 1));
        _game.Frame();
        _game.Frame(5, 0.1);
        Assert.Equal((0.5f, 0.5f, 0.5f), (MathF.Round(image.Color.R, 3), MathF.Round(image.Color.A, 3), MathF.Round(group.Alpha, 3)));
        _game.Frame(6, 0.1);
        Assert.Equal((new(1.01f, 1), 30f, new(40, 20)), (image.Rect.AnchorMax, image.Rect.AnchoredPosition.X, image.Rect.Size));
    }

    [Fact]
    public void A_sequence_plays_its_parts_in_order_and_again()
    {
        var played = Tweens.Sequence(_bee)
            .Append(_bee.MoveLocalXTo(4, 0.4, Ease.Linear))
            .Join(Told(_bee.TurnTo(40, 0.2, Ease.Linear), "turn"))
            .Call(() => _game.Steps.Add($"called at {X}"))
            .Interval(0.2)
            .Append(_bee.MoveLocalXTo(8, 0.4, Ease.Linear))
            .CallAt(0.1, () => _game.Steps.Add("early"))
            .Repeat(2);
        Told(played, "all");
        _game.Frame();
        _game.Frame(5, 0.1);
        Assert.Equal((4f, 40f), (X, _bee.Transform.LocalRotation));
        Assert.Equal("early, turn completed, called at 4", _game.TakeSteps());

        _game.Frame(3, 0.1);
        Assert.Equal(6, X, 3);
        _game.Frame(3, 0.1);
        Assert.Equal((1f, 20f), (MathF.Round(X, 3), MathF.Round(_bee.Transform.LocalRotation, 3)));
        _game.Frame(10, 0.1);
        Assert.Equal("early, turn completed, called at 4, turn ended, all completed, all ended, after turn, after all", _game.TakeSteps());
        Assert.Equal(8, X);
    }

    [Fact]
    public void A_sequence_goes_back_and_forth_through_the_same_states()
    {
        Tweens.Sequence(_bee)
            .Append(_bee.MoveLocalXTo(4, 0.4, Ease.Linear))
            .Call(() => _game.Steps.Add("middle"))
            .Append(Tweens.Sequence(_bee).Append(_bee.MoveLocalXTo(0, 0.2, Ease.Linear)).Append(_bee.ScaleTo(3, 0.2, Ease.Linear)))
            .RepeatForever(backAndForth: true);
        _game.Frame();
        var way = new List<(float, float)>();
        for (var i = 0; i < 16; i++)
        {
            _game.Frame(1, 0.1);
            way.Add((MathF.Round(X, 2), MathF.Round(_bee.Transform.LocalScale.X, 2)));
        }

        Assert.Equal([(1, 1), (2, 1), (3, 1), (4, 1), (2, 1), (0, 1), (0, 2), (0, 3)], way[..8]);
        Assert.Equal([(0, 2), (0, 1), (2, 1), (4, 1), (3, 1), (2, 1), (1, 1), (0, 1)], way[8..]);
        Assert.Equal("middle, middle", _game.TakeSteps());
    }

    [Fact]
    public void A_path_is_walked_evenly_and_goes_on_beyond_its_ends()
    {
        var path = new SmoothPath([Vector3.Zero, new(1, 3, 0), new(8, 3, 0)]);
        var steps = Enumerable.Range(0, 20).Select(i => Vector3.Distance(path.At(i / 20f), path.At((i + 1) / 20f))).ToArray();
        Assert.InRange(steps.Max() / steps.Min(), 1, 1.1f);
        Assert.Equal(new(8, 3, 0), path.At(1));
        Assert.True(path.At(-0.1f).Y < -0.5f && path.At(1.1f).X > 8.5f);

        _bee.MoveAlong([new(1, 3, 0), new(8, 3, 0)], Pace.PerSecond(path.Length), Ease.InBack);
        _game.Frame();
        _game.Frame(3, 0.1);
        Assert.True(_bee.Transform.Position.Y < -0.2f);
        _game.Frame(8, 0.1);
        Assert.Equal(new(8, 3, 0), _bee.Transform.Position);
    }

    [Fact]
    public void A_punch_reaches_its_strength_and_comes_back()
    {
        _bee.PunchScale(new(0.2f, 0.2f), 0.5, 0, 0);
        _bee.ShakePosition(new(1, 1), 0.5);
        var scales = new List<float>();
        var places = new List<float>();
        for (var i = 0; i < 52; i++)
        {
            _game.Frame(1, 0.01);
            scales.Add(_bee.Transform.LocalScale.X);
            places.Add(X);
        }

        Assert.Equal((1f, 1.2f, 1f), (scales.Min(), scales.Max(), scales[^1]));
        Assert.True(places.Max() > 0.1f && places.Min() < -0.1f);
        Assert.Equal(0, places[^1]);
    }

    [Fact]
    public void Running_tweens_allocate_nothing()
    {
        _bee.TurnBy(360, 1).RepeatForever();
        Tweens.Sequence(_bee).Append(_bee.MoveLocalXTo(4, 0.1)).Append(_bee.PunchScale(Vector2.One, 0.1)).RepeatForever(true);
        _game.Frame(100);
        var before = GC.GetAllocatedBytesForCurrentThread();
        _game.Frame(100);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    private Tween Told(Tween tween, string name)
    {
        tween.OnCompleted(() => _game.Steps.Add($"{name} completed")).OnEnded(() => _game.Steps.Add($"{name} ended"));
        WaitAsync().Forget();
        return tween;

        async Task WaitAsync()
        {
            await tween.WaitAsync();
            _game.Steps.Add($"after {name}");
        }
    }

    private sealed class Starter(Action start) : Component
    {
        protected override void OnStart() => start();
    }
}
