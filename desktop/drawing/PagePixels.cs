using System.Buffers;
using System.Runtime.InteropServices;
using Engine;
using Microsoft.Xna.Framework.Graphics;

namespace Amberlea.Desktop;

/// <summary>
/// The pixels of a page between its file and the graphics card. They lie outside the managed heap, which would keep the
/// room of such large arrays long after they have served.
/// </summary>
internal sealed unsafe class PagePixels : IDisposable
{
    /// <summary>In bytes: so much is carried at once.</summary>
    private const int STRIP = 1 << 20;

    private readonly PicturePage _page;
    private readonly int _length;
    private readonly List<byte[]> _smallLevels = [];
    private byte* _memory;

    private PagePixels(PicturePage page)
    {
        _page = page;
        _length = Enumerable.Range(0, page.Levels).Sum(level => 4 * SizeOf(level).Width * SizeOf(level).Height);
        _memory = (byte*)NativeMemory.Alloc((nuint)_length);
    }

    private Span<byte> Pixels => _memory is null ? throw new ObjectDisposedException(nameof(PagePixels)) : new(_memory, _length);

    public static Task<PagePixels> ReadAsync(PicturePage page)
    {
        // Allocated here: the heaps that the C library keeps for other threads are never trimmed to the end.
        var pixels = new PagePixels(page);
        return Task.Run(pixels.Fill);
    }

    public Texture2D Upload(GraphicsDevice device)
    {
        var texture = new Texture2D(device, _page.Width, _page.Height, mipmap: _page.Levels > 1, SurfaceFormat.Color);
        var rest = Pixels;
        for (var level = 0; level < _page.Levels; level++)
            UploadLevel(texture, level, ref rest);
        foreach (var (i, pixels) in _smallLevels.Index())
            texture.SetData(_page.Levels + i, rect: null, pixels, 0, pixels.Length);
        return texture;
    }

    public void Dispose()
    {
        NativeMemory.Free(_memory);
        _memory = null;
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

    private PagePixels Fill()
    {
        try
        {
            using var file = PicturePageFile.OpenPixels(_page);
            file.ReadExactly(Pixels);
            AddSmallLevels();
            return this;
        }
        catch
        {
            Dispose();
            throw;
        }
    }

    private (int Width, int Height) SizeOf(int level) =>
        (PicturePageFile.SizeOfLevel(_page.Width, level), PicturePageFile.SizeOfLevel(_page.Height, level));

    private void UploadLevel(Texture2D texture, int level, ref Span<byte> rest)
    {
        var (width, height) = SizeOf(level);
        var strip = ArrayPool<byte>.Shared.Rent(STRIP);
        for (var top = 0; top < height;)
        {
            var rows = Math.Min(STRIP / (4 * width), height - top);
            var length = 4 * width * rows;
            rest[..length].CopyTo(strip);
            texture.SetData(level, new(0, top, width, rows), strip, 0, length);
            rest = rest[length..];
            top += rows;
        }

        ArrayPool<byte>.Shared.Return(strip);
    }

    /// <summary>The file ends at an eighth of the size; what shrinks to nothing needs the rest, too.</summary>
    private void AddSmallLevels()
    {
        if (_page.Levels == 1)
            return;

        var last = SizeOf(_page.Levels - 1);
        var pixels = Pixels[^(4 * last.Width * last.Height)..].ToArray();
        for (var level = _page.Levels - 1; SizeOf(level) != (1, 1); level++)
            _smallLevels.Add(pixels = Halve(pixels, SizeOf(level).Width, SizeOf(level).Height));
    }
}
