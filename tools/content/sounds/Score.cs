/*
 * Reads a piece of music from lines of text and turns it into timed notes for each player. The
 * constructor does all the work: it first gathers settings, players and sections, then checks
 * names, lets LayOut place the bars of the form on the time line, and at last has a PartReader
 * read each player. That order matters, because readers take bars, chords and moments from what
 * LayOut has filled in. Afterwards the properties offer the result.
 */
using static Amberlea.ContentBuild.Sounds.Units;

namespace Amberlea.ContentBuild.Sounds;

/// <summary>One player of a score.</summary>
/// <param name="Pan">Its place in the room, from -1 (left) to 1 (right).</param>
/// <param name="Room">How much of it the room answers.</param>
/// <param name="Low">The lowest note of its chords.</param>
/// <param name="ChordNotes">How many notes its chords have; 0 when it plays none.</param>
/// <param name="Loose">Seconds by which it may miss the beat.</param>
internal sealed record Player(
    string Name, Patch Patch, double Level, double Pan, double Room, int Low, int High, int ChordNotes, double Loose);

/// <summary>A piece of music read from a text. It becomes a circle of notes: its last bar leads into its first.</summary>
internal sealed partial class Score
{
    private readonly List<Bar> _bars = [];
    private readonly List<(Player Player, List<Note> Notes)> _parts = [];
    /// <summary>
    /// Eighths in a bar; each bar of a player's text must add up to this number, unless it is a
    /// single dot.
    /// </summary>
    private readonly int _eighths = 8;
    private readonly int _beat = 2;
    /// <summary>
    /// The share of a beat that its first eighth takes; .5 is even.
    /// </summary>
    private readonly double _swing = .5;

    public Score(
        string name,
        IReadOnlyList<string> lines,
        IReadOnlyDictionary<string, Patch> patches,
        IReadOnlyDictionary<string, Category> categories)
    {
        (Name, Text) = (name, string.Join('\n', lines));
        Path = "Music/" + char.ToUpperInvariant(name[0]) + name[1..];
        var category = "music";
        // These hold only when there is no tempo line.
        var (tempo, ease) = (90.0, .04);
        var players = new List<Player>();
        var sections = new Dictionary<string, Section>();
        Section? section = null;
        string[] form = [];
        foreach (var line in lines.Select(l => Notation.Content(l).Trim()).Where(l => l.Length > 0))
        {
            var words = Notation.Words(line);
            switch (words[0])
            {
                case "path":
                    Path = words[1];
                    break;
                case "category":
                    category = words[1];
                    break;
                case "tempo":
                    tempo = Notation.Number(words[1]);
                    _swing = Notation.Figure(words, "swing", .5);
                    ease = Notation.Figure(words, "ease", .04);
                    RoomSeconds = Notation.Figure(words, "room", 1);
                    break;
                case "meter":
                    // The bar is counted in eighths: 3/4 gives 6 with 2 to a beat, 6/8 gives 6
                    // with 3 to a beat. The tempo counts these beats.
                    var meter = words[1].Split('/').Select(Notation.Whole).ToArray();
                    (_eighths, _beat) = (meter[0] * 8 / meter[1], meter[1] == 8 ? 3 : 2);
                    break;
                case "voice":
                    players.Add(ReadPlayer(words, patches));
                    break;
                case "section":
                    // The parent must stand earlier in the text. Its lines are copied as they are
                    // at this moment, so lines written here replace only the copy; level and pace
                    // are not taken over.
                    var parent = Notation.After(words, "like");
                    section = new(
                        parent is null ? [] : new(Notation.Find(sections, parent, "section").Lines),
                        Notation.Figure(words, "level", 0),
                        Notation.Figure(words, "pace", 1));
                    sections[words[1]] = section;
                    break;
                case "form":
                    form = words[1..];
                    break;
                default:
                    if (section is null)
                        throw new FormatException($"'{line}' stands before the first section.");
                    // Any other first word names a line of the current section, and a second line
                    // of that name replaces the first. The keywords above therefore cannot serve
                    // as names of voices.
                    section.Lines[words[0]] = line;
                    break;
            }
        }

        // A line nobody plays is allowed if another borrows it with "="; otherwise a misspelt
        // voice would just stay silent.
        var borrowed = lines.Select(Notation.Words).Where(w => w is [_, "=", ..]).Select(w => w[2]).ToHashSet();
        foreach (var line in sections.Values.SelectMany(s => s.Lines.Keys).Distinct())
            if (line != "chords" && !borrowed.Contains(line) && players.TrueForAll(p => p.Name != line))
                throw new FormatException($"Nobody plays '{line}'.");

        Category = Notation.Find(categories, category, "category");
        Patches = [.. players.Select(p => p.Patch).Distinct()];
        // Must come before the readers, which need all bars and chords. A title may stand in the
        // form several times and is laid out anew each time.
        LayOut(form.Select(title => Notation.Find(sections, title, "section")), tempo, ease);
        foreach (var player in players)
            _parts.Add((player, new PartReader(this, player).Read()));
    }

