/*
 * Checks the debug lines drawn over the world, the timer that logs how long a block took, and the
 * listing of a type's ancestors. The first two are judged by what the test runtime collects: the
 * vertices of a drawn frame and the lines of its log.
 */
using System.Numerics;
using Amberlea.Tests.Engine;
using Quillon.Extensions;

namespace Amberlea.Tests.Extensions;

public sealed class DiagnosticsTests : IDisposable
{
    private readonly TestRuntime _game = new();

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Debug_lines_lie_over_the_world_for_one_frame_in_the_colour_of_their_block()
    {
        _game.Load(s => s.Add("Camera").Add<Camera>());
        new NavigationPath([new Vector2Int(0, 0), new(1, 0), new(1, 1)]).Draw();
        // Each block restores the colour it found: the inner line is blue, the next is red again,
        // and after both the colour is white.
        using (new GizmoColour(new(1, 0, 0)))
        {
            using (new GizmoColour(new(0, 0, 1)))
                _game.Runtime.Drawing.DebugLines.Add(Vector2.Zero, Vector2.One);
            _game.Runtime.Drawing.DebugLines.Add(Vector2.Zero, Vector2.One);
        }

        Assert.Equal(Color.White, _game.Runtime.Drawing.DebugLines.Colour);
        // Vertices without colour are left out. The rest keep their drawing order, so the green of
        // the path comes before blue and red.
        var colours = _game.Runtime.Drawing.Draw().Vertices.ToArray().Select(v => v.Color).Where(c => c != 0).Distinct();
        Assert.Equal([new Color(0, 1, 0).Premultiplied(), new Color(0, 0, 1).Premultiplied(), new Color(1, 0, 0).Premultiplied()], colours);

        _game.Frame();
        Assert.Equal(0, _game.Runtime.Drawing.Draw().Vertices.Length);
    }

    [Fact]
    public void A_block_tells_how_long_it_took()
    {
        using (new PerfTimer("Sorting"))
            Assert.Empty(_game.Lines);
        // The line is written when the block ends, not before. The pattern demands .00, so the
        // time is given in whole milliseconds.
        Assert.Matches(@"^<color=red>Profiled Sorting: \d+\.00ms</color>$", Assert.Single(_game.Lines).Text);
    }

    [Fact]
    public void A_type_has_ancestors()
    {
        // The list starts with the type itself and stops short of object, which is why object has
        // an empty one.
        Assert.Equal([typeof(Camera), typeof(Component)], typeof(Camera).GetTypeTree());
        Assert.Empty(typeof(object).GetTypeTree());
        Assert.Empty(typeof(IPlaced).GetTypeTree());
    }
}
