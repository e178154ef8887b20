namespace Engine;

/// <summary>One sound as it should be heard now.</summary>
/// <param name="Id">Stays the same while the sound lasts; a new one begins at the sound's start.</param>
/// <param name="Gain">1 plays the file as it is.</param>
/// <param name="Pan">-1 is left, 1 is right.</param>
/// <param name="Pitch">2 plays twice as fast, an octave higher.</param>
/// <param name="From">The second of the sound at which it began.</param>
public readonly record struct Voice(
    int Id, Sound Sound, bool IsLoop, bool IsPaused, float Gain, float Pan = 0, float Pitch = 1, double From = 0);

/// <summary>Turns voices into something audible.</summary>
public interface IAudioOutput
{
    /// <summary>
    /// Tells all voices of this moment, every frame. Changes of gain are smoothed. A loop that is no longer listed ends;
    /// any other voice plays out, unless its last gain was 0.
    /// </summary>
    void Play(ReadOnlySpan<Voice> voices);
}
