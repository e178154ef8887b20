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
internal sealed class Score
{
    private readonly List<Bar> _bars = [];
    private readonly List<(Player Player, List<Note> Notes)> _parts = [];
    private readonly int _eighths = 8;
    private readonly int _beat = 2;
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
                    var meter = words[1].Split('/').Select(Notation.Whole).ToArray();
                    (_eighths, _beat) = (meter[0] * 8 / meter[1], meter[1] == 8 ? 3 : 2);
                    break;
                case "voice":
                    players.Add(ReadPlayer(words, patches));
                    break;
                case "section":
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
                    section.Lines[words[0]] = line;
                    break;
            }
        }

        var borrowed = lines.Select(Notation.Words).Where(w => w is [_, "=", ..]).Select(w => w[2]).ToHashSet();
        foreach (var line in sections.Values.SelectMany(s => s.Lines.Keys).Distinct())
            if (line != "chords" && !borrowed.Contains(line) && players.TrueForAll(p => p.Name != line))
                throw new FormatException($"Nobody plays '{line}'.");

        Category = Notation.Find(categories, category, "category");
        Patches = [.. players.Select(p => p.Patch).Distinct()];
        LayOut(form.Select(title => Notation.Find(sections, title, "section")), tempo, ease);
        foreach (var player in players)
            _parts.Add((player, NotesOf(player)));
    }

    public string Name { get; }

    public string Text { get; }

    /// <summary>Under which name it is played.</summary>
    public string Path { get; }

    public Category Category { get; }

    public double Seconds { get; private set; }

    public double RoomSeconds { get; } = 1;

    public IReadOnlyList<Patch> Patches { get; }

    public IReadOnlyList<(Player Player, List<Note> Notes)> Parts => _parts;

    private static Player ReadPlayer(string[] words, IReadOnlyDictionary<string, Patch> patches)
    {
        var reach = (Notation.After(words, "chords") ?? "c3-c5").Split('-');
        var chordNotes = Array.IndexOf(words, "chords") is var i and > 0 ? Notation.Whole(words[i + 2]) : 0;
        return new(words[1], Notation.Find(patches, words[2], "instrument"), Gain(Notation.Number(words[3])), Notation.Number(words[4]),
            Gain(Notation.Figure(words, "room", -13)),
            Notation.Note(reach[0]), Notation.Note(reach[1]), chordNotes, Notation.Figure(words, "loose", 6) / 1000);
    }

    private static string[] BarsOf(string line) => line[(line.IndexOf('|') + 1)..].Trim().TrimEnd('|').Split('|');

    /// <summary>The line of a voice; "flute = tune 12" plays what stands in the line "tune", twelve half-tones higher.</summary>
    private static (string? Line, int Shift) Find(Section section, string voice)
    {
        var shift = 0;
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
        var chords = 0;
        foreach (var section in form)
        {
            var bars = BarsOf(section.Lines["chords"]);
            for (var i = 0; i < bars.Length; i++)
            {
                var names = Notation.Words(bars[i]);
                var breathing = i == bars.Length - 1 ? 1 + ease : 1; // a section may breathe at its end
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
        var beat = Math.Floor(eighths / 2);
        var part = (eighths / 2) - beat;
        if (_beat == 2)
            part = part < .5 ? part * 2 * _swing : _swing + ((part - .5) * 2 * (1 - _swing));
        return bar.Start + (bar.Length * (beat + part) * 2 / _eighths);
    }

    private List<Note> NotesOf(Player player)
    {
        var notes = new List<Note>();
        var random = new Random(Seed(Name + player.Name));
        var chords = _bars.SelectMany(b => b.Chords).Select(Notation.Chord).ToList();
        var led = player.ChordNotes > 0
            ? ChordLeading.Lead([.. chords.Select(c => c.Notes)], player.Low, player.High, player.ChordNotes)
            : [];
        var held = 0; // the notes from here on grow longer with a dash
        var breathes = true;
        foreach (var bar in _bars)
        {
            var (line, shift) = Find(bar.Section, player.Name);
            var bars = line is null ? ["."] : BarsOf(line);
            var text = bars[bar.Index % bars.Length];
            var words = Notation.Words(text);
            if (words is ["."])
            {
                held = notes.Count;
                continue;
            }

            var place = 0;
            foreach (var word in words)
            {
                var units = word.Count(c => c == '-') + word[0] switch { '-' => 0, '.' => word.Length, _ => 1 };
                var to = Time(bar, place + units);
                if (word[0] == '-')
                    for (var i = held; i < notes.Count; i++)
                        notes[i] = notes[i] with { Length = to - notes[i].Start };
                else
                    held = notes.Count;
                if (word[0] is not ('-' or '.'))
                    held = Play(word, place, units);
                place += units;
            }

            if (place != _eighths)
                throw new FormatException($"{player.Name}: the bar '{text.Trim()}' has {place} eighths, not {_eighths}.");

            int Play(string word, int place, int units)
            {
                var (from, to) = (Time(bar, place), Time(bar, place + units));
                var chord = Math.Min(bar.Chords.Length - 1, (int)((double)place * bar.Chords.Length / _eighths));
                var beginsChord = place > 0 && chord > 0 && place * bar.Chords.Length % _eighths == 0;
                if (char.IsDigit(word[0]) && player.Patch.Kind == PatchKind.Struck) // broken chords ring on
                    to = Time(bar, Math.Max(place + units, _eighths * (chord + 1.0) / bar.Chords.Length));
                if (word is "x" or "o" or "x>") // a tap of the brush; with dashes it is a stroke
                    to = from;
                if (word.Contains('\''))
                    to = (from + to) / 2;
                if (word.Contains(','))
                    to -= Math.Min(.09, (to - from) / 4);

                // Louder on the beat, towards the middle of a phrase and on high notes; never twice the same.
                var force = bar.Section.Level + (place == 0 ? 1 : place % _beat == 0 ? .3 : -1)
                    + (1.6 * Math.Sin(Math.PI * ((bar.Index % 4) + ((double)place / _eighths)) / 4)) - .8
                    + (word.Contains('>') ? 3 : 0) + (word[0] == 'o' ? -7 : 0) + ((random.NextDouble() - .5) * 1.6);
                var late = (random.NextDouble() + random.NextDouble() - 1) * player.Loose;
                var hasGrace = word.Contains('/');
                if (hasGrace)
                    notes.Add(new(from + late - .075, .075, Notation.Note(word.Split('/')[0]) + shift, Gain(force - 5), 0, breathes));

                var first = notes.Count;
                // a new chord begins on its root
                var pitches = Pitches(
                    player, word[0] == 'V' && beginsChord ? "R" : word.Split('/')[^1], chords, led, bar.FirstChord + chord);
                for (var i = 0; i < pitches.Length; i++)
                {
                    var height = player.ChordNotes == 0 ? (pitches[i] - 70) * .06 : 0;
                    var strum = i * (player.Patch.Kind == PatchKind.Struck ? .013 : .004);
                    notes.Add(new(from + late + strum, to - from, pitches[i] + shift, Gain(force + height), i, breathes && !hasGrace));
                }

                breathes = word.Contains(',') || word.Contains('\'');
                return first;
            }
        }

        return notes;
    }

    /// <summary>
    /// A note by name, a voice of the chord (1 is the lowest, * all, ^ all but the lowest), a note of the bass (R root, V fifth, T third, O
    /// octave, A towards the next root), or x and o for drums.
    /// </summary>
    private static int[] Pitches(Player player, string word, List<(int Bass, int[] Notes)> chords, int[][] led, int at)
    {
        var root = Bass(chords[at].Bass);
        var next = Bass(chords[(at + 1) % chords.Count].Bass);
        var fifth = Nearest(7);
        return word[0] switch
        {
            >= '1' and <= '9' => [led[at][Math.Min(word[0] - '1', led[at].Length - 1)]],
            '*' => led[at],
            '^' => led[at][1..],
            'R' => [root],
            'V' => [fifth > player.High ? fifth - 12 : fifth],
            'T' => [Nearest(4)],
            'O' => [root + 12],
            'A' => [next + (next > root ? -2 : 2)],
            'x' or 'o' => [60],
            _ => [Notation.Note(word.TrimEnd('-', '\'', '>', ','))],
        };

        int Bass(int pitch)
        {
            while (pitch < player.Low)
                pitch += 12;
            while (pitch >= player.Low + 12)
                pitch -= 12;
            return pitch;
        }

        int Nearest(int steps) =>
            chords[at].Notes.Select(n => root + ((n - chords[at].Bass + 24) % 12)).MinBy(n => Math.Abs(n - root - steps));
    }

    private sealed record Section(Dictionary<string, string> Lines, double Level, double Pace);

    private sealed record Bar(Section Section, int Index, double Start, double Length, string[] Chords, int FirstChord);
}
