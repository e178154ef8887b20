using System.Numerics;
using Amberlea.Tests.Engine;
using Quillon.Keystrand.Managers;

namespace Amberlea.Tests.Foundation;

/// <summary>
/// A world of 36 by 20 units around the origin, with two stones in it, under a window of 1280 by 720 pixels that shows 10 units of height.
/// </summary>
public sealed class TouchTests : IDisposable
{
    private const int MOUSE = -1;

    private static readonly Vector2 MIDDLE = new(640, 360);

    private readonly TestRuntime _game = new();
    private readonly TouchManager _touches;
    private readonly CameraManager _camera;
    private readonly Scene _scene;

    public TouchTests()
    {
        TouchManager touches = null!;
        CameraManager camera = null!;
        _scene = _game.Load(
            scene =>
            {
                scene.Add("Camera").Add<Camera>();
                (touches, camera) = (scene.Add("Touches").Add<TouchManager>(), scene.Add("CameraManager").Add<CameraManager>());
                scene.Add("World").Add(new BoxShape { Size = new(36, 20) });
                scene.Add("Stone").Add(new BoxShape { Size = new(2, 2) });
                scene.Add("Pebble").Add(new BoxShape { Size = new(1, 1) });
                scene.AddCanvas("Canvas").AddImage("Button", Layout.BottomLeft(100, 100), Color.White);
            },
            bindings =>
            {
                bindings.Instance(touches);
                bindings.Instance(camera);
            });
        (_touches, _camera) = (touches, camera);
        _camera.RegisterForAllTouches(_scene.At("World")!);
        _camera.SetDragBoundaries(new(36, 20));
    }

    private Camera Eye => _game.Runtime.Drawing.MainCamera!;

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Anybody_can_ask_where_a_finger_is_and_what_lies_under_it()
    {
        Register("Stone", 7, takesDrags: true);
        Assert.Empty(_touches.GetOrderedHitIDs(index: 0));
        _game.Runtime.Input.Press(MOUSE, MIDDLE);
        _game.Frame();
        Eye.Transform.Position += new Vector3(0.25f, 0, 0);
        Assert.Equal(["Stone", "World", "Pebble"], _touches.GetOrderedHitIDs(index: 0).Select(hit => hit.Name));
        Assert.Equal((true, Vector2.Zero), (_touches.GetWorldPos(index: 0, out var place), Vector2.Round(place * 100)));
        Assert.Equal(0.25f, _touches.GetTouchWorldPosition(_scene.At("Stone")!, out _).X, precision: 3);
        Assert.False(_touches.TouchAvailable(index: 1));
    }

    [Fact]
    public void What_matters_more_is_asked_first_and_hears_how_the_touch_ends()
    {
        Register("Stone", 7, takesDrags: true);
        Register("Pebble", 6, takesDrags: true);
        Press(MIDDLE);
        Release(MIDDLE);
        Assert.Equal("Stone down 0, Stone up 0", _game.TakeSteps());

        Press(MIDDLE);
        Move(MIDDLE + new Vector2(144, 0));
        Release(MIDDLE + new Vector2(288, 0));
        Assert.Equal("Stone down 0, Stone drag 2, Stone drag 4, Stone up 4", _game.TakeSteps());

        _scene.At("Stone")!.Destroy();
        Press(MIDDLE);
        Assert.Equal("Pebble down 0", _game.TakeSteps());
        _touches.DestroyTouches();
        Release(MIDDLE);
        Assert.Equal("", _game.TakeSteps());
    }

    [Fact]
    public void A_drag_that_its_object_refuses_moves_the_camera_within_its_bounds()
    {
        Register("Stone", 7, takesDrags: false);
        Press(MIDDLE);
        Move(MIDDLE - new Vector2(72, 0));
        Move(MIDDLE - new Vector2(144, 0));
        _game.Frame(60);
        Assert.Equal(1, Eye.Transform.Position.X, 0.01f);

        Move(MIDDLE - new Vector2(72 * 100, 0));
        _game.Frame(60);
        Assert.Equal(18 - (5 * 1280 / 720f), Eye.Transform.Position.X, 0.01f);
        Release(MIDDLE);
    }

    [Fact]
    public void Touches_on_widgets_reach_nothing_in_the_world()
    {
        Register("World", 9, takesDrags: true);
        Press(new(20, 20));
        Release(new(20, 20));
        _touches.TouchesEnabled = false;
        Press(MIDDLE);
        Release(MIDDLE);
        Assert.Equal("", _game.TakeSteps());
    }

    [Fact]
    public void A_drag_that_ended_over_a_widget_is_forgotten_with_the_next_press()
    {
        Register("Stone", 7, takesDrags: true);
        Press(MIDDLE);
        Move(MIDDLE + new Vector2(144, 0));
        Release(new(20, 20));
        Assert.Equal("Stone down 0, Stone drag 2", _game.TakeSteps());

        _scene.At("World")!.Destroy();
        Press(MIDDLE + new Vector2(288, 0));
        Release(MIDDLE);
        Assert.Equal("", _game.TakeSteps());
    }

