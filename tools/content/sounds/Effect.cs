using static Amberlea.ContentBuild.Sounds.Units;

namespace Amberlea.ContentBuild.Sounds;

/// <summary>What sounds of one kind have in common.</summary>
/// <param name="Loudness">In LUFS: music as a whole, effects at their loudest.</param>
/// <param name="Peak">Decibels that no peak passes.</param>
/// <param name="Room">Decibels of it that the room answers.</param>
/// <param name="Duck">Decibels by which the music steps back meanwhile.</param>
/// <param name="Apart">Seconds before the same event may sound again.</param>
internal sealed record Category(
    string Name, string Bus, double Loudness, double Peak, double Room, double RoomSeconds, double Duck, double Apart, Limits Limits)
{
    public static Category Read(string[] words) =>
        new(words[1], "bus:/" + words[2], Notation.Figure(words, "loudness", -24), Notation.Figure(words, "peak", -3),
        Notation.Figure(words, "room", -16), Notation.Figure(words, "seconds", .8), Notation.Figure(words, "duck", 0),
        Notation.Figure(words, "apart", .05), Limits.Read(words));
}

/// <summary>One sound event that isn't music: how its variations are chosen and what they are made of.</summary>
/// <param name="Seconds">How long its circle is; 0 for what ends by itself.</param>
/// <param name="Trim">Decibels above or below its category.</param>
/// <param name="Roots">The note of each variation.</param>
internal sealed record Effect(
    string Path, Category Category, Engine.SoundPick Pick, double Seconds, double Trim, int[] Roots, List<Layer> Layers)
{
    public bool IsLoop => Seconds > 0;

    public static Effect Read(string[] words, IReadOnlyDictionary<string, Category> categories)
    {
        var roots = words.Skip(2).Where(w => Notation.TryNote(w, out _)).Select(Notation.Note).DefaultIfEmpty(60).ToArray();
        var pick = words.Contains("climb") ? Engine.SoundPick.Climb : roots.Length > 1 ? Engine.SoundPick.Shuffle : Engine.SoundPick.One;
        return new(
            words[0],
            Notation.Find(categories, words[1], "category"),
            pick,
            Notation.Figure(words, "loop", 0),
            Notation.Figure(words, "trim", 0),
            roots,
            []);
    }
}

/// <summary>One instrument within an effect: its notes in a row, and when, how long, how loud, where and how often they sound.</summary>
/// <param name="Every">Seconds from one note of the row to the next.</param>
/// <param name="Within">Seconds over which many notes are strewn.</param>
internal sealed record Layer(string Line, Patch Patch, string[] Row, double At, double Every, double Length, double Level, double PanFrom,
    double PanTo, double Many, double Within)
{
    private static readonly string[] KEYS = ["at", "every", "long", "level", "pan", "times"];

    public static Layer Read(string[] words, IReadOnlyDictionary<string, Patch> patches)
    {
        var patch = Notation.Find(patches, words[0], "instrument");
        var row = words.Skip(1).TakeWhile(IsInRow).ToArray();
        for (var i = row.Length + 1; i < words.Length; i += 2)
            if (!KEYS.Contains(words[i]))
                throw new FormatException($"'{words[i]}' is neither a note nor one of {string.Join(", ", KEYS)}.");

        var every = Notation.Figure(words, "every", 0);
        var length = Notation.Figure(words, "long", patch.Kind == PatchKind.Air ? 0 : every > 0 ? every : .1);
        var pan = Notation.Figures(words, "pan", 0);
        var times = Notation.Figures(words, "times", 1, 0);
        return new(string.Join(' ', words), patch, row, Notation.Figure(words, "at", 0), every, length,
            Gain(Notation.Figure(words, "level", 0)), pan[0], pan[^1], times[0], times[^1]);
    }

    private static bool IsInRow(string word) => word is "." or "-" or "n" || word.StartsWith("n+", StringComparison.Ordinal)
        || word.StartsWith("n-", StringComparison.Ordinal) || Notation.TryNote(word.Split('+')[0], out _);
}
