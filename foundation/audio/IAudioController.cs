namespace Corvane.Keystrand.Audio;

/// <summary>Plays music, ambience and effects by the ids of their sounds. What plays is known by a handle.</summary>
public interface IAudioController
{
    /// <summary>Plays the tracks that the game has by default.</summary>
    void PlayMusic();

    void PlayMusic(string customMusicID);

    void StopMusic();

    /// <inheritdoc cref="PlayMusic()"/>
    void PlayAmbience();

    void PlayAmbience(string customAmbienceID);

    void StopAmbience();

    void PlayAudioEvent(string audioID);

    /// <summary>Plays each of them as a sound of its own.</summary>
    void PlayAudioEvents(IReadOnlyList<string> audioID);

    void PlayCustomAudioEvent(AudioTools.CustomAudioEventData customAudioData);

    void PlayCustomAudioEvents(IReadOnlyList<AudioTools.CustomAudioEventData> customAudioData);

    void StopEvent(string audioID);

    void PauseEvent(string audioID);

    void ResumeEvent(string audioID);

    /// <param name="volume">In decibels.</param>
    void SetBusVolume(AudioTools.AudioGroup audioBus, float volume);

    /// <summary>Follows the volumes in the device's settings from now on.</summary>
    void AssignOnValueChangedFunctions();

    void MuteAudio(bool fadeOut);

    void UnmuteAudio(bool fadeIn);

    /// <summary>Stops everything that plays.</summary>
    void CleanUp();
}
