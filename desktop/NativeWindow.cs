using System.Reflection;
using System.Runtime.InteropServices;

namespace Amberlea.Desktop;

/// <summary>What the window's own library can tell beyond what the framework passes on.</summary>
internal static partial class NativeWindow
{
    private const string LIBRARY = "SDL2";
    private const DllImportSearchPath PLACES = DllImportSearchPath.SafeDirectories | DllImportSearchPath.AssemblyDirectory;
    private const uint MINIMISED = 0x40;

    static NativeWindow() => NativeLibrary.SetDllImportResolver(typeof(NativeWindow).Assembly, Find);

    public static bool IsMinimised(nint window) => (GetWindowFlags(window) & MINIMISED) != 0;

    [LibraryImport(LIBRARY, EntryPoint = "SDL_GetClipboardText")]
    [DefaultDllImportSearchPaths(PLACES)]
    public static partial nint GetClipboardText();

    [LibraryImport(LIBRARY, EntryPoint = "SDL_SetClipboardText", StringMarshalling = StringMarshalling.Utf8)]
    [DefaultDllImportSearchPaths(PLACES)]
    public static partial int SetClipboardText(string text);

    [LibraryImport(LIBRARY, EntryPoint = "SDL_free")]
    [DefaultDllImportSearchPaths(PLACES)]
    public static partial void Free(nint memory);

    [LibraryImport(LIBRARY, EntryPoint = "SDL_GetWindowFlags")]
    [DefaultDllImportSearchPaths(PLACES)]
    private static partial uint GetWindowFlags(nint window);

    /// <summary>The library has another name on every system.</summary>
    private static nint Find(string name, Assembly assembly, DllImportSearchPath? path)
    {
        if (name != LIBRARY)
            return 0;

        var file = OperatingSystem.IsWindows() ? "SDL2.dll" : OperatingSystem.IsMacOS() ? "libSDL2-2.0.0.dylib" : "libSDL2-2.0.so.0";
        return NativeLibrary.Load(file, assembly, path);
    }
}
