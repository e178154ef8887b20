using System.Globalization;
using Amberlea.ContentBuild;
using Amberlea.Simulation;
using Engine;

// Plays the design data, to see whether it is still pleasant after a change:
// "all" tries many kinds of luck in two rhythms and judges; a number shows one game with that luck, "-v" with its events.
var design = new Design(new ContentTree(Path.Combine(ContentFolder.Find(), "..")));
if (args.Contains("all"))
{
    var holds = Judge(Rhythm.CALM) & Judge(Rhythm.EVENING);
    Console.WriteLine(holds ? "The economy holds." : "The economy needs another look.");
    return holds ? 0 : 1;
}

var seed = args.Select(a => int.TryParse(a, CultureInfo.InvariantCulture, out var number) ? number : 0).FirstOrDefault(n => n > 0, 1);
var player = new Player(design, seed).Play(Rhythm.CALM);
player.Journal.Print(Console.Out, design, args.Contains("-v"));
Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"stories {player.Town.StoriesDone}/{design.Stories.Count}, longest wait for the next story {player.Journal.LongestWait / 3600:0} h, thin visits {player.Journal.ThinVisits}/{player.Journal.Visits}"));
Console.WriteLine($"garden {player.Garden.ObstaclesLeft} obstacles left, {player.Town.HousesLivedIn}/{design.Buildings.Count} houses, friends {string.Join(' ', player.Neighbours.FriendLevels)}, ranks {string.Join(' ', player.Bees.Values.Select(b => b.Rank))}");
return 0;

bool Judge(Rhythm rhythm)
{
    const int GAMES = 12;
    const int LEVEL = 20;

    var players = ParallelEnumerable.Range(1, GAMES).Select(luck => new Player(design, luck).Play(rhythm)).ToList();
    var top = players.ConvertAll(p => p.Journal.Levels.Count >= LEVEL ? p.Journal.DaysUntil(p.Journal.Levels[LEVEL - 1].When) : double.PositiveInfinity);
    var end = players.ConvertAll(p => p.Journal.DaysUntil(p.Journal.LastStory));
    var wait = players.Max(p => p.Journal.LongestWait) / 3600;
    var (thin, visits) = (players.Sum(p => p.Journal.ThinVisits), players.Sum(p => p.Journal.Visits));
    Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{rhythm.Name}: level {LEVEL} on day {top.Min():0} to {top.Max():0}, the last of {design.Stories.Count} stories on day {end.Min():0} to {end.Max():0}, longest wait for a story {wait:0} h, visits with little to do {thin} of {visits}"));

    (bool IsBad, string What)[] verdicts =
    [
        (players.Exists(p => !p.Town.HasFinishedStory), "somebody never finished the story"),
        (top.Min() < rhythm.EarliestEnd || top.Max() > rhythm.LatestEnd, $"level {LEVEL} belongs between day {rhythm.EarliestEnd} and {rhythm.LatestEnd}"),
        (wait > 50, "a story kept somebody waiting for more than two days"),
        (thin > visits / 20, "more than one visit in twenty had little to do"),
    ];
    foreach (var (_, what) in verdicts.Where(v => v.IsBad))
        Console.WriteLine($"  - {what}");
    return !verdicts.Any(v => v.IsBad);
}
