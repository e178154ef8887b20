/*
 * Drives an AudioSystem by hand and checks which voices sound, how loud they are and where in
 * their sound they began. The tests share one set of buses, a parameter and events in _audio;
 * xUnit makes a new instance of the class for each test, so nothing that plays is carried over. A
 * test starts sounds through Play, PlayAndWait or PlayOnce, hands time to the system in frames
 * with Wait, then reads Voices through VoiceOf and GainOf.
 */
namespace Amberlea.Tests.Engine.Audio;

public sealed class AudioSystemTests
{
    private const double FRAME = 1 / 60.0;

    /// <summary>
    /// The times and gains asserted below rest on these numbers: Garden can be entered at 0, 20 and
    /// 40 seconds, Map at each whole second up to 59, Level lasts four seconds, and Tap at -30 is
    /// quieter than the -20 the other sounds get. Who changes one has to work out the tests again.
    /// </summary>
    private readonly AudioSystem _audio = new(
        new(
            [new("bus:/Music", 1.2f, 0.5f, 0.4f, true), new("bus:/Ambience", 2, 2, 0, false), new("bus:/SFX", 0.3f, 0, 0, false)],
            [new("ZoomLevel", "bus:/Ambience", 1, 0.5f)],
            [
                Event("Garden", "Music", SoundPick.One, true, 0, Sound("garden", 60) with { Entries = [0, 20, 40] }),
                Event("Hive", "Music", SoundPick.One, true, 0, Sound("hive", 60)),
                Event("Map", "Music", SoundPick.One, true, 0, Sound("map", 60) with { Entries = [.. Enumerable.Range(0, 60)] }),
                Event("Wind", "Ambience", SoundPick.One, true, 0, Sound("wind", 60)),
                Event("Merge", "SFX", SoundPick.Climb, false, 0, Sound("m1"), Sound("m2"), Sound("m3"), Sound("m4")),
                Event("Leaf", "SFX", SoundPick.Shuffle, false, 0, Sound("l1"), Sound("l2"), Sound("l3")),
                Event("Tap", "SFX", SoundPick.One, false, 0, Sound("tap", 1, -30)) with { Apart = 0.1f },
                Event("Rays", "SFX", SoundPick.One, true, 0, Sound("rays", 6)) with { Apart = 0.1f },
                Event("Level", "SFX", SoundPick.One, false, -9, Sound("level", 4)),
                Event("Market", "SFX", SoundPick.One, true, -60, Sound("market", 60)),
            ]),
        new RandomSource(3));

    [Fact]
    public void Quick_plays_climb_and_shuffled_ones_never_repeat()
    {
        // At 1.2 seconds apart the climb reaches m4 and then goes on from m2, not from m1.
        Assert.Equal("m1 m2 m3 m4 m2 m3", string.Join(' ', Enumerable.Range(0, 6).Select(_ => PlayAndWait("Merge", 1.2))));
        Wait(2);
        // After the longer rest the climb begins at m1 again. With the same three seconds between
        // them m1 leads on to m2 but m2 leads back to m1, so the length of the pause alone doesn't
        // decide the next step.
        Assert.Equal("m1 m2 m1", string.Join(' ', Enumerable.Range(0, 3).Select(_ => PlayAndWait("Merge", 3))));

        var leaves = Enumerable.Range(0, 40).Select(_ => PlayAndWait("Leaf", 1.2)).ToList();
        Assert.Equal(3, leaves.Distinct().Count());
        Assert.DoesNotContain(leaves.Zip(leaves.Skip(1)), pair => pair.First == pair.Second);
    }

