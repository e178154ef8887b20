using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine;

namespace Amberlea.Desktop.Audio;

/// <summary>
/// Lets the machine play what the mixer mixes, through the library that also opens the window. It asks for sound on a
/// thread of its own, so a slow frame is never heard. A machine without a sound card stays silent.
/// </summary>
internal sealed partial class SoundCard : IDisposable
{
    private const uint AUDIO = 0x10;
    private const ushort FLOATS = 0x8120;
    private const ushort FRAMES_AT_ONCE = 1024;
    private const int STOPPED = 0;
    private const float FADE_SECONDS = 0.25f;

    private readonly AudioSystem _audio;
    private readonly VoiceMixer _mixer = new();
    private readonly Callback _callback;
    private readonly float[] _stereo = new float[FRAMES_AT_ONCE * 2];
    private uint _device;
    private volatile bool _isSilent;
    private volatile float _loudness = 1;

    public SoundCard(AudioSystem audio)
    {
        (_audio, _callback) = (audio, Fill);
        HushSystemLibrary();
        if (!TryOpen())
            Log.Info($"No sound: {LastError()}");
    }

    /// <summary>Fades everything out, or in again. Sounds go on unheard, so none is late.</summary>
    public bool IsSilent
    {
        set => _isSilent = value;
    }

    [UnmanagedFunctionPointer(CallingConvention.Cdecl)]
    private delegate void Callback(nint data, nint stream, int bytes);

    /// <summary>Looks for a sound card again if there was none, or if the one that played has gone.</summary>
    public void Recover()
    {
        if (_device != 0 && GetStatus(_device) != STOPPED)
            return;

        Close();
        TryOpen();
    }

    /// <summary>Fades out first: a cut in the middle of a wave is a click.</summary>
    public void Dispose()
    {
        IsSilent = true;
        if (_device != 0)
            SpinWait.SpinUntil(() => _loudness == 0, TimeSpan.FromSeconds(2 * FADE_SECONDS));
        Close();
    }

    /// <summary>On Linux the system's own sound library would write to the terminal that there is no sound card.</summary>
    private static unsafe void HushSystemLibrary()
    {
        if (NativeLibrary.TryLoad("libasound.so.2", out var library)
            && NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var setHandler))
            ((delegate* unmanaged[Cdecl]<delegate* unmanaged[Cdecl]<nint, int, nint, int, nint, void>, int>)setHandler)(&Ignore);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Ignore(nint file, int line, nint function, int error, nint format)
    {
    }

    private static string? LastError() => Marshal.PtrToStringUTF8(GetError());

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_InitSubSystem")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial int InitSubSystem(uint systems);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_QuitSubSystem")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial void QuitSubSystem(uint systems);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_OpenAudioDevice", StringMarshalling = StringMarshalling.Utf8)]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial uint OpenDevice(string? name, int isCapture, in Format wanted, out Format given, int allowedChanges);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_PauseAudioDevice")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial void Pause(uint device, int isPaused);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_GetAudioDeviceStatus")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial int GetStatus(uint device);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_CloseAudioDevice")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial void CloseDevice(uint device);

    [LibraryImport(WindowLibrary.NAME, EntryPoint = "SDL_GetError")]
    [DefaultDllImportSearchPaths(WindowLibrary.PLACES)]
    private static partial nint GetError();

    private void Close()
    {
        if (_device == 0)
            return;

        _audio.Output = null;
        CloseDevice(_device);
        QuitSubSystem(AUDIO);
        _device = 0;
    }

    private bool TryOpen()
    {
        if (InitSubSystem(AUDIO) != 0)
            return false;

        var wanted = new Format
        {
            Rate = Sound.RATE,
            Samples = FLOATS,
            Channels = 2,
            Frames = FRAMES_AT_ONCE,
            Callback = Marshal.GetFunctionPointerForDelegate(_callback),
        };
        _device = OpenDevice(null, 0, wanted, out _, 0);
        if (_device == 0)
        {
            QuitSubSystem(AUDIO);
            return false;
        }

        _audio.Output = _mixer;
        _mixer.HoldAsync(_audio.Bank).Forget();
        Pause(_device, 0);
        return true;
    }

    private void Fill(nint data, nint stream, int bytes)
    {
        const float STEP = 1 / (2 * FADE_SECONDS * Sound.RATE);

        for (var done = 0; done < bytes / sizeof(float);)
        {
            var portion = _stereo.AsSpan(0, Math.Min(_stereo.Length, (bytes / sizeof(float)) - done));
            _mixer.Mix(portion);
            var (loudness, step) = (_loudness, _isSilent ? -STEP : STEP);
            foreach (ref var x in portion)
                x *= loudness = Math.Clamp(loudness + step, 0, 1);
            _loudness = loudness;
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
