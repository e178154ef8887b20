using System.IO.Compression;
using System.Text;

namespace Engine;

/// <summary>
/// A page as a file: its own lines of the index, then its pixels. These are red, green, blue, alpha, multiplied by alpha,
/// row by row from the top; all mip levels after each other, each half the size of the one before, rounded down. They are
/// deflated, since that reads faster than any picture format.
/// </summary>
public static class PicturePageFile
{
    public static int SizeOfLevel(int size, int level) => Math.Max(1, size >> level);

    /// <returns>The pixels of each level, the full size first.</returns>
    public static byte[][] Read(PicturePage page)
    {
        using var pixels = OpenPixels(page);
        var levels = new byte[page.Levels][];
        for (var level = 0; level < levels.Length; level++)
        {
            levels[level] = GC.AllocateUninitializedArray<byte>(4 * SizeOfLevel(page.Width, level) * SizeOfLevel(page.Height, level));
            pixels.ReadExactly(levels[level]);
        }

        return levels;
    }

    /// <returns>The pixels of all levels, one after the other.</returns>
    public static Stream OpenPixels(PicturePage page)
    {
        var file = File.OpenRead(page.File);
        _ = ReadLines(file);
        return new DeflateStream(file, CompressionMode.Decompress);
    }

    /// <summary>Reads only the page's lines of the index.</summary>
    public static string ReadLines(string file)
    {
        using var input = File.OpenRead(file);
        return ReadLines(input);
    }

    public static void Write(string file, string lines, IEnumerable<byte[]> levels)
    {
        using var output = File.Create(file);
        using (var head = new BinaryWriter(output, Encoding.UTF8, leaveOpen: true))
            head.Write(lines);
        using var pixels = new DeflateStream(output, CompressionLevel.Optimal);
        foreach (var level in levels)
            pixels.Write(level);
    }

    private static string ReadLines(FileStream input)
    {
        using var head = new BinaryReader(input, Encoding.UTF8, leaveOpen: true);
        return head.ReadString();
    }
}
