/*
 * Reads the sound texts into buses, parameters, effects and scores, all within the constructor.
 * The order there matters: layers of effects are read with the patches gathered from the
 * instruments, and scores with patches and categories, so the scores come last. A line that can't
 * be read ends the reading with a ContentException that tells its place.
 */
namespace Amberlea.ContentBuild.Sounds;

/// <summary>The texts in <c>content/sounds/</c>, read and checked.</summary>
internal sealed class SoundSources
{
    private readonly Dictionary<string, Patch> _patches = [];
    private readonly Dictionary<string, Category> _categories = [];

    public SoundSources(ContentTree content)
    {
        EachLine(content, "sounds/buses.txt", ReadBus);
        EachLine(content, "sounds/instruments.txt", line =>
        {
            var patch = new Patch(line);
            _patches.Add(patch.Name, patch);
        });
        foreach (var file in content.Files("sounds", "effects*.txt"))
            EachLine(content, file, ReadEffect);

        Scores = [.. content.Files("sounds/scores", "*.txt").Select(file => Guard(content.NameOf(file), () =>
            new Score(Path.GetFileNameWithoutExtension(file), File.ReadAllLines(file), _patches, _categories)))];
    }

    public List<Engine.SoundBus> Buses { get; } = [];

    public List<Engine.SoundParameter> Parameters { get; } = [];

    public List<Effect> Effects { get; } = [];

    public IReadOnlyList<Score> Scores { get; }

    private static void EachLine(ContentTree content, string source, Action<string> read)
    {
        var number = 0;
        foreach (var text in File.ReadLines(content.Source(source)))
        {
            // Counted before empty lines are passed over, so that the number fits the one an
            // editor shows.
            number++;
            var line = Notation.Content(text);
            if (line.Length > 0)
                Guard($"{content.NameOf(content.Source(source))}({number})", () =>
                {
                    read(line);
                    return true;
                });
        }
    }

    /// <summary>
    /// Turns the ways a parse or a lookup can fail into one fault with its place. A patch named
    /// twice, for example, comes here as the ArgumentException of Dictionary.Add. Other kinds of
    /// exception pass through.
    /// </summary>
    private static T Guard<T>(string place, Func<T> read)
    {
        try
        {
            return read();
        }
        catch (Exception wrong) when (wrong is FormatException or KeyNotFoundException or ArgumentException or IndexOutOfRangeException)
        {
            throw new ContentException(place, wrong.Message, wrong);
        }
    }

    private void ReadBus(string line)
    {
        var words = Notation.Words(line);
        if (words[0] == "parameter")
        {
            // With a single figure ends[0] and ends[^1] are the same, and the range has no width.
            var ends = Notation.Figures(words, words[2], 1, 1);
            Parameters.Add(new(words[1], "bus:/" + words[2], (float)ends[0], (float)ends[^1]));
        }
        else
        {
            Buses.Add(new("bus:/" + words[0], (float)Notation.Figure(words, "out", 0), (float)Notation.Figure(words, "in", 0),
                (float)Notation.Figure(words, "wait", 0), words.Contains("yields")));
        }
    }

    private void ReadEffect(string line)
    {
        // An indented line belongs to the effect read last, so a layer above the first effect
        // makes Effects[^1] throw, and Guard names the line.
        var words = Notation.Words(line);
        if (words[0] == "category")
            _categories.Add(words[1], Category.Read(words));
        else if (char.IsWhiteSpace(line[0]))
            Effects[^1].Layers.Add(Layer.Read(words, _patches));
        else
            Effects.Add(Effect.Read(words, _categories));
    }
}