    [Fact]
    public void A_crowd_thins_out_at_its_quietest_and_a_second_tap_at_once_is_swallowed()
    {
        _audio.PlayOnce("event:/Tap");
        // No time passes between the two calls, so the second falls within the 0.1 that Tap has to
        // stay apart.
        _audio.PlayOnce("event:/Tap");
        Assert.Single(_audio.Playing);

        // A loop that is stopped and wanted again at once is no second tap.
        _audio.Create("event:/Rays", out var rays);
        rays.Start();
        rays.Stop();
        _audio.Create("event:/Rays", out var again);
        again.Start();
        Assert.True(again.IsPlaying);
        // Ends at once instead of fading, so that the loop takes no place in the crowd counted
        // below.
        again.Stop(fades: false);

        for (var i = 0; i < 30; i++)
            _audio.PlayOnce("event:/Merge");
        // Tap lasts a whole second and so do the merges. After 0.4 seconds none has run out, so
        // what is missing was pushed out by the crowd: 24 of the 30 merges are left, and the
        // quieter Tap is gone.
        Wait(0.4);
        Assert.Equal(24, _audio.Playing.Count);
        Assert.DoesNotContain(_audio.Playing, s => s.Path == "event:/Tap");

        _audio.PlayOnce("event:/Tap");
        Assert.DoesNotContain(_audio.Playing, s => s.Path == "event:/Tap");
    }

    [Fact]
    public void A_new_scene_fades_the_old_music_out_and_lets_the_new_one_in_behind_it()
    {
        var garden = Play("Garden");
        Wait(1);
        Assert.Equal(1, GainOf("garden"), 3);

        garden.Stop();
        // Released while it still fades, the instance stays valid until the fade is over, as the
        // checks after 0.7 and 1.4 seconds show. From then on Start only answers InvalidInstance.
        garden.Release();
        Play("Hive");
        Wait(0.3);
        Assert.InRange(GainOf("garden"), 0.7f, 0.99f);
        Assert.Equal(0, GainOf("hive"));
        Wait(0.4);
        Assert.InRange(GainOf("hive"), 0.3f, 0.95f);
        Assert.True(garden.IsValid);

        Wait(0.7);
        Assert.Equal(0, GainOf("garden"));
        Assert.Equal(1, GainOf("hive"), 3);
        Assert.False(garden.IsValid);
        Assert.Equal(AudioResult.InvalidInstance, garden.Start());
    }

    /// <summary>
    /// The first value is how long Garden plays before it stops, the second where it must begin
    /// next time. After 12 seconds the first section is well under way, so 20 comes next; after 41
    /// the section at 40 is one second old and is played again; after 58 the last one is done and
    /// it goes round to 0.
    /// </summary>
    [Theory]
    [InlineData(3, 0)]
    [InlineData(12, 20)]
    [InlineData(41, 40)]
    [InlineData(58, 0)]
    public void Music_that_comes_back_goes_on_with_the_next_section_unless_this_one_had_only_begun(double left, double entry)
    {
        var garden = Play("Garden");
        Wait(left);
        garden.Stop();
        Wait(2);
        Play("Garden");
        Wait(1);
        Assert.Equal(entry, VoiceOf("garden").From, 3);
    }

    [Fact]
    public void The_first_piece_begins_with_its_first_bar_a_later_one_anywhere_and_none_under_a_sting()
    {
        var garden = Play("Garden");
        _audio.Advance(FRAME);
        Assert.Equal(0, VoiceOf("garden").From);

        _audio.PlayOnce("event:/Level");
        garden.Stop();
        Play("Map");
        // The sting lasts four seconds and Map stays without a voice until after it: none at 4.4
        // seconds, one at 4.6.
        Wait(4.4);
        Assert.DoesNotContain(_audio.Voices.ToArray(), v => v.Sound.File == "map");
        Wait(0.2);
        Assert.NotEqual(0, VoiceOf("map").From);
        Wait(0.5);
        Assert.Equal(1, GainOf("map"), 3);
    }

