using System.Security.Cryptography;

namespace Engine;

/// <summary>
/// A few secret bytes that an installation makes once and can't do without. A copy with a checksum stands beside the file and repairs it.
/// </summary>
public static class LastingFile
{
    /// <summary>The end of a copy's name.</summary>
    public const string COPY = ".copy";

    /// <param name="isUsable">Judges a file whose copy is missing or damaged.</param>
    /// <param name="make">Makes new bytes where nothing usable is left.</param>
    public static byte[] ReadOrMake(string path, Func<byte[], bool> isUsable, Func<byte[]> make)
    {
        var kept = Read(path);
        var copied = Read(path + COPY);
        var content = copied.Length > SHA256.HashSizeInBytes ? copied[..^SHA256.HashSizeInBytes] : [];
        var isCopySound = content.Length > 0 && WithChecksum(content).SequenceEqual(copied);
        if (!isCopySound)
            content = isUsable(kept) ? kept : make();
        if (!content.SequenceEqual(kept))
            SafeFile.Write(path, content, isSecret: true);
        if (!isCopySound)
            SafeFile.Write(path + COPY, WithChecksum(content), isSecret: true);

        // A folder that was carried to another machine may have lost its rights on the way.
        SafeFile.MakePrivate(path);
        SafeFile.MakePrivate(path + COPY);
        return content;
    }

    private static byte[] Read(string path) => File.Exists(path) ? File.ReadAllBytes(path) : [];

    private static byte[] WithChecksum(byte[] content) => [.. content, .. SHA256.HashData(content)];
}
