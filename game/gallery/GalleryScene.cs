using Engine;

namespace Amberlea.Gallery;

/// <summary>The list of pages.</summary>
[Scene(KEY)]
public sealed class GalleryScene() : GalleryPage(KEY)
{
    protected override void Fill(SceneObject paper)
    {
        paper.Add(new GridLayout { CellSize = new(440, 120), Spacing = new(50, 40), Columns = 3, Align = new(0.5f) });
        foreach (var page in Pages)
            paper.AddButton(page, page, ButtonStyle.Secondary, Layout.Centre(440, 120)).Open($"{KEY}/{page}");
    }
}
