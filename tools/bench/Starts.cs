using System.Diagnostics;
using System.Globalization;

namespace Amberlea.Bench;

/// <summary>How long a player waits from the start of the process, in seconds.</summary>
internal static class Starts
{
    private const int STARTS = 5;

    /// <param name="folder">The data folder of the game that goes on.</param>
    public static (double FirstPicture, double Playable) Measure(string folder)
    {
        var outputs = Enumerable.Range(0, STARTS).Select(_ => Start(folder)).ToList();
        return (Median("First picture after "), Median("Playable after "));

        double Median(string moment) => Measures.Median(outputs.Select(output =>
            double.Parse(output.Split(moment)[1].Split(' ')[0], CultureInfo.InvariantCulture)));
    }

    private static string Start(string folder)
    {
        var program = Path.Combine(AppContext.BaseDirectory, "Amberlea.dll");
        var start = new ProcessStartInfo("dotnet", [program, "--scene", "GardenScene", "--seconds", "0"]) { RedirectStandardOutput = true };
        start.Environment["AMBERLEA_HOME"] = folder;
        using var game = Process.Start(start)!;
        var output = game.StandardOutput.ReadToEnd();
        game.WaitForExit();
        return game.ExitCode == 0 ? output : throw new InvalidOperationException($"The game ended with {game.ExitCode}.");
    }
}
