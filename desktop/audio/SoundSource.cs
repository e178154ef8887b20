namespace Amberlea.Desktop.Audio;

/// <summary>
/// Gives the frames of one sound, one after the other, on the sound card's thread. It never waits: what isn't there yet comes later.
/// </summary>
internal abstract class SoundSource
{
    /// <summary>Nothing more will come.</summary>
    public bool HasEnded { get; protected set; }

    /// <param name="stereo">Left and right in turn.</param>
    /// <returns>How many numbers there were.</returns>
    public abstract int Read(Span<float> stereo);
}