    public string Name { get; }

    /// <summary>
    /// The lines as given, comments included.
    /// </summary>
    public string Text { get; }

    /// <summary>Under which name it is played.</summary>
    public string Path { get; }

    public Category Category { get; }

    /// <summary>
    /// Grows while LayOut adds bars, and is the length of the whole piece afterwards.
    /// </summary>
    public double Seconds { get; private set; }

    /// <summary>Where its sections begin, in seconds.</summary>
    public IEnumerable<float> Sections => _bars.Where(b => b.Index == 0).Select(b => (float)b.Start);

    public double RoomSeconds { get; } = 1;

    public IReadOnlyList<Patch> Patches { get; }

    public IReadOnlyList<(Player Player, List<Note> Notes)> Parts => _parts;

    private static Player ReadPlayer(string[] words, IReadOnlyDictionary<string, Patch> patches)
    {
        // The range counts even without chords, because Low also sets the octave of the bass
        // notes. The default c3-c5 gives 48 to 72.
        var reach = (Notation.After(words, "chords") ?? "c3-c5").Split('-');
        // The number of notes stands two words after the key, behind the range.
        var chordNotes = Array.IndexOf(words, "chords") is var i and > 0 ? Notation.Whole(words[i + 2]) : 0;
        return new(words[1], Notation.Find(patches, words[2], "instrument"), Gain(Notation.Number(words[3])), Notation.Number(words[4]),
            Gain(Notation.Figure(words, "room", -13)),
            Notation.Note(reach[0]), Notation.Note(reach[1]), chordNotes, Notation.Figure(words, "loose", 6) / 1000);
    }

    /// <summary>
    /// Drops the name before the first stroke, and the closing stroke, which would otherwise add an
    /// empty bar: "flute | c4 | d4 |" gives two bars.
    /// </summary>
    private static string[] BarsOf(string line) => line[(line.IndexOf('|') + 1)..].Trim().TrimEnd('|').Split('|');

    /// <summary>The line of a voice; "flute = tune 12" plays what stands in the line "tune", twelve half-tones higher.</summary>
    private static (string? Line, int Shift) Find(Section section, string voice)
    {
        var shift = 0;
        // Follows borrowed lines until one holds music and adds up the shifts on the way: 12 and
        // then -5 give 7. If the trail ends at a missing line, the voice rests.
        while (section.Lines.TryGetValue(voice, out var line))
        {
            var words = Notation.Words(line);
            if (words[1] != "=")
                return (line, shift);

            voice = words[2];
            if (words.Length > 3)
                shift += Notation.Whole(words[3]);
        }

        return (null, 0);
    }

    private void LayOut(IEnumerable<Section> form, double tempo, double ease)
    {
        // Counts chords over the whole piece, so that FirstChord points into the reader's flat
        // list of chords.
        var chords = 0;
        foreach (var section in form)
        {
            // The chords alone decide how many bars a section has, so every section in the form
            // needs this line.
            var bars = BarsOf(section.Lines["chords"]);
            for (var i = 0; i < bars.Length; i++)
            {
                var names = Notation.Words(bars[i]);
                var breathing = i == bars.Length - 1 ? 1 + ease : 1; // a section may breathe at its end
                // With 8 eighths, 2 to a beat, and tempo 90 a bar lasts 4 * 60 / 90 = 2.67 s; an
                // ease of .04 makes the last one 2.77 s.
                var length = _eighths / (double)_beat * 60 / (tempo * section.Pace) * breathing;
                _bars.Add(new(section, i, Seconds, length, names, chords));
                chords += names.Length;
                Seconds += length;
            }
        }
    }

    /// <summary>The moment of a place in a bar, counted in eighths. With swing the second half of each beat comes late.</summary>
    private double Time(Bar bar, double eighths)
    {
        // Works on pairs of eighths and bends only the place within a pair, so beats and bar lines
        // stay put. With swing .66 in a bar of 8 eighths and 2 s, eighth 1 falls at .33 s instead
        // of .25 s. Three eighths to a beat stay even.
        var beat = Math.Floor(eighths / 2);
        var part = (eighths / 2) - beat;
        if (_beat == 2)
            part = part < .5 ? part * 2 * _swing : _swing + ((part - .5) * 2 * (1 - _swing));
        return bar.Start + (bar.Length * (beat + part) * 2 / _eighths);
    }

    private sealed record Section(Dictionary<string, string> Lines, double Level, double Pace);

    /// <summary>
    /// Index starts at 0 in each section, which is how Sections finds the beginnings.
    /// </summary>
    private sealed record Bar(Section Section, int Index, double Start, double Length, string[] Chords, int FirstChord);
}
