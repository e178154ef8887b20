/*
 * Shows two scrolling containers side by side, filled with item slots. The left card is a grid
 * that scrolls downwards, with a scroll bar; the right one is a column of shelves that each hold a
 * sideways scroller of their own. Fill builds both in one pass, and ButtonsPage.AddSlot makes the
 * slots from a picture key and an amount.
 */
namespace Amberlea.Gallery;

[Scene(KEY + "/Lists")]
public sealed class ListsPage() : GalleryPage("Lists")
{
    protected override void Fill(SceneObject paper)
    {
        var bag = AddCard(paper, "A bag that scrolls", 0, 0, 0.55f, 1).AddScrollView("Bag", Layout.Fill());
        bag.Content.Object.Add(new GridLayout { CellSize = new(160, 160), Spacing = new(18), Align = new(0.5f, 1) });
        bag.Content.Object.Add(new SizeFitter { FitsWidth = false });
        bag.AddScrollBar();
        // Ordinal order keeps the choice the same on any machine's culture; with fewer than 60
        // matches, Take returns what there is.
        var items = paper.Runtime.Pictures.Pictures.Keys.Where(k => k.StartsWith("ITEM_0", StringComparison.Ordinal))
            .Order(StringComparer.Ordinal).Take(60);
        // 7 and 23 share no factor, so the amounts run through all of 1 to 23 before they repeat:
        // index 4 gives 28 % 23 = 5 and shows "6".
        foreach (var (index, item) in items.Index())
            ButtonsPage.AddSlot(bag.Content, item, $"{1 + (index * 7 % 23)}");

        var list = AddCard(paper, "Shelves in a list", 0.55f, 0, 1, 1).AddScrollView("List", Layout.Fill());
        list.Content.Object.Add(new LineLayout { IsColumn = true, Stretches = true, Spacing = 18 });
        list.Content.Object.Add(new SizeFitter { FitsWidth = false });
        for (var row = 0; row < 6; row++)
        {
            var shelf = list.Content.AddImage($"Shelf {row}", "ui-card-light", Layout.Top(0, 250));
            shelf.AddLabel("Name", $"Shelf {row + 1}", TextStyle.Caption.At(0, 1), Layout.Fill(24, 12, 24, 12));
            // The inset of 56 keeps the jars clear of the shelf's name above them, which leaves
            // 250 - 56 - 14 = 180 for their height.
            var jars = shelf.AddScrollView("Jars", Layout.Fill(14, 56, 14, 14), horizontal: true);
            jars.Content.Object.Add(new LineLayout { Spacing = 12, Align = new(0, 0.5f) });
            jars.Content.Object.Add(new SizeFitter { FitsHeight = false });
            for (var i = 0; i < 8; i++)
                ButtonsPage.AddSlot(jars.Content, row % 2 == 0 ? "ITEM_NECTAR" : "ITEM_HC", $"{i + 1}");
        }
    }
}
