using System.Buffers;
using System.IO.MemoryMappedFiles;
using Engine;
using Microsoft.Xna.Framework.Graphics;

namespace Amberlea.Desktop;

/// <summary>
/// The pixels of a page between its file and the graphics card. They lie outside the managed heap, which would keep the
/// room of such large arrays long after they have served.
/// </summary>
internal sealed class PagePixels : IDisposable
{
    /// <summary>In bytes: so much is carried at once.</summary>
    private const int STRIP = 1 << 20;

    private readonly PicturePage _page;
    private readonly long _length;
    private readonly MemoryMappedFile _memory;
    private readonly Stream _pixels;

    private PagePixels(PicturePage page)
    {
        _page = page;
        _length = Enumerable.Range(0, page.Levels).Sum(level => 4L * SizeOf(level).Width * SizeOf(level).Height);
        _memory = MemoryMappedFile.CreateNew(mapName: null, _length);
        _pixels = _memory.CreateViewStream();
    }

    public static PagePixels Read(PicturePage page)
    {
        using var file = PicturePageFile.OpenPixels(page);
        var read = new PagePixels(page);
        file.CopyTo(read._pixels);
        return read._pixels.Position == read._length ? read : throw new EndOfStreamException("The file is cut off.");
    }

    public Texture2D Upload(GraphicsDevice device)
    {
        var texture = new Texture2D(device, _page.Width, _page.Height, mipmap: _page.Levels > 1, SurfaceFormat.Color);
        _pixels.Position = 0;
        for (var level = 0; level < _page.Levels; level++)
            UploadLevel(texture, level);
        if (texture.LevelCount > _page.Levels)
            AddSmallLevels(texture);
        return texture;
    }

    public void Dispose()
    {
        _pixels.Dispose();
        _memory.Dispose();
    }

    private static byte[] Halve(byte[] pixels, int width, int height)
    {
        var (halfWidth, halfHeight) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
        var half = new byte[4 * halfWidth * halfHeight];
        for (var i = 0; i < half.Length; i++)
        {
            var (x, y, channel) = (i / 4 % halfWidth * 2, i / 4 / halfWidth * 2, i % 4);
            var (right, below) = (Math.Min(x + 1, width - 1), Math.Min(y + 1, height - 1));
            half[i] = (byte)((At(x, y) + At(right, y) + At(x, below) + At(right, below) + 2) / 4);

            int At(int column, int row) => pixels[(((row * width) + column) * 4) + channel];
        }

        return half;
    }

    private (int Width, int Height) SizeOf(int level) =>
        (PicturePageFile.SizeOfLevel(_page.Width, level), PicturePageFile.SizeOfLevel(_page.Height, level));

    private void UploadLevel(Texture2D texture, int level)
    {
        var (width, height) = SizeOf(level);
        var strip = ArrayPool<byte>.Shared.Rent(STRIP);
        for (var top = 0; top < height;)
        {
            var rows = Math.Min(STRIP / (4 * width), height - top);
            _pixels.ReadExactly(strip, 0, 4 * width * rows);
            texture.SetData(level, new(0, top, width, rows), strip, 0, 4 * width * rows);
            top += rows;
        }

        ArrayPool<byte>.Shared.Return(strip);
    }

    /// <summary>The file ends at an eighth of the size; what shrinks to nothing needs the rest, too.</summary>
    private void AddSmallLevels(Texture2D texture)
    {
        var last = SizeOf(_page.Levels - 1);
        var pixels = new byte[4 * last.Width * last.Height];
        _pixels.Position = _length - pixels.Length;
        _pixels.ReadExactly(pixels);
        for (var level = _page.Levels; level < texture.LevelCount; level++)
        {
            pixels = Halve(pixels, SizeOf(level - 1).Width, SizeOf(level - 1).Height);
            texture.SetData(level, rect: null, pixels, 0, pixels.Length);
        }
    }
}
