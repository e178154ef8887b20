using Engine;
using static Corvane.Keystrand.Audio.AudioTools;

namespace Corvane.Keystrand.Audio;

/// <summary>
/// Plays sounds on a fixed number of audio sources. A looping event plays one sound after the other, each fading into the
/// next; so music is a list of tracks that never ends.
/// </summary>
public sealed class FoundationAudioNative : FoundationAudioBase, IAudioController
{
    /// <summary>The longest fade of a sound, in seconds.</summary>
    private const float SFX_FADE_IN_OUT_TIME = 1;

    private const float BUS_FADE_SECONDS = 3;
    private const float SEMITONE = 1.05946f;

    private readonly Dictionary<AudioGroup, List<AudioSource>> _sources = [];
    private readonly Dictionary<string, Track> _tracks = new(StringComparer.Ordinal);
    private readonly HashSet<string> _startedThisFrame = new(StringComparer.Ordinal);
    private IAssets _assets = null!;
    private IRandom _looks = null!;
    private bool _isSetUp;

    /// <summary>
    /// Has the groups "Music", "Ambience" and "SFX", and the parameters that <see cref="FoundationAudioBase.GetBusNameAsString"/> names.
    /// </summary>
    public required AudioMixer Mixer { get; init; }

    /// <summary>The handle of the music that runs.</summary>
    public string? GetMusicAudioGuid { get; private set; }

    /// <summary>The handle of the ambience that runs.</summary>
    public string? GetAmbienceAudioGuid { get; private set; }

    [Inject]
    public void Init(IAssets assets) => (_assets, _looks) = (assets, Object.Runtime.Looks);

    public void PlayMusic() => PlayMusic(MusicTracksIDs);

    public void PlayMusic(string customMusicID)
    {
        if (!string.IsNullOrEmpty(customMusicID))
            PlayMusic([customMusicID]);
    }

    public void PlayMusic(IReadOnlyList<string> customMusicIDs)
    {
        if (!IsControllerActive)
            return;

        Setup();
        StopMusic();
        GetMusicAudioGuid = PlayTracks(customMusicIDs, AudioGroup.Music);
    }

    public void StopMusic()
    {
        if (GetMusicAudioGuid is { } guid)
            StopEvent(guid);
        GetMusicAudioGuid = null;
    }

    public void PlayAmbience() => PlayAmbience(AmbienceTracksIDs);

    public void PlayAmbience(string customAmbienceID)
    {
        if (!string.IsNullOrEmpty(customAmbienceID))
            PlayAmbience([customAmbienceID]);
    }

    public void PlayAmbience(IReadOnlyList<string> customAmbienceIDs)
    {
        if (!IsControllerActive)
            return;

        Setup();
        StopAmbience();
        GetAmbienceAudioGuid = PlayTracks(customAmbienceIDs, AudioGroup.Ambience);
    }

    public void StopAmbience()
    {
        if (GetAmbienceAudioGuid is { } guid)
            StopEvent(guid);
        GetAmbienceAudioGuid = null;
    }

    public void PlayAudioEvent(string audioID) => PlayCustomAudioEvent(new() { AudioID = audioID });

    public void PlayAudioEvents(IReadOnlyList<string> audioID)
    {
        foreach (var id in audioID)
            PlayAudioEvent(id);
    }

    public void PlayCustomAudioEvent(CustomAudioEventData customAudioData)
    {
        if (IsControllerActive)
            PlayAsync(customAudioData).Forget();
    }

    public void PlayCustomAudioEvents(IReadOnlyList<CustomAudioEventData> customAudioData)
    {
        foreach (var data in customAudioData)
            PlayCustomAudioEvent(data);
    }

    /// <summary>Lets an event fade out, or keeps it from beginning.</summary>
    public void StopEvent(string audioID)
    {
        if (_tracks.TryGetValue(audioID, out var track))
            track.IsStopped = true;
    }

    public void PauseEvent(string audioID)
    {
        if (!IsEventCurrentlyPlaying(audioID))
            return;

        _tracks[audioID].IsPaused = true;
        _tracks[audioID].Source!.Pause();
    }

    public void ResumeEvent(string audioID)
    {
        if (!_tracks.TryGetValue(audioID, out var track) || !track.IsPaused)
            return;

        track.IsPaused = false;
        track.Source!.Resume();
    }

    /// <param name="volumeOffset">From 0 to 1.</param>
    public void SetEventVolume(string audioGuid, float volumeOffset)
    {
        if (!_tracks.TryGetValue(audioGuid, out var track))
            return;

        track.Data.VolumeOffset = Math.Clamp(volumeOffset, 0, 1);
        if (track.Source is { } source)
            source.Volume = track.Data.VolumeOffset;
    }

    public bool IsEventCurrentlyPlaying(string audioGuid) =>
        _tracks.TryGetValue(audioGuid, out var track) && track.Source is { IsPlaying: true };

