using System.Globalization;

namespace Amberlea.Simulation;

/// <summary>The things that a player can do.</summary>
internal enum Deed
{
    Plant,
    Tend,
    Harvest,
    Water,
    EmptyBowl,
    ClearObstacle,
    Weed,
    CatchSeed,
    Decorate,
    UsePowerItem,
    OpenBundle,
    Merge,
    TakeFromTable,
    Sweep,
    AnswerOffer,
    Craft,
    TopUp,
    VisitOdile,
    SendTrip,
    CollectTrip,
    Hurry,
    Rebuild,
    TradeOrder,
    TradeBouquet,
    Buy,
    VisitFriend,
    GiveGift,
    TurnDownWish,
    TakeParcel,
    VisitSnail,
    FillMarketCrate,
    FillFairCrate,
    TakeDelivery,
    OpenPage,
    ClaimChore,
}

/// <summary>What a player did on one day.</summary>
internal sealed class DayEntry
{
    public int Acts { get; set; }
    public TimeSpan Played { get; set; }
    public Tally<Deed> Deeds { get; } = [];
    public Tally<ID> Gained { get; } = [];
    public Tally<ID> Spent { get; } = [];
}

/// <summary>What a player had in hand when she reached a level.</summary>
internal sealed record LevelEntry(double Day, int Nectar, int Amber, int Plants, int Stories);

/// <summary>Counts things; what was never counted is 0.</summary>
internal sealed class Tally<T> : Dictionary<T, int>
    where T : notnull
{
    public new int this[T thing]
    {
        get => TryGetValue(thing, out var count) ? count : 0;
        set => base[thing] = value;
    }
}

/// <summary>Keeps what is worth telling about a game.</summary>
internal sealed class Journal(DateTimeOffset begin, Func<DateTimeOffset> clock)
{
    private const int ACTS_OF_A_GOOD_VISIT = 12;

    private readonly List<(double Day, string What)> _events = [];
    private readonly SortedDictionary<int, DayEntry> _days = [];

    /// <summary>Each kind of fault, with the day on which it first showed.</summary>
    public Dictionary<string, double> Faults { get; } = [];

    public List<LevelEntry> Levels { get; } = [];
    public Tally<Deed> Deeds { get; } = [];
    public int Acts { get; private set; }
    public int Stories { get; private set; }
    public int StoryCount { get; set; }
    public int Hints { get; set; }
    public double LastStory { get; private set; }
    public TimeSpan LongestWait { get; private set; }
    public ID? LongestAwaited { get; private set; }
    public int Visits { get; private set; }

    /// <summary>Visits with little to do.</summary>
    public int ThinVisits { get; private set; }

    /// <summary>How garden, town and colony stood at the last visit.</summary>
    public string Standing { get; set; } = "";

    /// <summary>Days since the first start.</summary>
    public double Now => (clock() - begin).TotalDays;

    public DayEntry Today
    {
        get
        {
            var day = (clock().Date - begin.Date).Days + 1;
            if (!_days.TryGetValue(day, out var entry))
                _days.Add(day, entry = new());
            return entry;
        }
    }

    public void Note(string what) => _events.Add((Now, what));

    public void Note(Deed deed)
    {
        Deeds[deed]++;
        Today.Deeds[deed]++;
        Today.Acts++;
        Acts++;
    }

    public void NoteFault(string what) => Faults.TryAdd(what, Now);

    public void NoteStory(ID story)
    {
        if (TimeSpan.FromDays(Now - LastStory) is var wait && wait > LongestWait)
            (LongestWait, LongestAwaited) = (wait, story);
        (LastStory, Stories) = (Now, Stories + 1);
        Note(story.Value);
    }

    public void NoteVisit(int acts, TimeSpan length)
    {
        Visits++;
        ThinVisits += acts < ACTS_OF_A_GOOD_VISIT ? 1 : 0;
        Today.Played += length;
    }

    public void Print(TextWriter output, bool withEvents)
    {
        Line($"level  reached    in hand: nectar  amber  plants  stories done");
        foreach (var (index, level) in Levels.Index())
            Line($"{index + 1,5}  day {level.Day,4:0.0} {level.Nectar,17} {level.Amber,6} {level.Plants,7} {level.Stories,13}");

        Line($"\nday  acts  min  trips orders tools  nectar +/-    amber +/-  star dust");
        foreach (var (number, day) in _days)
        {
            var work = $"{day.Deeds[Deed.SendTrip],6} {day.Deeds[Deed.TradeOrder],6} {day.Deeds[Deed.ClearObstacle],5}";
            var money = $"{Turnover(day, CurrencyType.NECTAR)}  {Turnover(day, CurrencyType.HC)}";
            Line($"{number,3} {day.Acts,5} {day.Played.TotalMinutes,4:0} {work} {money} {day.Gained[CurrencyType.XP],10}");
        }

        output.WriteLine();
        foreach (var (day, what) in withEvents ? _events : [])
            Line($"  day {day,5:0.00}  {what}");

        output.WriteLine(string.Join(", ", Enum.GetValues<Deed>().Select(deed => $"{deed} {Deeds[deed]}")));
        Line($"stories {Stories}/{StoryCount}, the last on day {LastStory:0.0}");
        Line($"longest wait {LongestWait.TotalHours:0} h, for {LongestAwaited}");
        Line($"hints {Hints}, visits with little to do {ThinVisits}/{Visits}");
        output.WriteLine(Standing);

        static string Turnover(DayEntry day, ID item) => $"{day.Gained[item],5} {day.Spent[item],5}";

        void Line(FormattableString text) => output.WriteLine(text.ToString(CultureInfo.InvariantCulture));
    }
}
