/*
 * Lets one browse the pictures by the atlas page they lie on. Fill groups them by the page's file
 * name, offers the groups as choices on the left and shows one group in the grid on the right. The
 * local function Show serves both the first view and later choices, and clears the grid before it
 * fills it anew.
 */
namespace Amberlea.Gallery;

/// <summary>Every picture of the game, a page of the built content at a time.</summary>
[Scene(KEY + "/Pictures")]
public sealed class PicturesPage() : GalleryPage("Pictures")
{
    private const float CELL = 190;

    protected override void Fill(SceneObject paper)
    {
        var families = AddList(AddCard(paper, "Family", 0, 0, 0.24f, 1));
        var pictures = AddCard(paper, "Pictures", 0.24f, 0, 1, 1).AddScrollView("Pictures", Layout.Fill());
        pictures.Content.Object.Add(new GridLayout { CellSize = new(CELL, CELL + 30), Spacing = new(12), Align = new(0.5f, 1) });
        pictures.Content.Object.Add(new SizeFitter { FitsWidth = false });
        pictures.AddScrollBar();

        var pages = paper.Runtime.Pictures.Pictures.Values.GroupBy(p => Path.GetFileNameWithoutExtension(p.Page.File))
            .OrderBy(p => p.Key, StringComparer.Ordinal).ToList();
        foreach (var page in pages)
            AddChoice(families, page.Key, () => Show(page));
        // First throws if no page has this name, so the name must change here when the page is
        // renamed.
        Show(pages.First(p => p.Key == "bee-icons"));

        void Show(IEnumerable<Picture> page)
        {
            // Loops over a copy, because destroying a child can change the collection while it is
            // being walked.
            foreach (var child in pictures.Content.Object.Children.ToArray())
                child.Destroy();
            foreach (var picture in page)
            {
                var cell = pictures.Content.AddPanel(picture.Key, Layout.Centre(CELL, CELL + 30));
                // The insets leave a square of 178 by 178 in the cell of 190 by 220, with the
                // lowest 30 kept for the key. Pictures with a border may stretch, the others keep
                // their proportions.
                cell.AddImage("Picture", picture.Key, Layout.Fill(6, 6, 6, 36)).KeepsShape = picture.Border.IsEmpty;
                cell.AddLabel("Key", picture.Key, TextStyle.Caption.OneLine(), Layout.BottomStrip(30));
            }
        }
    }
}
