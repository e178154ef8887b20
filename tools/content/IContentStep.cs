namespace Amberlea.ContentBuild;

/// <summary>One kind of content: turns sources under <c>content/</c> into files that the game loads.</summary>
public interface IContentStep
{
    /// <summary>
    /// The step's folder under <c>content/built/</c>. Nobody else writes there, and files that are no longer planned are removed.
    /// </summary>
    string Folder { get; }

    /// <summary>
    /// The files and folders under <c>content/</c> that the step reads. While they and this program stay as they are, the step isn't asked
    /// at all.
    /// </summary>
    IReadOnlyList<string> Sources { get; }

    /// <summary>Tells what the step takes from other programs; when that changes, the step is asked again.</summary>
    string Program => "";

    /// <summary>Reads and checks the sources. Throws a <see cref="ContentException"/> that names a wrong file and the reason.</summary>
    IEnumerable<BuiltFile> Plan(ContentTree content);

    /// <summary>Runs when all planned files stand, for what is gathered from them.</summary>
    void Finish(ContentTree content)
    {
    }
}

/// <summary>A file to build. Files are written side by side on all cores, and only when their fingerprint changes.</summary>
/// <param name="Path">Where it goes, relative to the step's folder.</param>
/// <param name="Fingerprint">Tells all that the file is made from: two equal ones mean equal files. See <see cref="Fingerprints"/>.</param>
/// <param name="Write">Writes it to the given full path.</param>
/// <param name="Weight">How long it takes compared with others; the heavy ones begin first.</param>
public sealed record BuiltFile(string Path, string Fingerprint, Action<string> Write, double Weight = 1)
{
    /// <summary>Takes a source over as it is.</summary>
    public static BuiltFile CopyOf(string source) =>
        new(System.IO.Path.GetFileName(source), Fingerprints.OfFile(source), path => File.Copy(source, path, overwrite: true));
}

/// <summary>A source that can't be used. The message begins with the file's name.</summary>
public sealed class ContentException(string file, string reason, Exception? cause = null) : Exception($"{file}: {reason}", cause);
