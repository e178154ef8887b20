/*
 * Reads all cutscene scripts into one DialogueScript, checks it against pictures, skeletons and
 * tables, and plans plain copies only if no fault was found.
 */
using Amberlea.ContentBuild.Checks;
using Amberlea.ContentBuild.Pictures;
using Amberlea.ContentBuild.Tables;
using Amberlea.Cutscenes;
using Engine;

namespace Amberlea.ContentBuild;

/// <summary>Checks the scripts of the cutscenes and takes them over. Their texts go with all others.</summary>
public sealed class ScriptStep : IContentStep
{
    public const string SOURCE = "scripts";

    public string Folder => SOURCE;

    /// <summary>
    /// Only the scripts are copied, but the checks read the others, so a change there must run them
    /// again.
    /// </summary>
    public IReadOnlyList<string> Sources => [SOURCE, "art", "skeletons", ContentTables.FOLDER];

    public string Program => Fingerprints.OfPrograms(typeof(CutsceneController));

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
                // Expects "name: reason" and splits at the first colon and space, because
                // ContentException joins the two again and would otherwise name the file twice.
                var colon = wrong.Message.IndexOf(": ", StringComparison.Ordinal);
                throw new ContentException(wrong.Message[..colon], wrong.Message[(colon + 2)..], wrong);
            }
        }

        return script;
    }

    public IEnumerable<BuiltFile> Plan(ContentTree content)
    {
        var script = Read(content);
        var pictures = SkeletonStep.PicturesOf(PictureLibrary.Read(content).Drawings.Values.SelectMany(d => d.Keys));
        var faults = new Faults();
        ScriptChecks.Run(script, pictures, new(content.Source("skeletons"), pictures), faults);
        ScriptChecks.FindUnwritten(script, ContentTables.Read(content, faults), faults);
        // Both checks gather into the same faults first, so one run reports them together.
        faults.ThrowIfAny();
        return content.Files(SOURCE, "*.txt").Select(BuiltFile.CopyOf);
    }
}
