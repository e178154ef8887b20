/*
 * Plays simulated games as the arguments ask and turns their outcome into an exit code: 0 for a
 * good end, 1 for complaints, 2 for arguments or a folder it can't use. With "all", Judge plays a
 * batch for each of two rhythms and weighs it as a whole; otherwise one Player plays, its files
 * are copied if a folder is given, and its Journal is printed. Both ways pass the Journal to
 * Complaints, which must wait until Play has returned.
 */
using System.Globalization;
using Amberlea.Simulation;
using Amberlea.Tutorials;

const string HELP = """
    Plays the real game without a window, from the first clover to the last story.

      NUMBER [-v] [--evening]        one game with that luck; -v adds its events, --evening plays twice a day in place of four times
      NUMBER --sounds                adds how often each sound was heard
      NUMBER --keep FOLDER --day N   leaves its data folder as it is on day N, with its calendar ending now
      all [--games N] [--jobs N]     twelve games in each of the two rhythms, and a verdict
    """;

// Judge formats its lines on pool threads, which take this default. Without it the decimal sign
// would follow the machine's settings.
CultureInfo.DefaultThreadCurrentCulture = CultureInfo.InvariantCulture;
if (args is ["all", ..])
{
    // The single & plays and prints the second rhythm even when the first has failed.
    var holds = Judge(Rhythm.CALM) & Judge(Rhythm.EVENING);
    Console.WriteLine(holds ? "The game holds." : "The game needs another look.");
    return holds ? 0 : 1;
}

var (folder, lastDay) = (Option("--keep"), Number("--day"));
// A missing --day is null and passes the test against 1, while --day 0 fails it. Keeping needs a
// day, because the start is counted back from it.
if (args.Length == 0 || !int.TryParse(args[0], out var luck) || lastDay < 1 || (folder is not null && lastDay is null))
{
    Console.WriteLine(HELP);
    return 2;
}

// Asked before the game is played, because Keep copies without overwriting and would throw only at
// the end. Exists answers false for null, so a game without a folder passes.
if (Directory.Exists(folder) && Directory.EnumerateFileSystemEntries(folder).Any())
{
    Console.Error.WriteLine($"{folder} isn't empty. A game is only kept where it overwrites nothing.");
    return 2;
}

// With --day 3 the first day begins two days and 22 hours ago, which puts bedtime on the third day
// at this moment.
var start = folder is null
    ? StartOf(luck)
    : TimeProvider.System.GetLocalNow() - Rhythm.BEDTIME - TimeSpan.FromDays(lastDay!.Value - 1);
using var player = new Player(luck, start) { OnDayEnded = Console.WriteLine };
player.Play(args.Contains("--evening") ? Rhythm.EVENING : Rhythm.CALM, lastDay);
if (folder is not null)
    player.Keep(folder);

Console.WriteLine();
player.Journal.Print(Console.Out, withEvents: args.Contains("-v"));
if (args.Contains("--sounds"))
    player.PrintSounds(Console.Out);
// A game cut short by --day has to answer only for its faults, not for untold stories or hints.
var complaints = Complaints(player.Journal, isWhole: lastDay is null).ToList();
complaints.ForEach(complaint => Console.WriteLine($"  - {complaint}"));
return complaints.Count == 0 ? 0 : 1;

// Null if the name is absent or is the last argument.
string? Option(string name) => args.SkipWhile(argument => argument != name).ElementAtOrDefault(1);

int? Number(string name) => int.TryParse(Option(name), out var number) ? number : null;

// Each luck begins on another day, so that weekdays, markets and fairs fall differently.
static DateTimeOffset StartOf(int luck) => new DateTimeOffset(2027, 3, 24, 0, 0, 0, TimeSpan.Zero).AddDays(2 * (luck % 14));

static IEnumerable<string> Complaints(Journal game, bool isWhole)
{
    foreach (var (what, day) in game.Faults)
        yield return $"day {day:0.00}: {what}";
    if (isWhole && game.Stories < game.StoryCount)
        yield return $"only {game.Stories} of {game.StoryCount} stories were told";
    if (isWhole && game.Hints < TutorialManager.HINT_STEP_COUNT)
        yield return $"hint {game.Hints} never came to its end";
}

bool Judge(Rhythm rhythm)
{
    const int LEVEL = 20;
    const int HOURS_OF_PATIENCE = 50;

    var games = new Journal[Number("--games") ?? 12];
    // Each run writes only its own slot, so the array needs no lock. The luck comes from the
    // index, not from the order in which threads finish.
    Parallel.For(0, games.Length, new() { MaxDegreeOfParallelism = Number("--jobs") ?? Environment.ProcessorCount }, index =>
    {
        using var one = new Player(luck: index + 1, StartOf(index + 1));
        one.Play(rhythm, lastDay: null);
        var game = games[index] = one.Journal;
        Console.WriteLine($"luck {index + 1}: level {LEVEL} on day {TopDay(game):0.0}, {game.Stories} stories by day {game.LastStory:0.0}, "
            + $"longest wait {game.LongestWait.TotalHours:0} h for {game.LongestAwaited}"
            + string.Concat(Complaints(game, isWhole: true).Select(complaint => $"\n  - {complaint}")));
    });

    // One game that misses the level makes the latest day infinite, and so fails the verdict on
    // the days.
    var (earliest, latest, wait) = (games.Min(TopDay), games.Max(TopDay), games.Max(game => game.LongestWait.TotalHours));
    var (thin, visits) = (games.Sum(game => game.ThinVisits), games.Sum(game => game.Visits));
    Console.WriteLine($"{rhythm.Name}: level {LEVEL} on day {earliest:0} to {latest:0}, "
        + $"the last story on day {games.Min(game => game.LastStory):0} to {games.Max(game => game.LastStory):0}, "
        + $"longest wait for a story {wait:0} h, visits with little to do {thin} of {visits}");

    var undone = Enum.GetValues<Deed>().Where(deed => games.All(game => game.Deeds[deed] == 0)).ToList();
    (bool IsBad, string What)[] verdicts =
    [
        (games.Any(game => Complaints(game, isWhole: true).Any()), "not every game came to a good end"),
        (earliest < rhythm.EarliestEnd || latest > rhythm.LatestEnd,
            $"level {LEVEL} belongs between day {rhythm.EarliestEnd} and {rhythm.LatestEnd}"),
        (wait > HOURS_OF_PATIENCE, "a story kept somebody waiting for more than two days"),
        (thin > visits / 20, "more than one visit in twenty had little to do"),
        (undone.Count > 0, $"nobody came to {string.Join(", ", undone)}"),
    ];
    foreach (var (_, what) in verdicts.Where(verdict => verdict.IsBad))
        Console.WriteLine($"  - {what}");
    return !verdicts.Any(verdict => verdict.IsBad);

    // The twentieth entry has index 19; a shorter list counts as never.
    static double TopDay(Journal game) => game.Levels.ElementAtOrDefault(LEVEL - 1)?.Day ?? double.PositiveInfinity;
}
