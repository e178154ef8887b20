using System.Numerics;
using Amberlea.Garden;

namespace Amberlea.Tests.Core;

public sealed class CameraTests : IDisposable
{
    private readonly HeadlessGame _game = HeadlessGame.AtLevel(3);
    private readonly Vector2 _firstPlace;

    public CameraTests()
    {
        _firstPlace = Place;
        Camera.AutoPanZoomSequence(new(0, 3.5f), 0.725f, duration: 0, Ease.Linear, "test");
        _game.Play(0.1);
    }

    private CameraController Camera => _game.Get<CameraController>();

    private Vector2 Place => new(Camera.Transform.Position.X, Camera.Transform.Position.Y);

    private Input Input => _game.Runtime.Input;

    /// <summary>Grass without anything on it.</summary>
    private Vector2 Grass => Camera.WorldToScreenPoint(new(5, 0.5f, 0));

    public void Dispose() => _game.Dispose();

    [Theory]
    [InlineData(40, 30, 1.99f)]
    [InlineData(40, 10, 0.99f)]
    public void The_largest_zoom_shows_nothing_beyond_the_bounds(float width, float height, float zoom)
    {
        var bounds = _game.Runtime.ProjectScene.Add("Bounds").Add(new WorldBounds { Size = new(width, height) });
        Assert.Equal(zoom, bounds.GetMaxSizeInBounds(2, 5, 0.01f), 1e-4f);
    }

    [Fact]
    public void A_finger_pulls_the_world_a_little_over_its_edge_and_it_springs_back()
    {
        var start = Grass;
        var held = Camera.ScreenToWorldPoint(start);
        Input.Press(0, start);
        _game.Play(0.1);
        Input.Move(0, start + new Vector2(60, -20));
        _game.Play(0.5);
        Assert.Equal(held, Camera.ScreenToWorldPoint(start + new Vector2(60, -20)), (a, b) => Vector2.Distance(a, b) < 0.02f);

        var rightmost = 10.5f - (Camera.MainCamera.Seen.Width / 2);
        var farLeft = start - new Vector2((rightmost + 5 - Place.X) * Camera.MainCamera.PixelsPerUnit, 0);
        Input.Move(0, farLeft);
        _game.Play(0.5);
        Assert.Equal(rightmost + 2, Place.X, 0.02f);
        Input.Release(0, farLeft);
        _game.Play(0.5);
        Assert.Equal(rightmost, Place.X, 0.02f);
    }

    [Fact]
    public void A_click_with_another_button_doesnt_take_the_world_out_of_the_hand()
    {
        var (start, way) = (Grass, new Vector2(60, -20));
        var held = Camera.ScreenToWorldPoint(start);
        Input.Press(-1, start);
        Input.Move(-1, start + way);
        _game.Play(0.1);
        Input.Press(-3, start + way);
        Input.Release(-3, start + way);
        _game.Play(0.1);
        Input.Move(-1, start - way);
        _game.Play(0.5);
        Assert.Equal(held, Camera.ScreenToWorldPoint(start - way), (a, b) => Vector2.Distance(a, b) < 0.02f);
    }

    [Fact]
    public void Two_fingers_zoom_with_a_little_give_and_never_lose_the_view()
    {
        var (left, right) = (Grass - new Vector2(200, 0), Grass + new Vector2(60, 0));
        Input.Press(0, left);
        Input.Press(1, right);
        _game.Play(0.1);
        Input.Move(0, right);
        _game.Play(0.1);
        Input.Move(1, right + new Vector2(1, 0));
        _game.Play(0.1);
        Assert.True(float.IsFinite(Camera.CurrentZoom));
        Input.Move(0, left);
        Input.Move(1, left);
        _game.Play(0.1);
        Input.Move(1, right);
        _game.Play(0.1);
        Input.Move(1, left + new Vector2(10, 0));
        _game.Play(0.1);

        var most = (10.5f / (1280f / 720) / 6) - 0.01f;
        var stretched = Camera.CurrentZoom;
        Assert.InRange(stretched, most * 1.05f, most * 1.1001f);
        Input.Release(0, left);
        _game.Play(1);
        Assert.Equal(most, Camera.CurrentZoom, 0.011f);
        Assert.False(Camera.GetAutoSequenceTask().Result);
        Assert.True(float.IsFinite(Place.X) && float.IsFinite(Place.Y));
    }

