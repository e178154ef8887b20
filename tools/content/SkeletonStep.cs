using Amberlea.ContentBuild.Pictures;
using Amberlea.ContentBuild.Tables;
using Engine;

namespace Amberlea.ContentBuild;

/// <summary>Checks the moving figures against the pictures and takes them over.</summary>
public sealed class SkeletonStep : IContentStep
{
    private static readonly string[] SIDES = ["Left", "Right"];

    public string Folder => "skeletons";

    public IReadOnlyList<string> Sources => ["skeletons", "art", ContentTables.FOLDER];

    public IEnumerable<BuiltFile> Plan(ContentTree content)
    {
        CheckDecorations(content);
        var pictures = PicturesOf(PictureLibrary.Read(content).Drawings.Keys);
        return content.Files("skeletons", "*.json").Select(file =>
        {
            try
            {
                SkeletonReader.Read(Path.GetFileNameWithoutExtension(file), File.ReadAllText(file), pictures);
            }
            catch (FormatException wrong)
            {
                throw new ContentException(content.NameOf(file), wrong.Message, wrong);
            }

            return BuiltFile.CopyOf(file);
        });
    }

    /// <summary>An index that knows pictures by their names only, which is enough to read a figure.</summary>
    public static PictureIndex PicturesOf(IEnumerable<string> keys)
    {
        var pictures = new PictureIndex();
        var page = new PicturePage("", 1, 1, 1);
        foreach (var key in keys)
            pictures.Add(new Picture(key, page, 0, 0, 1, 1, 0, 0, default, 1));
        return pictures;
    }

    /// <summary>The game loads a moving decoration by its ID and direction, and a missing figure would only be a warning there.</summary>
    private static void CheckDecorations(ContentTree content)
    {
        var faults = new Faults();
        var figures = content.Files("skeletons", "*.json").Select(Path.GetFileNameWithoutExtension).ToHashSet();
        foreach (var decoration in ContentTables.Read(content, faults)["decorations"].Rows.Where(row => row.Flag("Animated")))
        {
            foreach (var side in SIDES.Where(side => decoration["Footprint" + side].Length > 0))
            {
                var key = $"{decoration["ID"]}_{side.ToUpperInvariant()}";
                faults.AddIf(!figures.Contains(key), decoration, $"There is no figure {key}. Add it to content/skeletons.");
            }
        }

        faults.ThrowIfAny();
    }
}
