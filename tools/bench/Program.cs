using System.Globalization;
using Amberlea.Bench;

// Each line is a figure that engine/README.md explains.
Print("updates_ms", Updates.Measure());
using (var window = new BenchWindow { PictureFile = args is ["--picture", var file] ? file : null })
{
    window.Run();
    Print("sprites_ratio", window.SpritesRatio);
    Print("steady_frame_bytes", window.SteadyFrameBytes);
    Print("garden_frame_ms", window.GardenFrameMilliseconds);
    Print("garden_load_seconds", window.GardenLoadSeconds);
    Print("garden_draw_calls", window.GardenDrawCalls);
}

Print("first_picture_seconds", FirstPicture.Measure());

static void Print(string name, double value) => Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{name} {value:0.##}"));
