using System.Runtime.InteropServices;

namespace Amberlea.Desktop;

/// <summary>
/// The heap of the C library, in which pixels lie on their way to the graphics card, and for good where there is none.
/// Left to itself, glibc keeps hundreds of megabytes of freed pages of pictures; on other systems nothing happens here.
/// </summary>
internal static unsafe class NativeHeap
{
    private const int M_TRIM_THRESHOLD = -1;
    private const int M_MMAP_THRESHOLD = -3;

    /// <summary>Below it lie the driver's buffers of each frame, which would be too slow as fresh mappings.</summary>
    private const int LARGE_BLOCK = 1 << 20;
    private const int MOST_SPARE = 16 << 20;

    /// <summary>From now on large blocks go back to the system as soon as they are freed.</summary>
    public static void KeepNoLargeBlocks()
    {
        var setOption = (delegate* unmanaged[Cdecl]<int, int, int>)Find("mallopt");
        if (setOption is null)
            return;

        setOption(M_MMAP_THRESHOLD, LARGE_BLOCK);
        setOption(M_TRIM_THRESHOLD, MOST_SPARE);
    }

    /// <summary>Gives back what lies free between the small blocks.</summary>
    public static void Trim()
    {
        var trim = (delegate* unmanaged[Cdecl]<nuint, int>)Find("malloc_trim");
        if (trim is not null)
            trim(0);
    }

    private static nint Find(string function) =>
        OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libc.so.6", out var library)
            && NativeLibrary.TryGetExport(library, function, out var address) ? address : 0;
}
