using System.Globalization;

namespace Engine;

/// <summary>How an event chooses among its files.</summary>
public enum SoundPick
{
    /// <summary>There is only one.</summary>
    One,

    /// <summary>By chance, never the same twice.</summary>
    Shuffle,

    /// <summary>The first two in turn; plays that follow quickly take the next one up, and after the last the last three again.</summary>
    Climb,
}

/// <summary>One finished sound at its final level.</summary>
/// <param name="Key">As in "SFX/BasicUI/Page_Turn_2".</param>
/// <param name="File">Its Ogg Vorbis file.</param>
/// <param name="Frames">The true length; a loop starts again right behind the last one.</param>
/// <param name="Loudness">What an ear makes of it, in LUFS.</param>
public sealed record Sound(string Key, string File, int Frames, float Loudness)
{
    public const int RATE = 44100;

    public double Seconds => (double)Frames / RATE;

    /// <summary>Seconds at which a loop may go on after an interruption; without any it begins anew.</summary>
    public IReadOnlyList<float> Entries { get; init; } = [];
}

/// <summary>Sounds that share a volume and a way to come and go.</summary>
/// <param name="Path">As in "bus:/Music".</param>
/// <param name="FadeOut">Seconds that a stopped sound takes to leave.</param>
/// <param name="FadeIn">Seconds that a loop takes to reach its volume.</param>
/// <param name="Wait">Seconds that a loop lets pass while an older one on the bus is leaving.</param>
/// <param name="StepsBack">Whether it makes room for sounds that ask for it.</param>
public sealed record SoundBus(string Path, float FadeOut, float FadeIn, float Wait, bool StepsBack);

/// <summary>A named figure of the game from 0 to 1 that turns a bus up or down.</summary>
public sealed record SoundParameter(string Name, string Bus, float AtZero, float AtOne);

/// <summary>What is played by one path.</summary>
/// <param name="Path">As in "event:/SFX/BasicUI/Button_Generic".</param>
/// <param name="Apart">Seconds in which a second play is swallowed.</param>
/// <param name="Duck">Decibels by which other buses step back meanwhile; 0 or below.</param>
public sealed record SoundEvent(string Path, string Bus, SoundPick Pick, bool IsLoop, float Apart, float Duck, IReadOnlyList<Sound> Sounds);

/// <summary>Everything that can be heard, as the content build lists it.</summary>
public sealed class SoundBank
{
    public const string FILE = "bank.tsv";

    private readonly Dictionary<string, SoundEvent> _events;
    private readonly Dictionary<string, Sound> _sounds;

    public SoundBank(IEnumerable<SoundBus> buses, IEnumerable<SoundParameter> parameters, IEnumerable<SoundEvent> events)
    {
        Buses = [.. buses];
        Parameters = [.. parameters];
        _events = events.ToDictionary(e => e.Path, StringComparer.Ordinal);
        _sounds = _events.Values.SelectMany(e => e.Sounds).ToDictionary(s => s.Key, StringComparer.Ordinal);
    }

    public IReadOnlyList<SoundBus> Buses { get; }

    public IReadOnlyList<SoundParameter> Parameters { get; }

    public IReadOnlyDictionary<string, SoundEvent> Events => _events;

    /// <summary>One sound by its key, without the rules of its event.</summary>
    public Sound? Find(string key) => _sounds.GetValueOrDefault(key);

    /// <summary>Reads the list in a folder; without one there is nothing to hear. Sounds are only named here, not loaded.</summary>
    public static SoundBank Read(string folder)
    {
        if (!File.Exists(Path.Combine(folder, FILE)))
            return new([], [], []);

        var (buses, parameters, events) = (new List<SoundBus>(), new List<SoundParameter>(), new List<SoundEvent>());
        var sounds = new List<Sound>();
        foreach (var line in File.ReadLines(Path.Combine(folder, FILE)))
        {
            var cells = line.Split('\t');
            switch (cells[0])
            {
                case "bus":
                    buses.Add(new(cells[1], Number(cells[2]), Number(cells[3]), Number(cells[4]), bool.Parse(cells[5])));
                    break;
                case "parameter":
                    parameters.Add(new(cells[1], cells[2], Number(cells[3]), Number(cells[4])));
                    break;
                case "event":
                    events.Add(new(cells[1], cells[2], Enum.Parse<SoundPick>(cells[3]), bool.Parse(cells[4]), Number(cells[5]),
                        Number(cells[6]), sounds = []));
                    break;
                case "sound":
                    sounds.Add(new(cells[1], Path.Combine(folder, cells[1] + ".ogg"), int.Parse(cells[2], CultureInfo.InvariantCulture),
                        Number(cells[3]))
                    {
                        Entries = [.. cells[4..].Select(Number)],
                    });
                    break;
                default:
                    throw new InvalidDataException($"{FILE}: '{cells[0]}' is no kind of entry.");
            }
        }

        return new(buses, parameters, events);
    }

    /// <summary>Writes the list into the folder with the sounds' files.</summary>
    public void Write(string folder)
    {
        using var output = new StreamWriter(Path.Combine(folder, FILE));
        foreach (var b in Buses)
            Line("bus", b.Path, b.FadeOut, b.FadeIn, b.Wait, b.StepsBack);
        foreach (var p in Parameters)
            Line("parameter", p.Name, p.Bus, p.AtZero, p.AtOne);
        foreach (var e in _events.Values)
        {
            Line("event", e.Path, e.Bus, e.Pick, e.IsLoop, e.Apart, e.Duck);
            foreach (var s in e.Sounds)
                Line(["sound", s.Key, s.Frames, s.Loudness, .. s.Entries]);
        }

        void Line(params object[] cells) =>
            output.Write(string.Join('\t', cells.Select(c => Convert.ToString(c, CultureInfo.InvariantCulture))) + "\n");
    }

    private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
}
