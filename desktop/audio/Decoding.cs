using System.Diagnostics.CodeAnalysis;
using Engine;

namespace Amberlea.Desktop.Audio;

/// <summary>Frames that another thread decodes while the sound card's thread asks whether they are there yet.</summary>
internal sealed class Decoding<T>
{
    private volatile T[]? _samples;

    /// <param name="decode">What it can't read becomes silence and a warning.</param>
    public Decoding(Sound sound, Func<T[]> decode) => End = Task.Run(() =>
    {
        try
        {
            _samples = decode();
        }
        catch (Exception exception) when (exception is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Log.Warning($"The sound {sound.File} can't be played: {exception.Message}");
            _samples = [];
        }
    });

    public Task End { get; }

    /// <param name="samples">Left and right in turn; none when nothing more comes.</param>
    public bool IsReady([NotNullWhen(true)] out T[]? samples) => (samples = _samples) is not null;
}
