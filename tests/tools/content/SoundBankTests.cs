/*
 * Searches the game's sources, scripts and tables for event paths and checks each against the
 * events of the built sound bank, so a path without an event fails the test.
 */
using System.Text.RegularExpressions;

namespace Amberlea.Tests.ContentBuild;

public sealed partial class SoundBankTests
{
    private static readonly string[] SOURCES = ["game", "foundation", "platform", "login", "desktop", "content/scripts", "content/data"];

    [Fact]
    public void Every_event_that_the_game_names_can_be_heard()
    {
        var bank = SoundBank.Read(Path.Combine(ContentFolder.Find(), "sounds"));
        var root = Path.Combine(ContentFolder.Find(), "..", "..");
        // Absent folders are skipped, and so is anything below obj or bin.
        var named = SOURCES.Select(folder => Path.Combine(root, folder)).Where(Directory.Exists)
            .SelectMany(folder => Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
            .Where(file => !file.Contains($"{Path.DirectorySeparatorChar}obj{Path.DirectorySeparatorChar}") && !file.Contains($"{Path.DirectorySeparatorChar}bin{Path.DirectorySeparatorChar}"))
            .SelectMany(file => EventPath().Matches(File.ReadAllText(file)).Select(match => match.Value))
            .ToHashSet();
        // With no path found, the check below would pass without looking at anything.
        Assert.NotEmpty(named);

        // A path that the game goes on building ends with a slash.
        Assert.All(named, path => Assert.Contains(bank.Events.Keys,
            known => path.EndsWith('/') ? known.StartsWith(path, StringComparison.Ordinal) : known == path));
    }

    /// <summary>
    /// The match ends at the first other character: "event:/UI/{name}" gives event:/UI/, which the
    /// test takes as the beginning of a known path.
    /// </summary>
    [GeneratedRegex("event:/[A-Za-z0-9_/]+")]
    private static partial Regex EventPath();
}
