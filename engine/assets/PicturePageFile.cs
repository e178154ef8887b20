using System.IO.Compression;

namespace Engine;

/// <summary>
/// The pixels of a page: red, green, blue, alpha, multiplied by alpha, row by row from the top; all mip levels after
/// each other, each half the size of the one before, rounded down. Deflated, since that reads faster than any picture format.
/// </summary>
public static class PicturePageFile
{
    public static int SizeOfLevel(int size, int level) => Math.Max(1, size >> level);

    /// <returns>The pixels of each level, the full size first.</returns>
    public static byte[][] Read(PicturePage page)
    {
        using var file = File.OpenRead(page.File);
        using var pixels = new DeflateStream(file, CompressionMode.Decompress);
        var levels = new byte[page.Levels][];
        for (var level = 0; level < levels.Length; level++)
        {
            levels[level] = GC.AllocateUninitializedArray<byte>(4 * SizeOfLevel(page.Width, level) * SizeOfLevel(page.Height, level));
            pixels.ReadExactly(levels[level]);
        }

        return levels;
    }

    public static void Write(string file, IEnumerable<byte[]> levels)
    {
        using var output = File.Create(file);
        using var pixels = new DeflateStream(output, CompressionLevel.Optimal);
        foreach (var level in levels)
            pixels.Write(level);
    }
}
