using System.Reflection;
using System.Runtime.InteropServices;
using Engine;

namespace Amberlea.Desktop.Audio;

/// <summary>
/// Lets the machine play what the mixer mixes, through the library that also opens the window. It asks for sound on a
/// thread of its own, so a slow frame is never heard. A machine without a sound card stays silent.
/// </summary>
internal sealed partial class SoundCard : IDisposable
{
    private const string LIBRARY = "SDL2";
    private const uint AUDIO = 0x10;
    private const ushort FLOATS = 0x8120;
    private const ushort FRAMES_AT_ONCE = 1024;

    private static readonly string[] FILES = ["SDL2.dll", "libSDL2-2.0.so.0", "libSDL2-2.0.0.dylib"];

    private readonly VoiceMixer _mixer;
    private readonly Callback _callback;
    private readonly float[] _stereo = new float[FRAMES_AT_ONCE * 2];
    private uint _device;

    static SoundCard() => NativeLibrary.SetDllImportResolver(typeof(SoundCard).Assembly, Find);

    public SoundCard(VoiceMixer mixer, SoundBank bank)
    {
        (_mixer, _callback) = (mixer, Fill);
        if (InitSubSystem(AUDIO) != 0)
        {
            Log.Info($"No sound: {LastError()}");
            return;
        }

        var wanted = new Format { Rate = Sound.RATE, Samples = FLOATS, Channels = 2, Frames = FRAMES_AT_ONCE, Callback = Marshal.GetFunctionPointerForDelegate(_callback) };
        _device = OpenDevice(null, 0, wanted, out _, 0);
        if (_device == 0)
        {
            Log.Info($"No sound: {LastError()}");
            return;
        }

        mixer.HoldAsync(bank).Forget();
        Pause(_device, 0);
    }

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    private delegate void Callback(nint data, nint stream, int bytes);

    public void Dispose()
    {
        if (_device == 0)
            return;

        CloseDevice(_device);
        QuitSubSystem(AUDIO);
        _device = 0;
    }

    private static nint Find(string name, Assembly assembly, DllImportSearchPath? path)
    {
        if (name == LIBRARY)
            foreach (var file in FILES)
                if (NativeLibrary.TryLoad(file, assembly, path, out var library))
                    return library;
        return 0;
    }

    private static string? LastError() => Marshal.PtrToStringUTF8(GetError());

    [LibraryImport(LIBRARY, EntryPoint = "SDL_InitSubSystem")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories | DllImportSearchPath.AssemblyDirectory)]
    private static partial int InitSubSystem(uint systems);

    [LibraryImport(LIBRARY, EntryPoint = "SDL_QuitSubSystem")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories | DllImportSearchPath.AssemblyDirectory)]
    private static partial void QuitSubSystem(uint systems);

    [LibraryImport(LIBRARY, EntryPoint = "SDL_OpenAudioDevice", StringMarshalling = StringMarshalling.Utf8)]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories | DllImportSearchPath.AssemblyDirectory)]
    private static partial uint OpenDevice(string? name, int isCapture, in Format wanted, out Format given, int allowedChanges);

    [LibraryImport(LIBRARY, EntryPoint = "SDL_PauseAudioDevice")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories | DllImportSearchPath.AssemblyDirectory)]
    private static partial void Pause(uint device, int isPaused);

    [LibraryImport(LIBRARY, EntryPoint = "SDL_CloseAudioDevice")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories | DllImportSearchPath.AssemblyDirectory)]
    private static partial void CloseDevice(uint device);

    [LibraryImport(LIBRARY, EntryPoint = "SDL_GetError")]
    [DefaultDllImportSearchPaths(DllImportSearchPath.SafeDirectories | DllImportSearchPath.AssemblyDirectory)]
    private static partial nint GetError();

    private void Fill(nint data, nint stream, int bytes)
    {
        for (var done = 0; done < bytes / sizeof(float);)
        {
            var portion = _stereo.AsSpan(0, Math.Min(_stereo.Length, (bytes / sizeof(float)) - done));
            _mixer.Mix(portion);
            Marshal.Copy(_stereo, 0, stream + (done * sizeof(float)), portion.Length);
            done += portion.Length;
        }
    }

    [StructLayout(LayoutKind.Sequential)]
    private struct Format
    {
        public int Rate;
        public ushort Samples;
        public byte Channels;
        public byte Silence;
        public ushort Frames;
        public ushort Padding;
        public uint Size;
        public nint Callback;
        public nint Data;
    }
}
