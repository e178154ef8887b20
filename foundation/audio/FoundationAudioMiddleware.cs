using static Corvane.Keystrand.Audio.AudioTools;

namespace Corvane.Keystrand.Audio;

/// <summary>
/// For a game whose sounds are played by another system: it only keeps the player's volumes, and every request for a
/// sound passes without one.
/// </summary>
public sealed class FoundationAudioMiddleware : FoundationAudioBase, IAudioController
{
    public void PlayMusic() { }

    public void PlayMusic(string customMusicID) { }

    public void StopMusic() { }

    public void PlayAmbience() { }

    public void PlayAmbience(string customAmbienceID) { }

    public void StopAmbience() { }

    public void PlayAudioEvent(string audioID) { }

    public void PlayAudioEvents(IReadOnlyList<string> audioID) { }

    public void PlayCustomAudioEvent(CustomAudioEventData customAudioData) { }

    public void PlayCustomAudioEvents(IReadOnlyList<CustomAudioEventData> customAudioData) { }

    public void StopEvent(string audioID) { }

    public void PauseEvent(string audioID) { }

    public void ResumeEvent(string audioID) { }

    public override void SetBusVolume(AudioGroup audioBus, float volume) { }

    public void MuteAudio(bool fadeOut) { }

    public void UnmuteAudio(bool fadeIn) { }

    public void CleanUp() { }
}
