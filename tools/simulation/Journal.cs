using System.Globalization;

namespace Amberlea.Simulation;

/// <summary>What a player did on one day.</summary>
internal sealed class DayEntry
{
    public int Acts;
    public double Seconds;
    public int Trips;
    public int Orders;
    public int Tools;
    public int ToolParts;
    public Counter Gained { get; } = [];
    public Counter Spent { get; } = [];
}

/// <summary>What a player had in hand when she reached a level.</summary>
internal sealed record LevelEntry(double When, int Nectar, int Amber, int Plants, int Stories);

/// <summary>Keeps what is worth telling about a game.</summary>
internal sealed class Journal
{
    private readonly List<(double When, string What)> _events = [];
    private readonly SortedDictionary<int, DayEntry> _days = [];

    public double Begin { get; set; }

    public List<LevelEntry> Levels { get; } = [];

    public HashSet<string> EverHeld { get; } = [];

    public double LastStory { get; private set; }

    public double LongestWait { get; private set; }

    public int Visits { get; private set; }

    /// <summary>Visits that ended because there was nothing to do.</summary>
    public int ThinVisits { get; private set; }

    public DayEntry Day(double now)
    {
        var day = (int)(now / Player.DAY);
        if (!_days.TryGetValue(day, out var entry))
            _days.Add(day, entry = new());
        return entry;
    }

    public void Note(double when, string what) => _events.Add((when, what));

    public void NoteStory(double when)
    {
        LongestWait = Math.Max(LongestWait, when - (LastStory == 0 ? Begin : LastStory));
        LastStory = when;
    }

    public void NoteVisit(int acts)
    {
        Visits++;
        if (acts < 12)
            ThinVisits++;
    }

    /// <returns>The day of the story's end, counted from the beginning.</returns>
    public double DaysUntil(double when) => (when - Begin) / Player.DAY;

    public void Print(TextWriter output, Design design, bool withEvents)
    {
        output.WriteLine("level  reached      star dust   in hand: nectar  amber   plants  stories done");
        for (var i = 0; i < Levels.Count; i++)
        {
            var level = Levels[i];
            output.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{i + 1,5}  day {DaysUntil(level.When),5:0.0}   {design.Levels[i].XPToLevelUp,6}     {level.Nectar,16} {level.Amber,6} {level.Plants,8} {level.Stories,12}"));
        }

        output.WriteLine();
        output.WriteLine("day  acts min  trips orders tools  nectar +/-     amber +/-   star dust");
        foreach (var (day, d) in _days)
            output.WriteLine($"{day + 1,3} {d.Acts,5} {(int)d.Seconds / 60,3} {d.Trips,5} {d.Orders,5} {d.Tools,6}   {d.Gained["ITEM_NECTAR"],5} {d.Spent["ITEM_NECTAR"],5}   {d.Gained["ITEM_HC"],5} {d.Spent["ITEM_HC"],5} {d.Gained["ITEM_XP"],8}");
        output.WriteLine();
        foreach (var (when, what) in _events.Where(_ => withEvents))
            output.WriteLine(string.Create(CultureInfo.InvariantCulture, $"  day {DaysUntil(when),5:0.00}  {what}"));
    }
}
