using Engine;
using Microsoft.Xna.Framework.Graphics;

namespace Amberlea.Desktop;

/// <summary>
/// Keeps the textures of all atlases. A page of pictures is read beside the frame loop when it's needed, and evicted when
/// others need its room.
/// </summary>
internal sealed class Textures : IDisposable
{
    /// <summary>In bytes. Any two screens fit in, so that going back and forth reads nothing again.</summary>
    private const long BUDGET = 160_000_000;

    private readonly GraphicsDevice _device;
    private readonly Texture2D _white;
    private readonly Dictionary<PicturePage, Texture2D?> _pages = new(ReferenceEqualityComparer.Instance);
    private readonly PageBudget _budget = new(BUDGET);
    private readonly Dictionary<GlyphAtlas, Texture2D> _glyphs = [];
    private readonly Dictionary<PicturePage, Task<byte[][]>> _loading = new(ReferenceEqualityComparer.Instance);

    public Textures(GraphicsDevice device)
    {
        _device = device;
        _white = new(device, 1, 1);
        _white.SetData(new[] { uint.MaxValue });
    }

    /// <summary>Some picture that was asked for isn't there yet.</summary>
    public bool IsLoading => _loading.Count > 0;

    /// <summary>Whether every texture of a list is there. What is missing begins to load.</summary>
    public bool IsReady(DrawList list)
    {
        var isReady = true;
        foreach (ref readonly var piece in list.Pieces)
            isReady &= Of(piece.Atlas) is not null || piece.Atlas is not PicturePage page || !_loading.ContainsKey(page);
        return isReady;
    }

    /// <summary>Begins to load a page; ends when it can be drawn.</summary>
    public Task LoadAsync(PicturePage page)
    {
        _ = Of(page);
        return _loading.TryGetValue(page, out var pixels) ? pixels : Task.CompletedTask;
    }

    /// <summary>The texture of an atlas; nothing while it loads.</summary>
    public Texture2D? Of(IAtlas? atlas) => atlas switch
    {
        null => _white,
        PicturePage page => Page(page),
        GlyphAtlas glyphs => Glyphs(glyphs),
        _ => throw new NotSupportedException($"There is no texture for a {atlas.GetType().Name}."),
    };

    /// <summary>Once a frame: makes room, and takes in the pages that were read since the last one.</summary>
    public void Step()
    {
        _budget.NextFrame();
        while (_budget.TryEvict(out var unused))
        {
            _loading.Remove(unused);
            _pages.Remove(unused, out var texture);
            texture?.Dispose();
        }

        if (_loading.Count > 0)
            TakeInPages();
    }

    public void Dispose()
    {
        _white.Dispose();
        foreach (var texture in _pages.Values)
            texture?.Dispose();
        foreach (var texture in _glyphs.Values)
            texture.Dispose();
    }

    private void TakeInPages()
    {
        foreach (var (page, pixels) in _loading.Where(l => l.Value.IsCompleted).ToArray())
        {
            _loading.Remove(page);
            if (pixels.IsCompletedSuccessfully)
                _pages[page] = Upload(page, pixels.Result);
            else
                Log.Warning($"The pictures in {page.File} can't be read: {pixels.Exception?.InnerException?.Message}");
        }
    }

    private Texture2D? Page(PicturePage page)
    {
        _budget.Use(page);
        return _pages.TryGetValue(page, out var texture) ? texture : Load(page);
    }

    private Texture2D? Load(PicturePage page)
    {
        _pages.Add(page, null);
        if (page == PictureIndex.Missing.Page)
            return _pages[page] = Upload(page, [MissingPixels(page)]);

        _loading.Add(page, Task.Run(() => PicturePageFile.Read(page)));
        return null;
    }

    /// <summary>Soft grey squares, which nobody mistakes for a drawing of ours.</summary>
    private static byte[] MissingPixels(PicturePage page) =>
        [.. Enumerable.Range(0, page.Width * page.Height * 4).Select(i => (byte)(i % 4 == 3 ? 160 : ((i / 4 % page.Width / 16) + (i / 4 / page.Width / 16)) % 2 == 0 ? 130 : 90))];

    private Texture2D Upload(PicturePage page, byte[][] levels)
    {
        var texture = new Texture2D(_device, page.Width, page.Height, levels.Length > 1, SurfaceFormat.Color);
        var pixels = levels[0];
        for (var level = 0; level < texture.LevelCount; level++)
        {
            // The file ends at an eighth of the size; what shrinks to nothing needs the rest, too.
            pixels = level < levels.Length ? levels[level] : Halve(pixels, PicturePageFile.SizeOfLevel(page.Width, level - 1), PicturePageFile.SizeOfLevel(page.Height, level - 1));
            texture.SetData(level, null, pixels, 0, pixels.Length);
        }

        return texture;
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

    private Texture2D Glyphs(GlyphAtlas atlas)
    {
        if (!_glyphs.TryGetValue(atlas, out var texture))
        {
            foreach (var gone in _glyphs.Keys.Where(s => s.IsGone).ToArray())
            {
                _glyphs[gone].Dispose();
                _glyphs.Remove(gone);
            }

            _glyphs.Add(atlas, texture = new(_device, atlas.Width, atlas.Height));
        }

        if (atlas.HasNew)
            Fill(texture, atlas);
        return texture;
    }

    /// <summary>Stands apart, so that a frame without new glyphs takes no memory.</summary>
    private static void Fill(Texture2D texture, GlyphAtlas atlas) =>
        atlas.TakeNew((x, y, width, height, pixels) => texture.SetData(0, new(x, y, width, height), pixels, 0, pixels.Length));
}
