using System.Globalization;

namespace Amberlea.Desktop;

/// <summary>The command line was not understood.</summary>
public sealed class UsageException(string message) : Exception(message);

/// <summary>What the command line asks for.</summary>
public sealed record Options
{
    public const string HELP = """
        dotnet run --project desktop -- [options]

          --scene ID           opens another screen than the first
          --level N            lets a new player begin behind the tutorial, at a level
          --gallery [PAGE]     opens the gallery of widgets, or one of its pages
          --size WIDTHxHEIGHT  the window's size in pixels, at least 960x540
          --capture FILE.png   waits until the screen has settled, writes its picture and ends
          --seconds N          goes on for N seconds first, or ends after them

        AMBERLEA_HOME moves the folder in which the game keeps its files.
        """;

    public string? Scene { get; private init; }

    /// <summary>The gallery's page; empty for its list of pages.</summary>
    public string? Gallery { get; private init; }

    public string? Capture { get; private init; }

    public int? Level { get; private init; }

    public double? Seconds { get; private init; }

    public (int Width, int Height)? Size { get; private init; }

    /// <summary>The game ends by itself, so nobody need sit before it.</summary>
    public bool IsUnattended => Capture is not null || Seconds is not null;

    public bool ShowsHelp { get; private init; }

    public static Options Read(IReadOnlyList<string> arguments)
    {
        var options = new Options();
        for (var i = 0; i < arguments.Count; i++)
        {
            var option = arguments[i];
            string Value() => i + 1 < arguments.Count && !arguments[i + 1].StartsWith("--", StringComparison.Ordinal)
                ? arguments[++i]
                : throw new UsageException($"{option} needs a value. --help lists the options.");

            options = option switch
            {
                "--scene" => options with { Scene = Value() },
                "--gallery" => options with
                {
                    Gallery = i + 1 < arguments.Count && !arguments[i + 1].StartsWith("--", StringComparison.Ordinal) ? arguments[++i] : "",
                },
                "--level" => options with { Level = ReadLevel(option, Value()) },
                "--capture" => options with { Capture = Value() },
                "--seconds" => options with { Seconds = Number(option, Value()) },
                "--size" => options with { Size = Pair(option, Value()) },
                "--help" or "-h" => options with { ShowsHelp = true },
                _ => throw new UsageException($"There is no option {option}. --help lists the options."),
            };
        }

        return options;
    }

    private static double Number(string option, string text) =>
        double.TryParse(text, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new UsageException($"{option} needs a number of seconds, not \"{text}\".");

    private static int ReadLevel(string option, string text) =>
        int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var level) && level > 0
            ? level
            : throw new UsageException($"{option} needs a level, not \"{text}\".");

    private static (int Width, int Height) Pair(string option, string text) =>
        text.Split('x') is [var width, var height]
        && int.TryParse(width, NumberStyles.None, CultureInfo.InvariantCulture, out var w) && w is > 0 and <= 8192
        && int.TryParse(height, NumberStyles.None, CultureInfo.InvariantCulture, out var h) && h is > 0 and <= 8192
            ? (w, h)
            : throw new UsageException($"{option} needs a size such as 1280x720, not \"{text}\".");
}
