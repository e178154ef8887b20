namespace Amberlea.ContentBuild;

/// <summary>Takes the fonts over as they are.</summary>
public sealed class FontStep : IContentStep
{
    public string Folder => "fonts";

    public IReadOnlyList<string> Sources => ["fonts"];

    public IEnumerable<BuiltFile> Plan(ContentTree content) => content.Files("fonts", "*.ttf").Select(BuiltFile.CopyOf);
}
