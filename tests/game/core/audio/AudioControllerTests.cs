using Amberlea.Tests.Engine;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Data;

namespace Amberlea.Tests.Core.Audio;

public sealed class AudioControllerTests : IDisposable
{
    private const string GARDEN = "event:/Music/Garden";
    private const string RAYS = "event:/SFX/GardenScene/PowerItem_Rays";

    private readonly TestRuntime _game = new();
    private readonly FoundationUserData _settings;
    private readonly EventBus _events = new();
    private readonly AudioController _controller;

    public AudioControllerTests()
    {
        _settings = new(_game.Runtime.Device);
        _controller = new(_settings, _events, _game.Runtime.Audio);
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void A_scene_is_heard_once_the_game_has_started_and_shares_its_music_with_the_next()
    {
        new SceneAudioResolver(
            new() { MusicTrack = GARDEN, AmbienceTrack = "event:/Ambience/Garden", AudioParameters = [new("ZoomLevel", 1)] },
            _controller).Initialize();
        _game.Frame(3);
        Assert.Equal("", Playing());

        _controller.PostGameStarted();
        _game.Frame(150);
        Assert.Equal("event:/Music/Garden event:/Ambience/Garden", Playing());
        Assert.Equal(0.25f, GainOf("event:/Ambience/Garden"), 3);

        var music = _controller.ActiveEvents[GARDEN];
        _controller.StartSceneAudio(new() { MusicTrack = GARDEN, AmbienceTrack = "event:/Ambience/Hive" });
        _controller.StartSceneAudio(new());
        _game.Frame(150);
        Assert.Same(music, _controller.ActiveEvents[GARDEN]);
        Assert.Equal("event:/Music/Garden event:/Ambience/Hive", Playing());

        _controller.PlayMusicEvent("event:/Music/None");
        _game.Frame(150);
        Assert.Equal("event:/Ambience/Hive", Playing());
        Assert.Equal(
            ["Audio Controller Error - eventId ID: (event:/Music/None): The sound bank has nothing of this name.",
                "Unable to play music - Result = InvalidInstance"],
            _game.Lines.Select(l => l.Text));
    }

    [Fact]
    public void Buses_follow_the_settings_and_keep_what_they_were_given()
    {
        _controller.PostGameStarted();
        _controller.Restart();
        _controller.PostGameStarted();
        _controller.PlayMusicEvent(GARDEN);
        _controller.FireAndForget("event:/Stings/Level_Up");
        _settings.AudioVolume.Value = 0.25f;
        _game.Frame();
        Assert.Equal(0.25f, GainOf("event:/Stings/Level_Up"), 3);

        _game.Frame(600);
        foreach (var (given, heard) in new[] { (1.7f, 1), (-0.2f, 0), (0.5f, 0.5f) })
        {
            _settings.MusicVolume.Value = given;
            _game.Frame();
            Assert.Equal(given, _controller.MusicVolume);
            Assert.Equal(heard, GainOf(GARDEN), 3);
        }

        // The stall's piece is started like a sting.
        _controller.FireAndForget("event:/Stings/Event_Open_Panel");
        _game.Frame();
        Assert.Equal(0.5f, GainOf("event:/Stings/Event_Open_Panel"), 3);

        Assert.Throws<ArgumentOutOfRangeException>(() => _controller.SetBusVolume(AudioController.AudioBus.Stingers, 1));
    }

    [Fact]
    public void A_kept_sound_plays_until_its_handle_is_given_back_or_the_game_restarts()
    {
        _controller.PostGameStarted();
        var rays = _controller.NewAudioEventBuilder(RAYS).SetVolume(0.5f).FireAndRetain();
        _game.Frame(600);
        Assert.Equal(0.25f, GainOf(RAYS), 3);

        _controller.StopEvent("unknown");
        _controller.StopEvent(rays);
        _controller.StopEvent(rays);
        _game.Frame(30);
        Assert.Equal("", Playing());

        _controller.NewAudioEventBuilder(RAYS).FireAndRetain();
        _controller.PlayMusicEvent(GARDEN);
        _controller.Restart();
        _game.Frame(150);
        Assert.Equal("", Playing());
        Assert.Empty(_controller.ActiveEvents);
        Assert.False(_controller.InitialiseAsync().IsCompleted);
        Assert.Empty(_game.Lines);
    }

    [Fact]
    public void Every_click_on_a_button_is_heard()
    {
        _events.FireEvent(GlobalEventType.ButtonClicked);
        _game.Frame();
        Assert.Equal("event:/SFX/BasicUI/Button_Generic", Playing());
    }

    private string Playing() => string.Join(' ', _game.Runtime.Audio.Playing.Select(s => s.Path));

    private float GainOf(string path)
    {
        var sounds = _game.Runtime.Audio.Bank.Events[path].Sounds;
        return Assert.Single(_game.Runtime.Audio.Voices.ToArray(), v => sounds.Contains(v.Sound)).Gain;
    }
}
