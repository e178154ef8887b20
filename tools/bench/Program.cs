using System.Globalization;
using Amberlea.Bench;

// Each line is a figure that engine/README.md explains.
Print("updates_ms", Updates.Measure());
using (var window = new BenchWindow())
{
    window.Run();
    Print("sprites_ratio", window.SpritesRatio);
    Print("steady_frame_bytes", window.SteadyFrameBytes);
}

Print("first_picture_seconds", FirstPicture.Measure());

static void Print(string name, double value) => Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name} {value:0.##}"));