    [Fact]
    public void The_wheel_keeps_what_lies_under_the_mouse_and_the_ambience_follows()
    {
        var point = Grass;
        Input.Move(-1, point);
        var held = Camera.ScreenToWorldPoint(point);
        Input.TurnWheel(3);
        _game.Play(1);
        Assert.Equal(0.725f * MathF.Pow(0.88f, 3), Camera.CurrentZoom, 1e-3f);
        Assert.Equal(held, Camera.ScreenToWorldPoint(point), (a, b) => Vector2.Distance(a, b) < 0.02f);
        Assert.Equal(Camera.CurrentZoom - 0.3f, _game.Get<AmbienceController>().GetZoom(), 1e-4f);
    }

    [Fact]
    public void A_window_that_was_flat_for_a_moment_shows_what_it_showed_before()
    {
        var zoom = Camera.CurrentZoom;
        foreach (var (height, isCut) in new[] { (200, true), (300, true), (720, false) })
        {
            _game.Runtime.Screen.Size = new(1280, height);
            _game.Play(0.1);
            Assert.Equal(isCut, Camera.CurrentZoom < zoom);
        }

        Assert.Equal(zoom, Camera.CurrentZoom);
    }

    [Fact]
    public void One_journey_at_a_time_and_a_finger_ends_it()
    {
        Camera.AutoPanZoomSequence(new(1, 2.5f), 0.4f, 0.5f, Ease.InOutQuad, "test");
        var end = Camera.GetAutoSequenceTask();
        Assert.Throws<InvalidOperationException>(() => Camera.AutoPanSequence(default, 1, Ease.Linear, "test"));
        _game.Play(0.6);
        Assert.False(end.Result);
        Assert.Equal(0.4f, Camera.CurrentZoom, 1e-4f);
        _game.Play(0.5);
        Assert.Equal(new(1, 2.5f), Place, (a, b) => Vector2.Distance(a, b) < 0.01f);

        Camera.AutoPanSequence(new(-3, 2.5f), 2, Ease.Linear, "test");
        end = Camera.GetAutoSequenceTask();
        _game.Play(0.5);
        Input.Press(0, Grass);
        _game.Play(0.1);
        Assert.True(end.Result);
        Assert.InRange(Place.X, -0.5f, 0.3f);
        Input.Release(0, Grass);

        using (Camera.CreatePlayerInputBlockerScope(this))
        {
            var before = Place;
            _game.Drag(Grass, Grass + new Vector2(100, 0));
            Assert.Equal(before, Place, (a, b) => Vector2.Distance(a, b) < 0.05f);
        }

        Assert.Throws<InvalidOperationException>(() => Camera.RemovePlayerInputBlocker(this));
    }

    [Fact]
    public void A_journey_from_far_away_arrives_and_never_shows_what_lies_beyond_the_bounds()
    {
        var bounds = new Rect(-10.5f, -3.2f, 21, 12.4f);
        Travel(new(0, 2.75f), zoom: float.MaxValue);
        Assert.InRange(Camera.MainCamera.Seen.Width, 20.7f, 21);
        Travel(new(0, 6.1f), zoom: 0.4f);
        Travel(new(0, 2.75f), zoom: float.MaxValue);

        void Travel(Vector2 goal, float zoom)
        {
            Camera.AutoPanZoomSequence(goal, zoom, duration: 0.5f, Ease.InOutQuad, "test");
            for (var frame = 0; frame < 40; frame++)
            {
                _game.Play(1 / 60.0);
                var seen = Camera.MainCamera.Seen;
                Assert.True(bounds.Contains(seen.Min) && bounds.Contains(seen.Max), $"{seen} is seen.");
            }

            Assert.Equal(goal, Place, (a, b) => Vector2.Distance(a, b) < 0.2f);
        }
    }

    [Fact]
    public void A_world_to_which_the_player_returns_in_another_window_shows_nothing_beyond_its_bounds()
    {
        Camera.AutoPanZoomSequence(new(99, 0), float.MaxValue, duration: 0, Ease.Linear, "test");
        _game.Play(0.1).Open("OverworldScene").Resize(1280, 480).Open("GardenScene");
        var seen = Camera.MainCamera.Seen;
        Assert.True(seen.X >= -10.5f && seen.Right <= 10.5f, $"{seen} is seen.");
    }

    [Fact]
    public void A_world_is_seen_again_as_it_was_left_until_the_game_is_restarted()
    {
        var inGarden = _game.Screens;
        _game.Drag(Grass, Grass + new Vector2(80, -30));
        Input.TurnWheel(2);
        _game.Play(1);
        var (place, zoom) = (Place, Camera.CurrentZoom);
        _game.Open("CutsceneViewerScene");
        _game.Get<GardenSceneController>().SwitchToSceneAsync().Forget();
        _game.Until(() => _game.Screens == inGarden, "the garden");
        Assert.Equal((place, zoom), (Place, Camera.CurrentZoom));

        _game.Restart();
        Assert.Equal(_firstPlace, Place);
    }
}
