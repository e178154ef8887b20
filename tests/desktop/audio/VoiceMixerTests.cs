using Amberlea.Desktop.Audio;

namespace Amberlea.Tests.Desktop.Audio;

public sealed class VoiceMixerTests
{
    /// <summary>Milliseconds for the threads that decode. On a crowded machine they may have to wait for a core.</summary>
    private const int PATIENCE = 60_000;

    private static readonly SoundBank BANK = SoundBank.Read(Path.Combine(ContentFolder.Find(), "sounds"));

    private readonly VoiceMixer _mixer = new();
    private readonly float[] _stereo = new float[2048];

    [Theory]
    [InlineData("event:/Ambience/Map")]
    [InlineData("event:/SFX/GardenScene/PowerItem_Rays")]
    public void A_loop_goes_on_without_a_seam(string path)
    {
        var sound = BANK.Events[path].Sounds[0];
        var round = sound.Frames * 2;
        var twice = Read(
            sound.Seconds > 10 ? new StreamedSound(sound, isLoop: true) : new HeldSound(HeldSound.Load(sound), isLoop: true),
            round * 2);
        Assert.True(twice.AsSpan(0, round).SequenceEqual(twice.AsSpan(round)));
        var usualStep = Enumerable.Range(round - 8000, 8000).Max(i => Math.Abs(twice[i] - twice[i - 2]));
        Assert.InRange(Math.Abs(twice[round] - twice[round - 2]), 0, usualStep * 1.05f);
        Assert.True(usualStep > 0);
    }

    [Fact]
    public void A_loop_can_begin_at_a_section_and_comes_round_to_its_start()
    {
        var sound = BANK.Events["event:/Music/Map"].Sounds[0];
        var entry = (int)(sound.Entries[^1] * Sound.RATE);
        var whole = Read(new StreamedSound(sound, isLoop: true), sound.Frames * 2);
        var part = Read(new StreamedSound(sound, isLoop: true, sound.Entries[^1]), (sound.Frames - entry + Sound.RATE) * 2);
        Assert.True(part.AsSpan().SequenceEqual([.. whole.AsSpan(entry * 2), .. whole.AsSpan(0, Sound.RATE * 2)]));
    }

    [Fact]
    public void Music_begins_without_a_click_and_with_its_whole_first_note()
    {
        const int FADE = 300;
        var music = VoiceOf(1, "event:/Music/Map") with { From = 19.344 };
        var source = Read(new StreamedSound(music.Sound, isLoop: true, music.From), _stereo.Length);
        _mixer.Play([music with { Gain = 0.5f }]);
        Assert.True(SpinWait.SpinUntil(() => Mix() > 0, PATIENCE));
        Assert.Equal(0, _stereo[0]);
        Assert.Equal(source.Skip(FADE).Select(x => x * 0.5f), _stereo.Skip(FADE));
    }

    [Fact]
    public void A_forgotten_tap_plays_out_a_forgotten_loop_fades_and_a_paused_one_waits()
    {
        var tap = VoiceOf(1, "event:/SFX/BasicUI/Button_Error");
        var rays = VoiceOf(2, "event:/SFX/GardenScene/PowerItem_Rays");
        _mixer.Play([tap, rays]);
        Assert.True(SpinWait.SpinUntil(() => Mix() > 0, PATIENCE));

        _mixer.Play([tap with { Gain = 0 }]);
        Mix();
        Assert.Equal(0, Mix());

        _mixer.Play([VoiceOf(3, "event:/SFX/BasicUI/Button_Error")]);
        _mixer.Play([]);
        Assert.True(SpinWait.SpinUntil(() => Mix() > 0, PATIENCE));
        for (var i = 0; i < (tap.Sound.Frames / 1024) + 1; i++)
            Mix();
        Assert.Equal(0, Mix());

        _mixer.Play([rays with { Id = 4 }]);
        Assert.True(SpinWait.SpinUntil(() => Mix() > 0, PATIENCE));
        _mixer.Play([rays with { Id = 4, IsPaused = true }]);
        Mix();
        Assert.Equal(0, Mix());
        _mixer.Play([rays with { Id = 4 }]);
        Assert.True(Mix() > 0);
    }

    [Fact]
    public void A_higher_pitch_is_over_sooner_and_pan_leaves_one_side_silent()
    {
        var tap = VoiceOf(1, "event:/SFX/BasicUI/Button_Error");
        _mixer.Play([tap with { Pitch = 2, Pan = -1 }]);
        Assert.True(SpinWait.SpinUntil(() => Mix() > 0, PATIENCE));
        Assert.All(_stereo.Where((_, i) => i % 2 == 1), right => Assert.Equal(0, right));

        var portions = 1;
        while (Mix() > 0)
            portions++;
        Assert.InRange(portions * 1024, tap.Sound.Frames / 2 - 1024, (tap.Sound.Frames / 2) + 2048);
    }

    private static float[] Read(SoundSource source, int length)
    {
        var samples = new float[length];
        for (var at = 0; at < length;)
        {
            var count = 0;
            var wanted = Math.Min(4000, length - at);
            Assert.True(SpinWait.SpinUntil(() => (count = source.Read(samples.AsSpan(at, wanted))) > 0, PATIENCE));
            at += count;
        }

        return samples;
    }

    private static Voice VoiceOf(int id, string path) => new(id, BANK.Events[path].Sounds[0], BANK.Events[path].IsLoop, false, 1);

    private float Mix()
    {
        _mixer.Mix(_stereo);
        return _stereo.Max(Math.Abs);
    }
}
