using System.Globalization;

namespace Amberlea.Bench;

/// <summary>Measures the late game and prints a line for each figure; engine/README.md explains them.</summary>
/// <param name="pictures">A folder for pictures of what was measured.</param>
internal sealed class Figures(BenchWindow window, string? pictures)
{
    private const double SETTLING = 4;
    private const double WATCHING = 6;
    private const int SAVES = 9;

    /// <summary>Whole round trips, so that memory is compared in the same world.</summary>
    private const int TRAVELS = 102;

    /// <summary>Each way between two worlds once.</summary>
    private static readonly World[] ROUND_TRIP = [World.Hive, World.Map, World.Garden, World.Map, World.Hive, World.Garden];

    private readonly LateGame _game = new(window);

    public static void Print(string name, double value) =>
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name} {value:0.##}"));

    public void FillWorlds()
    {
        _game.Complete();
        _game.Garden.ShowWhole();
        _game.Garden.FillFreeCells();
        window.Play(SETTLING);
    }

    public void MeasureTravels()
    {
        var travels = ROUND_TRIP.Concat(ROUND_TRIP).Select(world => (World: world, Seconds: _game.TravelTo(world))).ToList();
        Print("travel_seconds", travels.Max(travel => travel.Seconds));
        Print(
            "garden_load_seconds", Measures.Median(travels.Where(travel => travel.World == World.Garden).Select(travel => travel.Seconds)));
    }

    public void MeasureFrames()
    {
        var bytes = 0.0;
        foreach (var world in new[] { World.Hive, World.Map, World.Garden })
        {
            var name = world.ToString().ToLowerInvariant();
            _game.TravelTo(world);
            _game.ShowWhole(world);
            window.Play(SETTLING);
            var frames = window.Play(WATCHING);
            bytes = Math.Max(bytes, Measures.Median(frames.Select(frame => (double)frame.Bytes)));
            Print($"{name}_frame_ms", Measures.Median(frames.Select(frame => frame.Work)));
            Print($"{name}_fps", 1000 * frames.Count(frame => frame.IsShown) / frames.Sum(frame => frame.Whole));
            Print($"{name}_draw_calls", window.Renderer.Calls);
            if (pictures is not null)
                window.WritePicture(Path.Combine(pictures, name + ".png"));
        }

        Print("steady_frame_bytes", bytes);
    }

    public void MeasureSaves()
    {
        var plain = Measures.Median(window.Play(seconds: 1).Select(frame => frame.Work));
        Print("save_frame_ms", Measures.Median(Enumerable.Range(0, SAVES).Select(_ => _game.Save())) - plain);
    }

    public void MeasureMemory()
    {
        _game.OpenEverything();
        window.Play(seconds: 1);
        Print("memory_mb", Environment.WorkingSet / 1e6);
        for (var travel = 0; travel < TRAVELS; travel++)
            _game.TravelTo(ROUND_TRIP[travel % ROUND_TRIP.Length]);
        window.Play(seconds: 1);
        Print("memory_after_travels_mb", Environment.WorkingSet / 1e6);
    }
}
