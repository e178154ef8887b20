using System.Numerics;
using Amberlea.Tests.Engine;
using Quillon.OffScreenIndicators;

namespace Amberlea.Tests.Foundation.Indicators;

public sealed class OffScreenIndicatorTests : IDisposable
{
    private readonly TestRuntime _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void An_arrow_points_at_its_target_while_that_is_out_of_sight()
    {
        var panel = Load(200);
        var bee = panel.Object.Scene.Add("Bee", new Vector3(0, 50, 0));
        panel.RegisterIndicatorTarget(bee);
        var arrow = panel.Object.Children[0];
        Assert.Equal((true, 90f), (arrow.Active, arrow.Transform.Rotation));
        Assert.Equal(panel.BoundsArea.WorldRect.Top, arrow.Transform.Position.Y, 3);

        bee.Transform.Position = Vector3.Zero;
        _game.Frame();
        Assert.False(arrow.Active);

        Assert.StartsWith(
            "An indicator already exists",
            Assert.Throws<ArgumentException>(() => panel.RegisterIndicatorTarget(bee)).Message,
            StringComparison.Ordinal);
        panel.DeregisterIndicatorTarget(bee);
        panel.RegisterIndicatorTarget(bee);
        bee.Destroy();
        _game.Frame(2);
        Assert.Empty(panel.Object.Children);
        Assert.Throws<ArgumentNullException>(() => panel.RegisterIndicatorTarget(bee));
    }

    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(100, 20, false)]
    [InlineData(20, 50, false)]
    public void The_upper_and_right_edges_are_outside(float x, float y, bool isOnScreen) =>
        Assert.Equal(isOnScreen, new OffScreenIndicatorSolver().IsPointOnScreen(new(x, y), new(0, 0, 100, 50)));

    [Fact]
    public void An_area_without_a_size_is_refused() =>
        Assert.StartsWith(
            "The provided bounds are invalid!", Assert.Throws<InvalidOperationException>(() => Load(0)).Message, StringComparison.Ordinal);

    private PlaceholderOffScreenIndicatorPanel Load(float size)
    {
        PlaceholderOffScreenIndicatorPanel panel = null!;
        _game.Load(
            s =>
            {
                s.Add("Camera").Add<Camera>();
                var area = s.AddCanvas("Canvas").AddPanel("Arrows", Layout.Centre(size, size));
                panel = area.Add(new PlaceholderOffScreenIndicatorPanel { BoundsArea = (UiRect)area.Transform });
            },
            b =>
            {
                b.Bind<OffScreenIndicatorSolver>();
                b.Factory<PlaceholderOffScreenIndicatorView.Factory>().From(
                    panel.Object, parent => parent.AddPanel("Arrow", Layout.Centre(20, 20)).Add<PlaceholderOffScreenIndicatorView>());
            });
        return panel;
    }
}
