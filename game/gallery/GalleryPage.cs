using System.Numerics;

namespace Amberlea.Gallery;

/// <summary>One page of the gallery: some widgets with sample data on a sheet of paper, to be judged by eye.</summary>
public abstract class GalleryPage(string title) : SceneDescription
{
    /// <summary>The key of the list of pages; a page's own key is this, a slash and its name.</summary>
    public const string KEY = "Gallery";

    public override void Build(Scene scene)
    {
        scene.Add("Camera").Add(new Camera());
        var canvas = scene.AddCanvas("Canvas");
        canvas.AddPanel("Meadow", Layout.Fill()).Add<Meadow>();
        Fill(canvas);
    }

    protected virtual void Fill(Canvas canvas)
    {
        var paper = canvas.AddImage("Paper", "ui-panel", Layout.Fill(90, 110, 90, 50));
        AddTitle(paper, title, 760);
        if (title != KEY)
            AddWayBack(paper, KEY, Layout.TopRight(0, 0).About(0.5f, 0.5f).Moved(-20, -20));
        Fill(paper.AddPanel("Inside", Layout.Fill(60, 90, 60, 60)));
    }

    protected virtual void Fill(SceneObject paper)
    {
    }

    /// <summary>Hangs a ribbon over the upper edge of something.</summary>
    protected static void AddTitle(IPlaced under, string title, float width)
    {
        var ribbon = under.AddImage("Ribbon", "ui-ribbon", Layout.Top(width, 0).About(0.5f, 0.5f).Moved(0, 8));
        ribbon.AddLabel("Title", title, TextStyle.Title.OneLine(), Layout.Fill(110, 12, 110, 32));
    }

    protected static void AddWayBack(IPlaced corner, string page, Layout layout) =>
        corner.AddButton("Back", "", ButtonStyle.Of("ui-round"), layout).Open(page)
            .AddImage("Icon", "icon-close", Layout.Centre(0, 0).Moved(0, 4));

    /// <summary>A card with a caption, in the shares of the paper that the corners give.</summary>
    protected static SceneObject AddCard(IPlaced paper, string caption, float left, float bottom, float right, float top)
    {
        const float GAP = 12;
        var card = paper.AddImage(
            caption, "ui-card", new Layout(new(left, bottom), new(right, top), new(0.5f), Vector2.Zero, new(-2 * GAP)));
        card.AddLabel("Caption", caption, TextStyle.Caption.At(0, 1), Layout.Fill(32, 18, 32, 18));
        return card.AddPanel("Inside", Layout.Fill(32, 62, 32, 28));
    }

    /// <summary>A column of buttons that scrolls.</summary>
    protected static ScrollView AddList(SceneObject card) => card.AddScrollList("List", spacing: 8);

    protected static void AddChoice(ScrollView list, string name, Action choose) =>
        list.Content.AddButton(name, name, ButtonStyle.Secondary, Layout.Centre(0, 76)).OnClicked += choose;

    /// <summary>Grass in the light, with a honeycomb that is barely to be seen.</summary>
    private sealed class Meadow : Graphic
    {
        private static readonly Color LIT = Color.Hex("#A9D877");
        private static readonly Color MIDDLE = Color.Hex("#82BD6C");
        private static readonly Color DARK = Palette.MEADOW_FAR;

        protected override void Draw(DrawList list, in Matrix3x2 place, float alpha)
        {
            var rect = Rect.Rect;
            list.Fill(rect.Min, MIDDLE, new(rect.X, rect.Top), LIT, rect.Max, MIDDLE, new(rect.Right, rect.Y), DARK, place);
            if (Object.Runtime.Pictures.Find("ui-cell") is not { } cell)
                return;

            var (across, down) = (150f, 130f);
            for (var row = 0; row * down < rect.Height + down; row++)
            {
                for (var column = 0; column * across < rect.Width + across; column++)
                {
                    var corner = rect.Min + new Vector2((column - (row % 2 * 0.5f)) * across, (row - 0.5f) * down);
                    list.Picture(
                        cell,
                        new Rect(corner.X, corner.Y, 164, 164),
                        place,
                        Color.White.WithAlpha(0.05f + (0.04f * ((column * 7 + row * 3) % 4))));
                }
            }
        }
    }
}

/// <summary>Leads from one page of the gallery to another.</summary>
public static class GalleryLinks
{
    public static Button Open(this Button button, string page)
    {
        button.OnClicked += () => button.Object.GoTo(page);
        return button;
    }

    /// <summary>Leaves the page on which this object stands.</summary>
    public static void GoTo(this SceneObject here, string page)
    {
        here.Runtime.Scenes.Load(page);
        foreach (var root in here.Scene.Roots.ToArray())
            root.Destroy();
    }
}
