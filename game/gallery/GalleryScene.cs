/*
 * Builds the list pages from the scene attributes in the assembly, so a new page appears by its
 * key alone, without being entered anywhere. The title is the last part of the key.
 */
using System.Reflection;

namespace Amberlea.Gallery;

/// <summary>The list of pages.</summary>
[Scene(KEY)]
public sealed class GalleryScene() : GalleryList(KEY);

/// <summary>A list of the pages that are named below it.</summary>
public abstract class GalleryList(string key) : GalleryPage(key.Split('/')[^1])
{
    protected override void Fill(SceneObject paper)
    {
        paper.Add(new GridLayout { CellSize = new(300, 90), Spacing = new(24, 20), Columns = 5, Align = new(0.5f) });
        foreach (var page in typeof(GalleryPage).Assembly.GetTypes()
            .Select(t => t.GetCustomAttribute<SceneAttribute>()?.Key).OfType<string>())
        {
            // Takes direct children only. For the key Gallery, of length 7, Gallery/Events has its
            // last slash at 7 and fits; Gallery/Events/Snail has it at 14 and belongs to the
            // Events list.
            if (page.LastIndexOf('/') == key.Length && page.StartsWith(key, StringComparison.Ordinal))
                paper.AddButton(page, page[(key.Length + 1)..], ButtonStyle.Secondary, Layout.Centre(0, 0)).Open(page);
        }
    }
}
