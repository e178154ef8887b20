using System.Numerics;

namespace Amberlea.Tests.Engine;

public class RectTests
{
    private sealed class SizeWatcher(List<string> told) : Component
    {
        protected override void OnResized() => told.Add($"{Object.Name} {((UiRect)Transform).Size.X} x {((UiRect)Transform).Size.Y}");
    }

    [Fact]
    public void A_widget_on_the_screen_has_its_place_in_pixels_and_follows_the_window()
    {
        using var game = new TestRuntime();
        UiRect corner = null!, strip = null!;
        game.Load(scene =>
        {
            var canvas = scene.AddCanvas("Canvas");
            corner = (UiRect)canvas.AddPanel("Corner", Layout.TopRight(120, 60).Moved(-30, -15)).Transform;
            strip = (UiRect)corner.AddPanel("Strip", Layout.TopStrip(20, 10)).Transform;
            Assert.Equal(new Vector3(1280 - 20, 720 - 10, 0), corner.Position);
            Assert.Equal(new Vector2(100, 20), strip.Size);
        });

        game.Runtime.Screen.Size = new(1920, 1080);
        Assert.Equal(new Vector3(1920 - 30, 1080 - 15, 0), corner.Position);
        Assert.Equal(new Rect(1920 - 140, 1080 - 35, 100, 20), strip.WorldRect);

        // A narrow window shows as much across and more from top to bottom, unless the canvas goes by its height.
        var canvas = corner.Object.Parent!.Get<Canvas>()!;
        foreach (var (match, size) in new (float?, Vector2)[] { (null, new(1920, 1920)), (0, new(1920, 1920)), (1, new(1080, 1080)) })
        {
            game.Runtime.Screen.Size = new(800, 800);
            canvas.Match = match;
            Assert.Equal(size.X, ((UiRect)canvas.Transform).Width, 0.01f);
            Assert.Equal(800 - (30 * 800 / size.X), corner.Position.X, 0.01f);
        }

        canvas.Match = null;
        game.Runtime.Screen.Size = new(1920, 1080);
        corner.Position = new(500, 400, 0);
        corner.Size = new(200, 100);
        Assert.Equal(new Rect(300, 300, 200, 100), corner.WorldRect);
        Assert.Equal(180, strip.Width);

        // Another pivot or other anchors keep the numbers, and the picture shifts.
        var (position, delta) = (corner.AnchoredPosition, corner.SizeDelta);
        corner.Pivot = new(0.5f);
        corner.AnchorMin = Vector2.Zero;
        Assert.Equal((position, delta), (corner.AnchoredPosition, corner.SizeDelta));
        Assert.Equal(new Vector2(2120, 1180), corner.Size);
    }

    [Fact]
    public void Offsets_move_one_edge_and_leave_the_others()
    {
        using var game = new TestRuntime();
        var rect = new UiRect(Layout.Fill(10));
        game.Load(scene => scene.AddCanvas("Canvas").Object.AddChild("Panel", rect));

        rect.OffsetMin = new(100, 50);
        rect.OffsetMax = new(-200, -20);
        Assert.Equal((new(100, 50), new(-200, -20)), (rect.OffsetMin, rect.OffsetMax));
        Assert.Equal(new Vector2(1920 - 300, 1080 - 70), rect.Size);
    }

    [Fact]
    public void Components_hear_of_a_new_size_once_before_the_frame_is_drawn()
    {
        using var game = new TestRuntime();
        var told = new List<string>();
        var outer = new UiRect(Layout.Centre(300, 200));
        game.Load(scene => scene.AddCanvas("Canvas").Object.AddChild("Outer", outer)
            .AddPanel("Inner", Layout.Fill(50)).Add(new SizeWatcher(told)));
        Assert.Equal(["Inner 200 x 100"], told);

        told.Clear();
        outer.Width = 500;
        outer.Height = 400;
        outer.AnchoredPosition = new(7, 7);
        Assert.Empty(told);
        game.Frame(2);
        Assert.Equal(["Inner 400 x 300"], told);
    }

    [Fact]
    public void Layouts_are_right_whenever_they_are_read_and_pass_over_what_ends()
    {
        using var game = new TestRuntime();
        LineLayout column = null!;
        game.Load(scene =>
        {
            var panel = scene.AddCanvas("Canvas").AddPanel("Column", Layout.Centre(400, 0));
            column = panel.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 10, Padding = new(20, 5) });
            panel.Add(new SizeFitter { FitsWidth = false });
            foreach (var name in new[] { "A", "B", "C" })
                column.AddPanel(name, Layout.Centre(50, 100));
        });

        var rect = (UiRect)column.Transform;
        Assert.Equal(new Vector2(400, 330), rect.Size);
        Assert.Equal(new Vector2(360, 100), ((UiRect)column.Object.At("B")!.Transform).Size);

        // Refilled in one call: the old ones have no place any more, though they still exist.
        var old = column.Object.Children.ToArray();
        column.Object.DestroyChildren();
        var text = column.AddLabel("Text", "one two three four five six seven eight nine ten", TextStyle.Body);
        text.Object.Add(new SizeFitter { FitsWidth = false });
        var below = column.AddPanel("Below", Layout.Centre(0, 40));
        Assert.All(old, o => Assert.False(o.IsGone));
        Assert.True(text.LineCount > 1);
        Assert.Equal(text.Rect.Height + 10 + 40 + 10, rect.Height, 0.01f);
        Assert.Equal(text.Rect.WorldRect.Y - (10 * 720 / 1080f), ((UiRect)below.Transform).WorldRect.Top, 0.01f);

        text.Text = "short";
        Assert.Equal(text.Rect.WorldRect.Y - (10 * 720 / 1080f), ((UiRect)below.Transform).WorldRect.Top, 0.01f);
        text.Object.Active = false;
        Assert.Equal(50, rect.Height, 0.01f);
    }

    [Theory]
    [InlineData(3, 0, 5, "0 0, 110 0, 220 0, 0 60, 110 60")]
    [InlineData(0, 0, 5, "0 0, 110 0, 220 0, 330 0, 0 60")]
    [InlineData(0, 2, 5, "0 0, 0 60, 110 0, 110 60, 220 0")]
    [InlineData(3, 0, 5, "55 0, 165 0, 275 0, 110 60, 220 60", true)]
    public void A_grid_fills_rows_or_columns(int columns, int rows, int count, string places, bool centred = false)
    {
        using var game = new TestRuntime();
        SceneObject panel = null!;
        game.Load(scene =>
        {
            panel = scene.AddCanvas("Canvas").AddPanel("Grid", Layout.Centre(430, 500));
            panel.Add(new GridLayout
            {
                CellSize = new(100, 50),
                Spacing = new(10),
                Columns = columns,
                Rows = rows,
                Align = new(centred ? 0.5f : 0, 1),
                AlignsLastRow = centred
            });
            for (var i = 0; i < count; i++)
                panel.AddPanel($"{i}", Layout.Centre(1, 1));
        });

        Assert.Equal(
            places, string.Join(", ", panel.Children.Select(c => (UiRect)c.Transform).Select(r => $"{r.OffsetMin.X} {0 - r.OffsetMax.Y}")));
    }
}
