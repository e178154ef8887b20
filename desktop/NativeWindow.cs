using System.Runtime.InteropServices;

namespace Amberlea.Desktop;

/// <summary>What the window's own library can tell beyond what the framework passes on.</summary>
internal static partial class NativeWindow
{
    private const uint MINIMISED = 0x40;

    public static bool IsMinimised(nint window) => (GetWindowFlags(window) & MINIMISED) != 0;

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_GetClipboardText")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    public static partial nint GetClipboardText();

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_SetClipboardText", StringMarshalling = StringMarshalling.Utf8)]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    public static partial int SetClipboardText(string text);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_free")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    public static partial void Free(nint memory);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_GetWindowFlags")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial uint GetWindowFlags(nint window);
}
