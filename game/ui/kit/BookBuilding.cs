using System.Numerics;

namespace Amberlea.UI;

/// <summary>What the game's books have in common: the cover, two pages with sprigs in their corners, and tabs at the left.</summary>
public static class BookBuilding
{
    public const float TAB_WIDTH = 280;
    public const float TAB_HEIGHT = 90;

    private const float WIDTH = 1580;
    private const float HEIGHT = 1080;

    /// <summary>From the middle of the screen to the cover's left edge.</summary>
    public const float LEFT = 122 - (WIDTH / 2);

    /// <summary>Adds an open book as high as a wide screen, with room for tabs beside it. A tall screen doesn't stretch it.</summary>
    public static PanelFrame AddBook(this Canvas canvas, string title)
    {
        var frame = canvas.AddBook(title, Strip(LEFT + (WIDTH / 2), WIDTH, top: 84, bottom: 24));
        var holder = (UiRect)frame.Holder.Transform;
        (holder.AnchorMin, holder.AnchorMax, holder.SizeDelta) = (new(0, 0.5f), new(1, 0.5f), new(0, HEIGHT));
        return frame;
    }

    /// <summary>Adds an open book; the frame's body is its two pages.</summary>
    public static PanelFrame AddBook(this Canvas canvas, string title, Layout cover)
    {
        var frame = PanelFrame.Build(canvas, title, "ui-book", cover, body: Layout.Fill(39, 24, 39, 46), ribbonWidth: 900);
        AddSprig(Layout.BottomLeft(330, 270).Moved(26, 46));
        AddSprig(Layout.BottomRight(330, 270).Moved(-26, 46)).Rect.LocalScale = new(-1, 1, 1);
        frame.Body.AddImage("Fold", "ui-book-fold", Strip(x: 0, width: 144, top: 0, bottom: 0));
        return frame;

        // Faint, since words may scroll over them.
        Image AddSprig(Layout layout)
        {
            var sprig = frame.Body.AddImage("Sprig", "ui-page-sprig", layout.About(0.5f, 0));
            sprig.Alpha = 0.4f;
            return sprig;
        }
    }

    /// <summary>Adds the column for a book's tabs, whose ends lie under the cover.</summary>
    public static ScrollView AddTabs(this PanelFrame book, float top)
    {
        var column = new LineLayout { IsColumn = true, Align = new(1, 1), Spacing = 4 };
        var tabs = book.Holder.AddList("Tabs", Strip(LEFT - 104, TAB_WIDTH, top, bottom: 24), column);
        tabs.Object.SiblingIndex = 0;
        return tabs;
    }

    private static Layout Strip(float x, float width, float top, float bottom) =>
        new(new(0.5f, 0), new(0.5f, 1), new(0.5f), new Vector2(x, (bottom - top) / 2), new(width, -top - bottom));
}
