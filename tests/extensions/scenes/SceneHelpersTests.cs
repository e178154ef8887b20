/*
 * Checks the helpers that find, sort and destroy children, place world points on a canvas and lay
 * out rectangles. The constructor gives each test its own scene with a canvas and a camera at (10,
 * 0, 0), to which the test adds its objects. Destroyed objects live on until the next frame, so a
 * test has to run one before it can see them gone.
 */
using System.Numerics;
using Amberlea.Tests.Engine;
using Quillon.Extensions;
using Quillon.Extensions.Sorting;

namespace Amberlea.Tests.Extensions;

public sealed class SceneHelpersTests : IDisposable
{
    private readonly TestRuntime _game = new();
    private readonly Scene _scene;
    private readonly Canvas _canvas;

    public SceneHelpersTests()
    {
        // A readonly field cannot be set inside a lambda, so the canvas passes through a local
        // that the callback fills before Load returns.
        Canvas? canvas = null;
        _scene = _game.Load(scene =>
        {
            canvas = scene.AddCanvas("Canvas");
            scene.Add("Camera", new Vector3(10, 0, 0)).Add<Camera>();
        });
        _canvas = canvas!;
    }

    public void Dispose() => _game.Dispose();

    private sealed class Row(int order) : Component, ISortableSceneObject
    {
        public int SortOrder => order;
        public Transform transform => Transform;
    }

    [Fact]
    public void Children_are_found_by_name_sorted_and_cleared()
    {
        var list = _scene.Add("List");
        Row[] rows = [.. new[] { 3, 1, 2, 1 }.Select(order => list.AddChild($"Row{order}").Add(new Row(order)))];
        var inner = rows[0].Object.AddChild("Row1");

        // The search goes into each child before it turns to the next: the Row1 inside Row3 is met
        // before the direct child of that name. The search below stays among the direct children
        // and is strict about case.
        Assert.Same(inner.Transform, list.SearchForNamedChild("Row1", recursive: true));
        Assert.Same(rows[1], list.SearchForNamedChild<Row>("Row1"));
        Assert.Null(list.SearchForNamedChild("row1"));

        new SceneObjectSorter<Row>().Sort(rows);
        // Orders 3, 1, 2, 1 become places 3, 0, 2, 1: the two rows of order 1 keep their sequence.
        Assert.Equal([3, 0, 2, 1], rows.Select(row => row.Object.SiblingIndex));

        Assert.Same(list, list.DestroyAllChildren());
        Assert.Empty(list.Children);
        Assert.False(rows[0].IsUNull());
        _game.Frame();
        Assert.True(rows[0].IsUNull());
        Assert.Same(list.GetOrAddComponent<Label>(), _scene.FindObjectOfTypeInRoot<Label>());
    }

    [Fact]
    public void Things_of_the_world_have_a_place_on_the_canvas()
    {
        var rect = (UiRect)_canvas.Transform;
        var bee = _scene.Add("Bee", new Vector3(10, 0, 0)).Transform;
        Assert.Equal(Vector2.Zero, bee.GetPositionOnCanvas(rect));

        // Far to the right of the view, so clamping holds x at half the width. A height of 5 is
        // just the upper edge, which the unclamped y confirms.
        bee.Position = new(500, 5, 0);
        Assert.Equal(rect.Size / 2, bee.GetPositionOnCanvas(rect, clamped: true));
        Assert.Equal(rect.Height / 2, _canvas.WorldPointToCanvasPoint(bee.Position).Y, 2);
    }

    [Fact]
    public void Rectangles_are_spread_and_brought_over_each_other()
    {
        var parent = _canvas.AddPanel("Parent", Layout.Centre(400, 200));
        var panel = parent.FindOrBuildPanel("Panel");
        Assert.Same(panel, parent.FindOrBuildPanel("Panel"));

        // Measured from its centre, the parent spans -200 to 200 and -100 to 100. The left edge is
        // -200 + 30 = -170 and the lower one -100 + 20 = -80; the right edge, -170 + 400 = 230,
        // lies beyond the parent.
        Assert.Equal(new Rect(-170, -80, 400, 140), InParent(panel.ExpandRectFull(20, 30, 40, 30)));
        Assert.Equal(new Rect(-190, 20, 390, 50), InParent(panel.ExpandRectTop(10, 30, 0, 50)));
        // No height is given, so the 50 from the call before stays; the order of these calls
        // matters.
        Assert.Equal(new Rect(-190, 50, 390, 50), InParent(panel.ExpandRectBottom(10, 50, 0)));

        var mover = (UiRect)_canvas.AddPanel("Mover", Layout.TopLeft(10, 10)).Transform;
        // The two have different parents and anchors, so the panel's anchored position cannot
        // simply be copied. Once converted, both stand at the same place in the world.
        mover.AnchoredPosition = mover.TransformAnchoredPositionOnSameCanvas(panel);
        Assert.True(Vector3.Distance(panel.Position, mover.Position) < 0.01f);

        var image = _canvas.AddImage("Image", Layout.Fill(), new Color(1, 0.5f, 0));
        image.SetAlpha(0.25f);
        Assert.Equal(new Color(1, 0.5f, 0, 0.25f), image.Color);

        // Rect.Min is relative to the rectangle's own position, so adding the local position gives
        // the lower left corner as the parent sees it.
        static Rect InParent(UiRect rect) => new(new Vector2(rect.LocalPosition.X, rect.LocalPosition.Y) + rect.Rect.Min, rect.Size);
    }
}
