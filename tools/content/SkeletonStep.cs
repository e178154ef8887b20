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
        var pictures = new PictureIndex();
        var page = new PicturePage("", 1, 1, 1);
        foreach (var key in PictureLibrary.Read(content).Drawings.Keys)
            pictures.Add(new Picture(key, page, 0, 0, 1, 1, 0, 0, default, 1));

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

            return new BuiltFile(Path.GetFileName(file), Fingerprints.OfFile(file), path => File.Copy(file, path, overwrite: true));
        });
    }
}
