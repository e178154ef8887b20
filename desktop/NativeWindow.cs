using System.Runtime.InteropServices;

namespace Amberlea.Desktop;

/// <summary>What the window's own library can tell beyond what the framework passes on.</summary>
internal static partial class NativeWindow
{
    private const uint MINIMISED = 0x40;

    /// <summary>A byte each for red, green, blue and how much it covers.</summary>
    private const uint PIXEL_FORMAT = 0x16762004;

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    public delegate int EventWatch(nint data, in MouseButtonEvent happened);

    /// <summary>Without a screen the library draws into the void, unless somebody chose that.</summary>
    public static bool HasScreen =>
        Marshal.PtrToStringUTF8(GetVideoDriver()) is not "offscreen"
            || Environment.GetEnvironmentVariable("SDL_VIDEODRIVER") is { Length: > 0 };

    public static bool IsMinimised(nint window) => (GetWindowFlags(window) & MINIMISED) != 0;

    /// <summary>What task bars and the like leave of the screen on which the window is.</summary>
    public static Area FreeArea(nint window)
    {
        _ = GetDisplayUsableBounds(GetWindowDisplayIndex(window), out var area);
        return area;
    }

    /// <summary>Lets the click that brings the window back to the front also do what it hits.</summary>
    public static void HearFirstClick() => _ = SetHint("SDL_MOUSE_FOCUS_CLICKTHROUGH", "1");

    /// <summary>Gives the window the picture by which the system shows it.</summary>
    public static void SetIcon(nint window, byte[] pixels, int width, int height)
    {
        var icon = CreateSurface(pixels, width, height, 32, 4 * width, PIXEL_FORMAT);
        SetWindowIcon(window, icon);
        FreeSurface(icon);
    }

    /// <summary>Shows a text in a message box of the system and waits until it has been read.</summary>
    /// <returns>False where there is none.</returns>
    public static bool Tell(string title, string text)
    {
        const uint ERROR = 0x10;

        // On Linux the box breaks no lines, and cuts those that are longer than the screen.
        return ShowMessageBox(ERROR, title, text.Replace(". ", ".\n", StringComparison.Ordinal), window: 0) == 0;
    }

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_SetWindowMinimumSize")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    public static partial void SetLeastSize(nint window, int width, int height);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_GetClipboardText")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    public static partial nint GetClipboardText();

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_SetClipboardText", StringMarshalling = StringMarshalling.Utf8)]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    public static partial int SetClipboardText(string text);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_free")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    public static partial void Free(nint memory);

    /// <summary>Calls back for every event of the window as it comes in.</summary>
    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_AddEventWatch")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    public static partial void Watch(EventWatch watch, nint data);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_DelEventWatch")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    public static partial void Unwatch(EventWatch watch, nint data);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_ShowSimpleMessageBox", StringMarshalling = StringMarshalling.Utf8)]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial int ShowMessageBox(uint kind, string title, string text, nint window);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_GetCurrentVideoDriver")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial nint GetVideoDriver();

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_SetHint", StringMarshalling = StringMarshalling.Utf8)]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial int SetHint(string name, string value);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_GetDisplayUsableBounds")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial int GetDisplayUsableBounds(int display, out Area area);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_GetWindowDisplayIndex")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial int GetWindowDisplayIndex(nint window);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_GetWindowFlags")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial uint GetWindowFlags(nint window);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_CreateRGBSurfaceWithFormatFrom")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial nint CreateSurface(byte[] pixels, int width, int height, int depth, int pitch, uint format);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_SetWindowIcon")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial void SetWindowIcon(nint window, nint icon);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_FreeSurface")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial void FreeSurface(nint surface);

    public readonly record struct Area(int X, int Y, int Width, int Height);
}

/// <summary>
/// What the window's library tells of the mouse's place and buttons. Other events begin with the same kind and mean other things after it.
/// </summary>
[StructLayout(LayoutKind.Explicit)]
internal readonly struct MouseButtonEvent
{
    public const uint MOVE = 0x400;
    public const uint DOWN = 0x401;
    public const uint UP = 0x402;

    [FieldOffset(0)] public readonly uint Kind;

    /// <summary>1 left, 2 middle, 3 right.</summary>
    [FieldOffset(16)] public readonly byte Button;
    [FieldOffset(20)] public readonly int X;
    [FieldOffset(24)] public readonly int Y;
}
