using System.Diagnostics;
using System.Globalization;

namespace Amberlea.Bench;

/// <summary>How long a player waits from the start of the process to the first picture of the garden.</summary>
internal static class FirstPicture
{
    private const int STARTS = 5;

    public static double Measure() => Measures.Median(Enumerable.Range(0, STARTS).Select(_ => Start()));

    private static double Start()
    {
        var folder = Directory.CreateTempSubdirectory("amberlea-bench-");
        var start = new ProcessStartInfo(
            "dotnet", [Path.Combine(AppContext.BaseDirectory, "Amberlea.dll"), "--scene", "GardenScene", "--seconds", "0"])
        {
            RedirectStandardOutput = true,
            RedirectStandardError = true,
        };
        start.Environment["AMBERLEA_HOME"] = folder.FullName;
        using var game = Process.Start(start)!;
        game.ErrorDataReceived += (_, _) => { };
        game.BeginErrorReadLine();
        var output = game.StandardOutput.ReadToEnd();
        game.WaitForExit();
        folder.Delete(recursive: true);
        var line = output.Split('\n').FirstOrDefault(l => l.StartsWith("First picture after ", StringComparison.Ordinal))
            ?? throw new InvalidOperationException($"The game ended with {game.ExitCode} and showed no picture.");
        return double.Parse(line.Split(' ')[3], CultureInfo.InvariantCulture);
    }
}
