using System.IO.Compression;

namespace Quillon.Extensions.Managers;

/// <summary>Keeps unpacked bundles, each version in a folder of its own.</summary>
internal sealed class BundleCache(string folder)
{
    private const string UNVERSIONED = "latest";

    public AssetBundle? Find(string id, string? version) =>
        version is not null && Directory.Exists(FolderOf(id, version)) ? AssetBundle.Open(FolderOf(id, version)) : null;

    /// <summary>Unpacks a bundle. A version is either there as a whole or not at all.</summary>
    public AssetBundle Unpack(string id, string? version, Stream archive)
    {
        var target = FolderOf(id, version ?? UNVERSIONED);
        var half = target + ".new";
        Delete(half);
        ZipFile.ExtractToDirectory(archive, half);
        _ = AssetBundle.Open(half); // One that can't be opened isn't kept.
        Delete(target);
        Directory.Move(half, target);
        return AssetBundle.Open(target);
    }

    public bool Clear(string id) => Delete(Path.Combine(folder, Safe(id)));

    public bool Clear() => Delete(folder);

    private static bool Delete(string path)
    {
        try
        {
            if (Directory.Exists(path))
                Directory.Delete(path, recursive: true);
            return true;
        }
        catch (IOException)
        {
            return false;
        }
    }

    /// <summary>Names come from a server: they must not lead out of the folder.</summary>
    private static string Safe(string name) => Uri.EscapeDataString(name) + "_";

    private string FolderOf(string id, string version) => Path.Combine(folder, Safe(id), Safe(version));
}
