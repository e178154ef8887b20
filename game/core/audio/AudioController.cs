using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Data;
using Quillon.Lists;

namespace Amberlea.Core;

/// <summary>
/// Everything that the game lets the player hear goes through here. A sound that can't be played is a warning, never a fault.
/// </summary>
public sealed class AudioController : IGlobalRestartable
{
    private readonly FoundationUserData _foundationUserData;
    private readonly AudioSystem _audio;
    private readonly List<(ObservableFloat Setting, OnPropertyUpdatedHandler<float> Handler)> _followed = [];
    private TaskCompletionSource _initCompletionSource = new();
    private SoundInstance _musicEvent = SoundInstance.Invalid;
    private SoundInstance _ambienceEvent = SoundInstance.Invalid;

    public AudioController(FoundationUserData foundationUserData, EventBus eventBus, AudioSystem audio)
    {
        (_foundationUserData, _audio) = (foundationUserData, audio);
        eventBus.AddListener(GlobalEventType.ButtonClicked, () => FireAndForget("event:/SFX/BasicUI/Button_Generic"));
    }

    public enum AudioBus
    {
        Music = 0,
        Ambience = 1,
        SFX = 2,
        Stingers = 3,
    }

    /// <summary>Sounds that somebody keeps, by their handle; music and ambience by their event's path.</summary>
    public Dictionary<string, SoundInstance> ActiveEvents { get; } = new(StringComparer.Ordinal);

    /// <summary>The last volume that the bus was given, as it was given.</summary>
    public float MusicVolume { get; set; }

    /// <inheritdoc cref="MusicVolume"/>
    public float AmbientVolume { get; set; }

    /// <inheritdoc cref="MusicVolume"/>
    public float SFXVolume { get; set; }

    /// <summary>The path of the music that plays; empty when there is none.</summary>
    public string MusicTrack => _musicEvent.Path;

    /// <summary>Ends when the game has started. Scenes are silent until then.</summary>
    public Task InitialiseAsync() => _initCompletionSource.Task;

    public void PostGameStarted()
    {
        FollowSettings();
        SetAudioVolumes();
        _initCompletionSource.TrySetResult();
    }

    public void StartSceneAudio(SceneAudioSettings sceneAudioSettings) => StartSceneAudioAsync(sceneAudioSettings).Forget();

    public void PlayMusicEvent(string? eventPath) => PlayTrack(ref _musicEvent, eventPath, "music");

    public void PlayAmbienceEvent(string? eventPath) => PlayTrack(ref _ambienceEvent, eventPath, "ambience");

    public void FireAndForget(string eventPath) => NewAudioEventBuilder(eventPath).FireAndForget();

    public AudioEventBuilder NewAudioEventBuilder(string eventPath) => new(eventPath, this);

    /// <param name="eventGUID">What <see cref="AudioEventBuilder.FireAndRetain"/> gave; anything else is ignored.</param>
    public void StopEvent(string eventGUID)
    {
        if (ActiveEvents.Remove(eventGUID, out var instance))
            End(instance);
    }

    /// <inheritdoc cref="StopEvent"/>
    public void PauseEvent(string eventGUID) => SetPaused(eventGUID, true);

    /// <inheritdoc cref="StopEvent"/>
    public void ResumeEvent(string eventGUID) => SetPaused(eventGUID, false);

    public void SetGlobalParameter(string key, float value)
    {
        var result = _audio.SetParameter(key, value);
        if (result != AudioResult.Ok)
            Log.Warning($"Unable to set parameter ({key}): {result.Message()}");
    }

    /// <summary>Turns a bus up or down, from 0 to 1. The market's piece follows the music, and the stingers the sound effects.</summary>
    public void SetBusVolume(AudioBus audioBus, float volume)
    {
        if (audioBus is not (AudioBus.Music or AudioBus.Ambience or AudioBus.SFX))
            throw new ArgumentOutOfRangeException(nameof(audioBus), audioBus, "This bus has no volume of its own.");

        var result = _audio.SetBusVolume("bus:/" + audioBus, volume);
        if (result != AudioResult.Ok)
        {
            Log.Warning($"AudioGroups do not contain group ID ({audioBus}): {result.Message()}");
            return;
        }

        if (audioBus == AudioBus.Music)
        {
            _audio.SetBusVolume("bus:/Market", volume);
            MusicVolume = volume;
        }
        else if (audioBus == AudioBus.Ambience)
        {
            AmbientVolume = volume;
        }
        else
        {
            _audio.SetBusVolume("bus:/" + AudioBus.Stingers, volume);
            SFXVolume = volume;
        }
    }

    /// <summary>Takes all volumes from the device's settings.</summary>
    public void SetAudioVolumes()
    {
        SetBusVolume(AudioBus.Music, _foundationUserData.MusicVolume.Value);
        SetBusVolume(AudioBus.Ambience, _foundationUserData.AmbienceVolume.Value);
        SetBusVolume(AudioBus.SFX, _foundationUserData.AudioVolume.Value);
    }

    public void Restart()
    {
        foreach (var instance in ActiveEvents.Values)
            End(instance);
        ActiveEvents.Clear();
        End(_musicEvent);
        End(_ambienceEvent);
        (_musicEvent, _ambienceEvent) = (SoundInstance.Invalid, SoundInstance.Invalid);

        // A scene of the old game that still waits stays silent.
        _initCompletionSource.TrySetCanceled();
        _initCompletionSource = new();
    }

    internal SoundInstance Create(string eventPath)
    {
        var result = _audio.Create(eventPath, out var instance);
        if (result != AudioResult.Ok)
            Log.Warning($"Audio Controller Error - eventId ID: ({eventPath}): {result.Message()}");
        return instance;
    }

    private static void End(SoundInstance instance)
    {
        instance.Release();
        instance.Stop();
    }

    private async Task StartSceneAudioAsync(SceneAudioSettings settings)
    {
        await _initCompletionSource.Task;
        PlayMusicEvent(settings.MusicTrack);
        PlayAmbienceEvent(settings.AmbienceTrack);
        foreach (var parameter in settings.AudioParameters)
            SetGlobalParameter(parameter.ParameterName, parameter.ParameterValue);
    }

    private void PlayTrack(ref SoundInstance current, string? eventPath, string kind)
    {
        if (string.IsNullOrEmpty(eventPath) || (current.IsValid && current.Path == eventPath))
            return;

        if (current.IsValid)
        {
            End(current);
            ActiveEvents.Remove(current.Path);
        }

        current = Create(eventPath);
        if (current.IsValid)
            ActiveEvents[eventPath] = current;

        var result = current.Start();
        if (result != AudioResult.Ok)
            Log.Warning($"Unable to play {kind} - Result = {result}");
    }

    private void SetPaused(string eventGUID, bool isPaused)
    {
        if (ActiveEvents.TryGetValue(eventGUID, out var instance) && instance.IsValid)
            instance.IsPaused = isPaused;
    }

    /// <summary>The settings may have been read anew since the last start, with new values to listen to.</summary>
    private void FollowSettings()
    {
        foreach (var (setting, handler) in _followed)
            setting.OnValueUpdated -= handler;
        _followed.Clear();
        Follow(_foundationUserData.AmbienceVolume, AudioBus.Ambience);
        Follow(_foundationUserData.MusicVolume, AudioBus.Music);
        Follow(_foundationUserData.AudioVolume, AudioBus.SFX);
    }

    private void Follow(ObservableFloat setting, AudioBus bus)
    {
        void Handler(float oldValue, float newValue) => SetBusVolume(bus, newValue);
        setting.OnValueUpdated += Handler;
        _followed.Add((setting, Handler));
    }
}
