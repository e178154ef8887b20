using System.Runtime.InteropServices;

namespace Amberlea.Desktop;

/// <summary>The framework keeps the screen awake and unlocked, as for a film. This game stands open all day.</summary>
internal static unsafe partial class ScreenSaver
{
    private const int X11 = 2;

    public static void Allow(nint window)
    {
        EnableScreenSaver();

        // On a Linux desktop without a service for this, the library has told the X server itself, and never takes that back.
        var info = new WindowInfo { Major = 2 };
        if (GetWindowInfo(window, ref info) != 0
            && info.System == X11
            && NativeLibrary.TryLoad("libXss.so.1", out var library)
            && NativeLibrary.TryGetExport(library, "XScreenSaverSuspend", out var suspend))
            ((delegate* unmanaged[Cdecl]<nint, int, void>)suspend)(info.Display, 0);
    }

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_EnableScreenSaver")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial void EnableScreenSaver();

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_GetWindowWMInfo")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial int GetWindowInfo(nint window, ref WindowInfo info);

    [StructLayout(LayoutKind.Explicit, Size = 72)]
    private struct WindowInfo
    {
        /// <summary>The library's version for which this is laid out.</summary>
        [FieldOffset(0)] public byte Major;
        [FieldOffset(4)] public int System;
        [FieldOffset(8)] public nint Display;
    }
}
