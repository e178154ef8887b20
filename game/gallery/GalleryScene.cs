using Engine;

namespace Amberlea.Gallery;

/// <summary>The list of pages.</summary>
[Scene(KEY)]
public sealed class GalleryScene() : GalleryPage(KEY)
{
    protected override void Fill(SceneObject paper)
    {
        paper.Add(new GridLayout { CellSize = new(360, 112), Spacing = new(36, 36), Columns = 4, Align = new(0.5f) });
        foreach (var page in Pages)
            paper.AddButton(page, page, ButtonStyle.Secondary, Layout.Centre(360, 112)).Open($"{KEY}/{page}");
    }
}
