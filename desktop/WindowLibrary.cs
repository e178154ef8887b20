using System.Reflection;
using System.Runtime.InteropServices;

namespace Amberlea.Desktop;

/// <summary>
/// The native library that opens the window, for what the framework doesn't pass on. It has another name on every system.
/// </summary>
internal static class WindowLibrary
{
    public const string NAME = "SDL2";
    public const DllImportSearchPath PLACES = DllImportSearchPath.SafeDirectories | DllImportSearchPath.AssemblyDirectory;

    private static readonly string[] FILES = ["SDL2.dll", "libSDL2-2.0.so.0", "libSDL2-2.0.0.dylib"];

    /// <summary>Once, before anything calls it.</summary>
    public static void Find() => NativeLibrary.SetDllImportResolver(typeof(WindowLibrary).Assembly, Find);

    private static nint Find(string name, Assembly assembly, DllImportSearchPath? path)
    {
        if (name == NAME)
            foreach (var file in FILES)
                if (NativeLibrary.TryLoad(file, assembly, path, out var library))
                    return library;
        return 0;
    }
}
