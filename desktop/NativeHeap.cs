using System.Runtime.InteropServices;

namespace Amberlea.Desktop;

/// <summary>The C library's heap, in which pixels lie on their way to the graphics card, and for good where there is none.</summary>
internal static class NativeHeap
{
    private const int M_TRIM_THRESHOLD = -1;
    private const int M_MMAP_THRESHOLD = -3;

    /// <summary>Below it lie the driver's buffers of each frame, for which new pages would be too slow.</summary>
    private const int LARGE_BLOCK = 3 << 20;
    private const int MOST_SPARE = 32 << 20;

    /// <summary>Left to itself, glibc learns to keep freed blocks of up to 32 MB, and the process grows by 150 MB of them.</summary>
    public static unsafe void GiveLargeBlocksBack()
    {
        if (!NativeLibrary.TryLoad("libc.so.6", out var library) || !NativeLibrary.TryGetExport(library, "mallopt", out var export))
            return;

        var setOption = (delegate* unmanaged[Cdecl]<int, int, int>)export;
        setOption(M_MMAP_THRESHOLD, LARGE_BLOCK);
        setOption(M_TRIM_THRESHOLD, MOST_SPARE);
    }
}
