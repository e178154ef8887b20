using Engine;
using Microsoft.Xna.Framework.Graphics;

namespace Amberlea.Desktop;

/// <summary>
/// Keeps the textures of all atlases. A page of pictures is read beside the frame loop when it's needed, and evicted when
/// others need its room.
/// </summary>
internal sealed class Textures : IDisposable
{
    /// <summary>In bytes. The fullest screen shows about 130 MB, and what is on show stays even beyond it.</summary>
    private const long BUDGET = 140_000_000;

    /// <summary>In frames: the driver lets go of a texture only when the frames that showed it are through.</summary>
    private const int TRIM_DELAY = 4;

    private readonly GraphicsDevice _device;
    private readonly Texture2D _white;
    private readonly Dictionary<PicturePage, Texture2D?> _pages = new(ReferenceEqualityComparer.Instance);
    private readonly PageBudget _budget = new(BUDGET);
    private readonly Dictionary<GlyphAtlas, Texture2D> _glyphs = [];
    private readonly Dictionary<PicturePage, Task<PagePixels>> _loading = new(ReferenceEqualityComparer.Instance);
    private int _framesUntilTrim;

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
        foreach (var page in _loading.Keys)
            _budget.Use(page);
        _budget.NextFrame();
        while (_budget.TryEvict(out var unused))
        {
            _pages.Remove(unused, out var texture);
            texture?.Dispose();
            _framesUntilTrim = TRIM_DELAY;
        }

        if (_loading.Count > 0)
            TakeInPages();
        else if (_framesUntilTrim > 0 && --_framesUntilTrim == 0)
            NativeHeap.Trim();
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
            if (!pixels.IsCompletedSuccessfully)
            {
                Log.Warning($"The pictures in {page.File} can't be read: {pixels.Exception?.InnerException?.Message}");
                continue;
            }

#pragma warning disable VSTHRD002 // The task has ended.
            using var read = pixels.Result;
#pragma warning restore VSTHRD002
            _pages[page] = read.Upload(_device);
            _budget.Await(page);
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
            return _pages[page] = Missing(page);

        _loading.Add(page, PagePixels.ReadAsync(page));
        return null;
    }

    /// <summary>Soft grey squares, which nobody mistakes for a drawing of ours.</summary>
    private Texture2D Missing(PicturePage page)
    {
        const int SQUARE = 16;
        var texture = new Texture2D(_device, page.Width, page.Height);
        texture.SetData(Enumerable.Range(0, page.Width * page.Height)
            .Select(i => ((i % page.Width / SQUARE) + (i / page.Width / SQUARE)) % 2 == 0 ? 0xA0828282 : 0xA05A5A5A).ToArray());
        return texture;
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
