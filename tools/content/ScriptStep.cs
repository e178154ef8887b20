using Engine;

namespace Amberlea.ContentBuild;

/// <summary>Checks the scripts of the cutscenes and takes them over. Their texts go with all others.</summary>
public sealed class ScriptStep : IContentStep
{
    public const string SOURCE = "scripts";

    public string Folder => SOURCE;

    public IReadOnlyList<string> Sources => [SOURCE];

    public static DialogueScript Read(ContentTree content)
    {
        var script = new DialogueScript();
        foreach (var file in content.Files(SOURCE, "*.txt"))
        {
            try
            {
                script.Add(content.NameOf(file), File.ReadAllText(file));
            }
            catch (FormatException wrong)
            {
                var colon = wrong.Message.IndexOf(": ", StringComparison.Ordinal);
                throw new ContentException(wrong.Message[..colon], wrong.Message[(colon + 2)..], wrong);
            }
        }

        return script;
    }

    public IEnumerable<BuiltFile> Plan(ContentTree content)
    {
        Read(content);
        return content.Files(SOURCE, "*.txt").Select(file => new BuiltFile(Path.GetFileName(file), Fingerprints.OfFile(file), path => File.Copy(file, path, overwrite: true)));
    }
}