    public override void SetBusVolume(AudioGroup audioBus, float volume)
    {
        if (IsControllerActive)
            UpdateMixerParameter(GetBusNameAsString(audioBus), volume);
    }

    public void MuteAudio(bool fadeOut)
    {
        if (fadeOut)
            FadeOutBus(AudioGroup.Master, null);
        else
            SetBusVolume(AudioGroup.Master, BusVolumes.Min);
    }

    public void UnmuteAudio(bool fadeIn)
    {
        if (fadeIn)
            FadeInBus(AudioGroup.Master, null);
        else
            SetBusVolume(AudioGroup.Master, BusVolumes.Max);
    }

    /// <param name="onCompleteAction">Called in the frame after the last step. Effects never fade, and then it isn't called.</param>
    public void FadeOutBus(AudioGroup group, Action? onCompleteAction, float? customFadeOutLevel = null, float? customFadeOutTime = null) =>
        FadeBusAsync(group, customFadeOutLevel ?? BusVolumes.Min, customFadeOutTime ?? BUS_FADE_SECONDS, onCompleteAction).Forget();

    /// <inheritdoc cref="FadeOutBus"/>
    public void FadeInBus(AudioGroup group, Action? onCompleteAction, float? customFadeOutTime = null) =>
        FadeBusAsync(group, GetTargetBusVolume(group), customFadeOutTime ?? BUS_FADE_SECONDS, onCompleteAction).Forget();

    /// <summary>Stops what plays now. A looping event goes on with its next sound.</summary>
    public void CleanUp()
    {
        foreach (var track in _tracks.Values)
            track.Source?.Stop();
    }

    /// <summary>
    /// Makes the audio sources and lets the default ambience begin. Whoever asks for music before the start gets it done then.
    /// </summary>
    public void Setup()
    {
        if (!IsControllerActive || _isSetUp)
            return;

        _isSetUp = true;
        BusVolumes = (SILENCE, 0);
        AddSources("MusicSources", AudioGroup.Music, 2);
        AddSources("AmbienceSources", AudioGroup.Ambience, 10);
        AddSources("SFXSource", AudioGroup.SFX, 10);
        (MusicVolume, AmbientVolume, SFXVolume) = (1, 1, 1);
        LoadLocalAudioData();
        SetBusVolume(AudioGroup.Music, SILENCE);
        SetBusVolume(AudioGroup.Ambience, SILENCE);
        SetBusVolume(AudioGroup.SFX, GetTargetBusVolume(AudioGroup.SFX));
        FadeInBus(AudioGroup.Music, null);
        FadeInBus(AudioGroup.Ambience, null);
        PlayAmbience();
    }

    protected override void OnStart() => Setup();

    protected override void OnAfterFrame() => _startedThisFrame.Clear();

    private void AddSources(string name, AudioGroup group, int count)
    {
        var output = Mixer.Find(group.ToString()) ?? throw new InvalidOperationException($"The mixer has no group \"{group}\".");
        var parent = Object.AddChild(name);
        _sources[group] = [.. Enumerable.Range(0, count).Select(_ => parent.Add(new AudioSource { Volume = 0, Output = output }))];
    }

    private string PlayTracks(IReadOnlyList<string> ids, AudioGroup group)
    {
        var data = new CustomAudioEventData
        {
            AudioIDsList = [.. ids],
            AudioGroup = group,
            Loop = true,
            FadeInAndOut = true,
            GUID = NewGUID(),
        };
        PlayCustomAudioEvent(data);
        return data.GUID;
    }

    private async Task PlayAsync(CustomAudioEventData data)
    {
        if (string.IsNullOrEmpty(data.GUID))
            data.GUID = NewGUID();

        // Without its handle nobody could stop the loop that has it now.
        if (data.Loop)
            StopEvent(data.GUID);
        var track = new Track(data);
        _tracks[data.GUID] = track;
        try
        {
            do
            {
                await WaitForTurn(data);
                if (track.IsStopped || await StartSoundAsync(track) is not { } source)
                    return;

                await NextFrame();
                if (data.Fades)
                    FadeInAsync(track, source).Forget();
                await Until(() => IsEnding(track, source));

                // In a loop the next sound begins while this one leaves.
                track.Source = null;
                var leaving = FadeOutAsync(data, source);
                if (!data.Loop || track.IsStopped)
                {
                    await leaving;
                    return;
                }

                leaving.Forget();
            }
            while (true);
        }
        finally
        {
            if (_tracks.GetValueOrDefault(data.GUID) == track)
                _tracks.Remove(data.GUID);
        }
    }

    private Task WaitForTurn(CustomAudioEventData data)
    {
        var seconds = Math.Abs(data.Delay > 0 ? data.Delay : data.ScattererData?.Delay.Choose(_looks) ?? 0);
        return seconds > 0 ? Seconds(seconds) : Task.CompletedTask;
    }