    [Fact]
    public void Music_steps_back_for_a_sting_and_waits_in_silence_for_other_music()
    {
        var garden = Play("Garden");
        Wait(1);
        _audio.PlayOnce("event:/Level");
        Wait(0.5);
        // Level ducks by 9 decibels, and 10 to the power of -9/20 is about 0.355.
        Assert.Equal(0.355f, GainOf("garden"), 2);
        Wait(4.5);
        Assert.Equal(1, GainOf("garden"), 3);

        var market = Play("Market");
        Wait(0.5);
        // Under Market, with its duck of -60, the garden isn't merely quiet but paused, and it
        // goes on when Market has stopped. Its instance counts as playing throughout.
        Assert.True(VoiceOf("garden").IsPaused);
        Wait(5);
        market.Stop();
        Wait(1.5);
        Assert.False(VoiceOf("garden").IsPaused);
        Assert.Equal(1, GainOf("garden"), 3);
        Assert.True(garden.IsPlaying);

        // What the player doesn't hear makes nothing step back.
        _audio.SetBusVolume("bus:/SFX", 0);
        _audio.PlayOnce("event:/Level");
        Wait(0.5);
        Assert.Equal(1, GainOf("garden"), 3);
    }

    [Fact]
    public void Volumes_of_bus_sound_and_parameter_work_together()
    {
        Play("Wind").Volume = 0.5f;
        Wait(2.1);
        Assert.Equal(AudioResult.Ok, _audio.SetBusVolume("bus:/Ambience", 0.5f));
        Assert.Equal(AudioResult.Ok, _audio.SetParameter("ZoomLevel", 1.7f));
        Wait(0.1);
        // Three factors of 0.5 are multiplied, from the instance, the bus and the parameter: 0.5 *
        // 0.5 * 0.5 = 0.125.
        Assert.Equal(0.125f, GainOf("wind"), 3);

        Assert.Equal(AudioResult.NotFound, _audio.SetBusVolume("bus:/Nothing", 1));
        Assert.Equal(AudioResult.NotFound, _audio.SetParameter("Nothing", 1));
        Assert.Equal(AudioResult.NotFound, _audio.PlayOnce("event:/Nothing"));
    }

    [Fact]
    public void A_released_sound_ends_by_itself_and_a_paused_one_waits()
    {
        var leaf = Play("Leaf");
        leaf.Release();
        leaf.IsPaused = true;
        Wait(3);
        Assert.True(leaf.IsValid);

        leaf.IsPaused = false;
        Wait(1.1);
        Assert.False(leaf.IsValid);
        Assert.Empty(_audio.Playing);

        // Without Release an instance outlives its sound and can be started again.
        var kept = Play("Leaf");
        Wait(1.1);
        Assert.True(kept.IsValid);
        Assert.False(kept.IsPlaying);
        Assert.Equal(AudioResult.Ok, kept.Start());
        Assert.True(kept.IsPlaying);
    }

    private static SoundEvent Event(string name, string bus, SoundPick pick, bool isLoop, float duck, params Sound[] sounds) =>
        new("event:/" + name, "bus:/" + bus, pick, isLoop, 0, duck, sounds);

    /// <summary>
    /// The length is given in samples, so seconds are multiplied by the rate. The name needs
    /// global:: because Engine alone would mean the namespace Amberlea.Tests.Engine here.
    /// </summary>
    private static Sound Sound(string file, double seconds = 1, float loudness = -20) =>
        new(file, file, (int)(seconds * global::Engine.Sound.RATE), loudness);

    private void Wait(double seconds)
    {
        // Rounding keeps a quotient a hair above a whole number from costing an extra frame.
        for (var i = 0; i < Math.Round(seconds / FRAME); i++)
            _audio.Advance(FRAME);
    }

    private SoundInstance Play(string name)
    {
        Assert.Equal(AudioResult.Ok, _audio.Create("event:/" + name, out var instance));
        instance.Start();
        return instance;
    }

    private string PlayAndWait(string name, double seconds)
    {
        _audio.PlayOnce("event:/" + name);
        // The voice is read after one frame and before the wait, as a sound of one second is over
        // by the end of 1.2.
        _audio.Advance(FRAME);
        var file = _audio.Voices[^1].Sound.File;
        Wait(seconds);
        return file;
    }

    /// <summary>
    /// Throws if two voices play the same file, and gives a default Voice if none does. To prove
    /// that a sound is missing, look through Voices itself.
    /// </summary>
    private Voice VoiceOf(string file) => _audio.Voices.ToArray().SingleOrDefault(v => v.Sound.File == file);

    private float GainOf(string file) => VoiceOf(file).Gain;
}
