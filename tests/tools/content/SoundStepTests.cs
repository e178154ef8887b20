/*
 * Builds a tiny set of sounds with ContentBuilder and SoundStep in a temporary folder. The
 * constructor writes the text files for buses, instruments and effects; a test may replace one of
 * them with Write. Build then returns the faults as text, empty if all went well, and the results
 * are read from built/sounds.
 */
using Amberlea.ContentBuild;
using Amberlea.ContentBuild.Sounds;

namespace Amberlea.Tests.ContentBuild;

public sealed class SoundStepTests : IDisposable
{
    private const string WAX = "wax struck partials 1:0:.32 2.3:-13:.12 fall .15 felt .25 attack 3 body 270:-11:.12";
    private const string LEAF = "leaf air band 2300:1700:.8 lid 5200 attack .006 release .045";

    private readonly string _folder = Directory.CreateTempSubdirectory("amberlea-sounds-").FullName;

    public SoundStepTests()
    {
        Directory.CreateDirectory(Path.Combine(_folder, "sounds"));
        Write("buses", "SFX out .3");
        Write("instruments", WAX, LEAF);
        // Tap plays wax on two notes and Rustle plays leaf. They share no instrument, which the
        // first test needs.
        Write(
            "effects",
            "category tap SFX loudness -28 peak -6 lasts .05:1 begins .03",
            "Tap tap c5 d5",
            "  wax n",
            "Rustle tap",
            "  leaf . times 4:.1");
    }

    public void Dispose() => Directory.Delete(_folder, true);

    [Fact]
    public void A_changed_instrument_is_heard_only_where_it_plays()
    {
        Assert.Equal("", Build());
        var bank = SoundBank.Read(Path.Combine(_folder, "built", "sounds"));
        Assert.Equal(2, bank.Events["event:/Tap"].Sounds.Count);
        // The category asks for a loudness of -28, and half a unit is allowed either way.
        Assert.All(bank.Events.Values.SelectMany(e => e.Sounds), s => Assert.InRange(s.Loudness, -28.5f, -27.5f));

        var before = Times();
        Write("instruments", WAX, LEAF.Replace("2300", "2000", StringComparison.Ordinal));
        Assert.Equal("", Build());
        // Write times show which files were made anew. Only Rustle uses leaf, so the files of Tap
        // must keep theirs.
        Assert.Equal(["Rustle"], Times().Where(file => file.Value != before[file.Key]).Select(file => file.Key));
    }

    [Theory]
    [InlineData("  wax n loud 3", "content/sounds/effects.txt(3): 'loud' is neither a note nor one of at, every, long, level, pan, times.")]
    [InlineData("  wax h5", "content/sounds/effects.txt(3): 'h5' is neither a note")]
    [InlineData("  tin n", "content/sounds/effects.txt(3): There is no instrument 'tin'.")]
    [InlineData("  wax n at .2", "content/sounds: Tap breaks the rules for \"tap\": it begins after 200 ms.")]
    [InlineData("  wax n every .3 long 1\n  wax n at 1", "content/sounds: Tap breaks the rules for \"tap\": it lasts 1.")]
    public void A_wrong_sound_stops_the_build_with_its_reason(string layer, string reason)
    {
        Write("effects", "category tap SFX loudness -28 peak -6 lasts .05:1 begins .03", "Tap tap c5", layer);
        // The beginning is enough, so a reason may be shortened, but its fault must come first.
        Assert.StartsWith(reason, Build());
    }

    private void Write(string name, params string[] lines) => File.WriteAllLines(Path.Combine(_folder, "sounds", name + ".txt"), lines);

    private string Build() => string.Join('\n', new ContentBuilder(new(_folder), [new SoundStep()], TextWriter.Null).Run());

    private Dictionary<string, DateTime> Times() => Directory.EnumerateFiles(Path.Combine(_folder, "built", "sounds"), "*.ogg")
        .ToDictionary(file => Path.GetFileNameWithoutExtension(file), File.GetLastWriteTimeUtc);
}