    [Fact]
    public void The_wheel_and_two_fingers_zoom_up_to_the_limits()
    {
        var limits = new List<string>();
        _camera.OnZoomMin += () => limits.Add("near");
        _camera.OnZoomMax += () => limits.Add("far");
        _camera.SetZoomBoundaries(4, 6);
        _game.Runtime.Input.Move(MOUSE, MIDDLE);
        _game.Runtime.Input.TurnWheel(1);
        _game.Frame(60);
        Assert.Equal(4.75f, Eye.Size, 0.01f);
        _game.Runtime.Input.TurnWheel(-9);
        _game.Frame(60);
        Assert.Equal(6, Eye.Size, 0.01f);

        _game.Runtime.Input.Press(0, MIDDLE - new Vector2(50, 0));
        _game.Runtime.Input.Press(1, MIDDLE + new Vector2(50, 0));
        _game.Frame();
        _game.Runtime.Input.Move(1, MIDDLE + new Vector2(300, 0));
        _game.Frame(60);
        Assert.Equal(4, Eye.Size, 0.01f);
        Assert.Equal("far", limits[0]);
        Assert.Equal("near", limits[^1]);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(400)]
    public void Whoever_has_begun_a_pinch_hears_that_it_ended_with_fingers_elsewhere(float away)
    {
        _scene.At("World")!.Destroy();
        TouchActions actions = new()
        {
            DownDouble = (_, _) => _game.Steps.Add("down"),
            UpDouble = (_, _) => _game.Steps.Add("up"),
            CancelDouble = (_, _) => _game.Steps.Add("cancel"),
        };
        _touches.RegisterForAllTouches(_scene.At("Stone")!, actions, priority: 7);
        _game.Runtime.Input.Press(0, MIDDLE - new Vector2(30, 0));
        _game.Runtime.Input.Press(1, MIDDLE + new Vector2(30, 0));
        _game.Frame();
        _game.Runtime.Input.Move(0, MIDDLE - new Vector2(away, 0));
        _game.Runtime.Input.Release(1, MIDDLE + new Vector2(400, 0));
        _game.Frame(2);
        Assert.Equal("down, down, cancel", _game.TakeSteps());
    }

    [Fact]
    public void A_journey_keeps_the_player_from_dragging_until_it_ends_however_that_happens()
    {
        _camera.PanToPosition(new(5, 0), lockCamera: true);
        _game.Frame(10);
        _camera.SnapBackInBounds();
        Assert.False(_camera.OnDrag(Vector2.Zero));
        _game.Frame(200);
        Assert.Equal(5, Eye.Transform.Position.X, 0.11f);
        Assert.True(_camera.OnDrag(Vector2.Zero));

        _camera.PanToPosition(Vector2.Zero, lockCamera: true);
        _game.Runtime.Input.Move(MOUSE, MIDDLE);
        _game.Runtime.Input.TurnWheel(1);
        _game.Frame();
        Assert.True(_camera.OnDrag(Vector2.Zero));
    }

    [Fact]
    public void A_view_wider_than_its_bounds_stands_in_their_middle()
    {
        _camera.SetDragBoundaries(new(10, 20));
        _camera.ManualStart(0, new(4, 9));
        _camera.SnapBackInBounds();
        Assert.Equal(new Vector2(0.5556f, 7.5f), new Vector2(Eye.Transform.Position.X, Eye.Transform.Position.Y), Near);
        _camera.SetDragBoundaries(new(5, 20));
        _camera.SnapBackInBounds();
        Assert.Equal(0, Eye.Transform.Position.X);

        static bool Near(Vector2 a, Vector2 b) => Vector2.Distance(a, b) < 0.01f;
    }

    private void Register(string name, int priority, bool takesDrags)
    {
        var actions = new TouchActions
        {
            Down = Tell("down", true),
            Drag = Tell("drag", takesDrags),
            Up = Tell("up", true),
            Cancel = Tell("cancel", true),
        };
        _touches.RegisterForAllTouches(_scene.At(name)!, actions, priority);

        Func<Vector2, bool> Tell(string step, bool answer) => place =>
        {
            _game.Steps.Add($"{name} {step} {place.X:0}");
            return answer;
        };
    }

    private void Press(Vector2 at)
    {
        _game.Runtime.Input.Press(MOUSE, at);
        _game.Frame();
    }

    private void Move(Vector2 to)
    {
        _game.Runtime.Input.Move(MOUSE, to);
        _game.Frame();
    }

    private void Release(Vector2 at)
    {
        _game.Runtime.Input.Release(MOUSE, at);
        _game.Frame(2);
    }
}
