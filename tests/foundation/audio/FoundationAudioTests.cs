using Amberlea.Tests.Engine;
using Corvane.Keystrand.Audio;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Data;
using static Corvane.Keystrand.Audio.AudioTools;

namespace Amberlea.Tests.Foundation.Audio;

public sealed class FoundationAudioTests : IDisposable
{
    private const string TAP = "SFX/BasicUI/Button_Generic_1";
    private const string LONG = "SFX/GardenScene/PowerItem_Rays";

    private readonly TestRuntime _game = new();
    private readonly FoundationUserData _settings;
    private readonly FoundationAudioNative _audio;

    public FoundationAudioTests()
    {
        _settings = new(_game.Runtime.Device);
        var master = new AudioMixerGroup("Master", "MasterVolume");
        var scene = _game.Load(
            s => s.Add("Audio").Add(new FoundationAudioNative
            {
                Mixer = new(
                    master,
                    new("Music", "MusicVolume", master),
                    new("Ambience", "AmbienceVolume", master),
                    new("SFX", "SFXVolume", master)),
            }),
            b => b.Instance(_settings));
        _audio = scene.Roots[0].Get<FoundationAudioNative>()!;
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void The_same_effect_plays_once_a_frame_and_ten_different_ones_at_a_time()
    {
        _audio.PlayAudioEvents([TAP, TAP]);
        _game.Frame(3);
        Assert.Equal(1, Heard());

        for (var i = 0; i < 10; i++)
        {
            _audio.PlayAudioEvent(LONG);
            _game.Frame();
        }

        _game.Frame(3);
        Assert.Equal(10, Heard());
        Assert.Equal(
            "WARNING Audio Controller No SFX audioSources Available! _sfxAudioSources.Count = '10'", Assert.Single(_game.Lines).Text);

        _game.Frame(400);
        Assert.Equal(0, Heard());
    }

    [Fact]
    public void Whatever_waits_loads_or_plays_can_be_stopped()
    {
        var stopped = new List<string>();
        CustomAudioEventData[] events =
        [
            new() { AudioID = TAP, GUID = "waiting", Delay = 1, PreCallback = () => stopped.Add("waiting began") },
            new() { AudioID = TAP, GUID = "also waiting", Delay = 2, PreCallback = () => stopped.Add("also waiting began") },
            new() { AudioID = LONG, GUID = "playing", FadeInAndOut = true, PostCallback = () => stopped.Add("playing") },
        ];
        _audio.PlayCustomAudioEvents(events);
        _audio.PlayMusic(LONG);
        _audio.StopMusic();
        _game.Frame(110);
        Assert.True(_audio.IsEventCurrentlyPlaying("playing"));
        Assert.Equal(1, Heard());

        foreach (var data in events)
            _audio.StopEvent(data.GUID!);
        _game.Frame(30);
        Assert.InRange(_game.Runtime.Audio.Voices[0].Gain, 0.3f, 0.7f);
        _game.Frame(150);
        Assert.Equal(["waiting began", "playing"], stopped);
        Assert.Equal(0, Heard());
    }

    [Fact]
    public void Music_goes_from_track_to_track_until_it_is_stopped()
    {
        _audio.PlayMusic(LONG);
        _game.Frame(200);
        Assert.Equal(1, Heard());
        _game.Frame(130);
        Assert.Equal(2, Heard());
        _game.Frame(60);
        Assert.Equal(1, Heard());

        _audio.PauseEvent(_audio.GetMusicAudioGuid!);
        _game.Frame(600);
        Assert.False(_audio.IsEventCurrentlyPlaying(_audio.GetMusicAudioGuid!));
        _audio.ResumeEvent(_audio.GetMusicAudioGuid!);
        _game.Frame();
        Assert.True(_audio.IsEventCurrentlyPlaying(_audio.GetMusicAudioGuid!));

        _audio.StopMusic();
        _game.Frame(70);
        Assert.Equal(0, Heard());
    }

    [Fact]
    public void A_loop_that_is_started_twice_can_still_be_stopped()
    {
        var rain = new CustomAudioEventData { AudioID = LONG, GUID = "rain", Loop = true };
        for (var start = 0; start < 2; start++)
        {
            _audio.PlayCustomAudioEvent(rain);
            _game.Frame(30);
        }

        Assert.True(_audio.IsEventCurrentlyPlaying("rain"));
        _audio.StopEvent("rain");
        _game.Frame(400);
        Assert.Equal(0, Heard());
    }

    [Fact]
    public void Volumes_come_from_the_settings_and_are_remembered_by_the_device()
    {
        _audio.AssignOnValueChangedFunctions();
        _settings.AudioVolume.Value = 0;
        Assert.Equal(-80, _audio.GetTargetBusVolume(AudioGroup.SFX));
        _settings.AudioVolume.Value = 0.25f;
        Assert.Equal(-12.04f, _audio.GetTargetBusVolume(AudioGroup.SFX), 2);

        _audio.PlayAudioEvent(TAP);
        _game.Frame(3);
        Assert.Equal(0.25f, _game.Runtime.Audio.Voices[0].Gain, 3);
        _audio.MuteAudio(fadeOut: true);
        _audio.PlayAudioEvent(LONG);
        _game.Frame(90);
        Assert.Equal(-40, _audio.Mixer.GetParameter("MasterVolume")!.Value, 0.5f);

        _audio.SFXVolume = 1;
        _audio.LoadLocalAudioData();
        Assert.Equal(0.25f, _audio.SFXVolume);
    }

    [Fact]
    public void A_game_with_other_sounds_still_keeps_the_volumes()
    {
        var silent = _game.Load(s => s.Add("Audio").Add<FoundationAudioMiddleware>(), b => b.Instance(_settings)).Roots[0]
            .Get<FoundationAudioMiddleware>()!;
        silent.AssignOnValueChangedFunctions();
        silent.PlayMusic(LONG);
        _settings.MusicVolume.Value = 0.25f;
        _game.Frame(3);
        Assert.Equal(
            (0, 0.25f, "0.25"), (Heard(), silent.GetSaveData().MusicVolume, new Preferences(_game.Runtime.Device).Get("MusicVolume")));
    }

    [Fact]
    public void A_click_asks_for_its_sound_and_one_that_is_missing_only_leaves_a_line_in_the_log()
    {
        var events = new EventBus();
        _ = new AudioUIListener(_audio, events);
        events.FireEvent(GlobalEventType.ButtonClicked);
        _game.Frame(3);
        Assert.Equal(
            "WARNING Audio Controller cannot find audio track from addressable ID 'GUI/Button_Activate'", Assert.Single(_game.Lines).Text);
    }

    private int Heard() => _game.Runtime.Audio.Voices.Length;
}
