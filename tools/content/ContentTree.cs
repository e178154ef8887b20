using System.Security.Cryptography;
using System.Text;

namespace Amberlea.ContentBuild;

/// <summary>The folder <c>content/</c>: its sources, and what is built from them.</summary>
public sealed class ContentTree(string root)
{
    public string Root { get; } = Path.GetFullPath(root);

    public string Built => Path.Combine(Root, "built");

    public string Source(string path) => Path.Combine(Root, path);

    public string Output(IContentStep step, string path = "") => Path.Combine(Built, step.Folder, path);

    /// <summary>All files under a source folder, or the file itself, in a settled order.</summary>
    public IEnumerable<string> Files(string source, string pattern = "*")
    {
        var path = Source(source);
        if (File.Exists(path))
            return [path];

        return Directory.Exists(path)
            ? Directory.EnumerateFiles(path, pattern, SearchOption.AllDirectories).Order(StringComparer.Ordinal)
            : [];
    }

    /// <summary>A source's name as an error message gives it.</summary>
    public string NameOf(string path) => Path.Combine("content", Path.GetRelativePath(Root, path));
}

/// <summary>Short texts that stand for contents.</summary>
public static class Fingerprints
{
    public static string Of(params IEnumerable<string> parts)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var part in parts)
        {
            hash.AppendData(Encoding.UTF8.GetBytes(part));
            hash.AppendData([0]);
        }

        return Convert.ToHexString(hash.GetHashAndReset().AsSpan(0, 12));
    }

    /// <summary>Changes with each build of the libraries that hold these types.</summary>
    public static string OfPrograms(params IEnumerable<Type> types) => string.Join(' ', types.Select(type => type.Module.ModuleVersionId));

    /// <summary>Stands for the embedded code of a folder of this program.</summary>
    public static string OfCode(string folder)
    {
        var program = typeof(Fingerprints).Assembly;
        return Of(program.GetManifestResourceNames().Where(n => n.StartsWith(folder + "/", StringComparison.Ordinal)).Order(StringComparer.Ordinal).Select(name =>
        {
            using var code = new StreamReader(program.GetManifestResourceStream(name)!);
            return code.ReadToEnd();
        }));
    }

    public static string OfFile(string path) => Convert.ToHexString(SHA256.HashData(File.ReadAllBytes(path)).AsSpan(0, 12));
}