    /// <returns>The source on which it plays; nothing when it can't.</returns>
    private async Task<AudioSource?> StartSoundAsync(Track track)
    {
        var data = track.Data;
        var id = !string.IsNullOrEmpty(data.AudioID)
            ? data.AudioID
            : data.AudioIDsList.Count > 0 ? data.AudioIDsList[_looks.Below(data.AudioIDsList.Count)] : null;
        if (id is null)
            return null;

        // The same sound twice in a frame would only be louder.
        var key = AudioLocationPrefix + id + AudioLocationPostfix;
        if (!_startedThisFrame.Add(key))
            return null;

        using var clip = _assets.Load<Sound>(key);
        await Await(clip.Done);
        if (clip.Result is null)
        {
            Log.Info($"WARNING Audio Controller cannot find audio track from addressable ID '{data.AudioID}'");
            return null;
        }

        if (track.IsStopped || FreeSource(data.AudioGroup) is not { } source)
            return null;

        source.Volume = data.Fades ? 0 : data.VolumeOffset;
        source.Pitch = MathF.Pow(SEMITONE, data.SemiTonesPitchShift);
        source.Pan = data.ScattererData?.Pan.Choose(_looks) ?? 0;
        source.Clip = clip.Result;
        track.Source = source;
        data.PreCallback?.Invoke();
        source.Play();
        return source;
    }

    private AudioSource? FreeSource(AudioGroup group)
    {
        if (!_sources.TryGetValue(group, out var sources))
        {
            Log.Warning($"WARNING Audio Controller Audio Group '{group}' does not exist");
            return null;
        }

        var free = sources.Find(s => s.Clip is null);
        if (free is null)
        {
            var pool = group switch
            {
                AudioGroup.Music => "_musicAudioSources",
                AudioGroup.Ambience => "_ambienceAudioSources",
                _ => "_sfxAudioSources",
            };
            Log.Warning($"WARNING Audio Controller No {group} audioSources Available! {pool}.Count = '{sources.Count}'");
        }

        return free;
    }

    private static float FadeSecondsOf(AudioSource source) => Math.Clamp((float)source.Clip!.Seconds / 2, 0, SFX_FADE_IN_OUT_TIME);

    private static bool IsEnding(Track track, AudioSource source)
    {
        var fade = track.Data.Fades ? FadeSecondsOf(source) : 0;
        return track.IsStopped || (!track.IsPaused && !source.IsPlaying) || source.Position >= source.Clip!.Seconds - fade;
    }

    private async Task FadeInAsync(Track track, AudioSource source)
    {
        var seconds = FadeSecondsOf(source);
        for (var clock = 0f; clock < seconds && track.Source == source && !track.IsStopped; clock += Object.Runtime.Clock.Delta)
        {
            source.Volume = track.Data.VolumeOffset * clock / seconds;
            await NextFrame();
        }

        if (track.Source == source && !track.IsStopped)
            source.Volume = track.Data.VolumeOffset;
    }

    private async Task FadeOutAsync(CustomAudioEventData data, AudioSource source)
    {
        if (data.Fades)
        {
            var (from, seconds) = (source.Volume, FadeSecondsOf(source));
            for (var clock = 0f; clock < seconds && source.IsPlaying; clock += Object.Runtime.Clock.Delta)
            {
                source.Volume = from * (1 - (clock / seconds));
                await NextFrame();
            }
        }

        source.Clip = null;
        source.Volume = 0;
        data.PostCallback?.Invoke();
    }

    private async Task FadeBusAsync(AudioGroup group, float to, float seconds, Action? onCompleteAction)
    {
        var parameter = GetBusNameAsString(group);
        if (!IsControllerActive || group == AudioGroup.SFX || Mixer.GetParameter(parameter) is not { } from)
            return;

        for (var clock = 0f; clock < seconds;)
        {
            await NextFrame();
            clock += Object.Runtime.Clock.Delta;
            UpdateMixerParameter(parameter, float.Lerp(from, to, Math.Clamp(clock / seconds, 0, 1)));
        }

        await NextFrame();
        onCompleteAction?.Invoke();
    }

    private void UpdateMixerParameter(string parameterName, float value)
    {
        if (!Mixer.SetParameter(parameterName, value))
            Log.Warning($"WARNING Audio Controller could not find mixer group parameter '{parameterName}'");
    }

    /// <summary>An event from its request to its end.</summary>
    private sealed class Track(CustomAudioEventData data)
    {
        public CustomAudioEventData Data { get; } = data;

        /// <summary>Where it sounds now; nothing while it waits, loads or is between two sounds.</summary>
        public AudioSource? Source { get; set; }

        public bool IsPaused { get; set; }

        public bool IsStopped { get; set; }
    }
}
