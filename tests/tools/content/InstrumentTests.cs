/*
 * Renders a note on each of three instruments, with the breath setting cut from the instrument's
 * line, and looks for sudden steps past the first 44100 samples.
 */
using System.Text.RegularExpressions;
using Amberlea.ContentBuild.Sounds;

namespace Amberlea.Tests.ContentBuild;

public sealed partial class InstrumentTests
{
    /// <summary>A step in a held tone is a jump in its curve that no sample around it has.</summary>
    [Theory]
    [InlineData("flute", 74)]
    [InlineData("hum", 60)]
    [InlineData("wings", 62)]
    public void A_held_tone_trembles_without_a_crackle(string instrument, int pitch)
    {
        var line = File.ReadLines(Path.Combine(ContentFolder.Find(), "..", "sounds", "instruments.txt"))
            .Single(l => l.StartsWith(instrument + ' ', StringComparison.Ordinal));
        var sound = Instruments.Render(new(Breath().Replace(line, "")), [new(0, 3, pitch, 1)], 0, new Random(1));
        var tone = sound.AsSpan(44100, 66150).ToArray();
        // This third difference is 0 on a line or a parabola, while a step of height h gives h,
        // -2h, h. The largest bend may be at most 4 times the one nine tenths up the sorted list.
        var bends = Enumerable.Range(3, tone.Length - 3)
            .Select(i => Math.Abs(tone[i] - (3 * tone[i - 1]) + (3 * tone[i - 2]) - tone[i - 3])).Order().ToList();
        Assert.InRange(bends[^1] / bends[bends.Count * 9 / 10], 0, 4);
    }

    [GeneratedRegex(@"breath \S+")]
    private static partial Regex Breath();
}
