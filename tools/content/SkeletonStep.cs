using Amberlea.ContentBuild.Pictures;
using Engine;

namespace Amberlea.ContentBuild;

/// <summary>Checks the moving figures against the pictures and takes them over.</summary>
public sealed class SkeletonStep : IContentStep
{
    public string Folder => "skeletons";

    public IReadOnlyList<string> Sources => ["skeletons", "art"];

    public IEnumerable<BuiltFile> Plan(ContentTree content)
    {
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
}
