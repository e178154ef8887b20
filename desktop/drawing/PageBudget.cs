using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;
using Engine;

namespace Amberlea.Desktop;

/// <summary>Says which pages must go when all together take too much memory: the least recently used, but none that is on show.</summary>
internal sealed class PageBudget(long mostBytes)
{
    /// <summary>In frames: a leaf of the book has turned by then, and shows what was read meanwhile.</summary>
    private const int TIME_TO_BE_SHOWN = 120;

    private readonly Dictionary<PicturePage, long> _lastUses = new(ReferenceEqualityComparer.Instance);
    private long _frame;
    private long _bytes;

    public void NextFrame() => _frame++;

    public void Use(PicturePage page)
    {
        CollectionsMarshal.GetValueRefOrAddDefault(_lastUses, page, out var isKnown) = _frame;
        if (!isKnown)
            _bytes += BytesOf(page);
    }

    /// <summary>A page that has just been read stays for a while even if nothing shows it yet.</summary>
    public void Await(PicturePage page)
    {
        Use(page);
        _lastUses[page] = _frame + TIME_TO_BE_SHOWN;
    }

    /// <summary>Names one page to let go, and forgets it.</summary>
    public bool TryEvict([NotNullWhen(true)] out PicturePage? page)
    {
        page = null;
        if (_bytes <= mostBytes)
            return false;

        var oldest = _frame - 1;
        foreach (var (candidate, lastUse) in _lastUses)
        {
            if (lastUse < oldest)
                (page, oldest) = (candidate, lastUse);
        }

        if (page is null)
            return false;

        _lastUses.Remove(page);
        _bytes -= BytesOf(page);
        return true;
    }

    /// <summary>Four for each pixel, and a third more for the mip levels.</summary>
    private static long BytesOf(PicturePage page) => 4L * page.Width * page.Height * 4 / 3;
}
