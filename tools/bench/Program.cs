using Amberlea.Bench;
using Amberlea.Desktop;

const string HELP = """
    dotnet run --project tools/bench -c Release -- [--game FOLDER] [--pictures FOLDER] [travels frames saves memory engine starts]

      --game FOLDER      goes on with a copy of that data folder, instead of a new player at the last level
      --pictures FOLDER  writes pictures of what is measured
      --portraits FOLDER takes the pictures of the README instead (docs/README.md)
      travels, frames …  measures only these
    """;
string[] groups = ["travels", "frames", "saves", "memory", "engine", "starts"];

var rest = args.ToList();
var (kept, pictures, portraits) = (Take("--game"), Take("--pictures"), Take("--portraits"));
if (rest.Except(groups).Any())
{
    Console.Error.WriteLine(HELP);
    return 1;
}

var folder = Directory.CreateTempSubdirectory("amberlea-bench-");
try
{
    var home = Path.Combine(folder.FullName, "home");
    Directory.CreateDirectory(home);
    if (kept is not null)
        Copy(kept, home);
    if (pictures is not null)
        Directory.CreateDirectory(pictures);

    WindowLibrary.Find();
    using (var window = new BenchWindow(home, portraits is null ? MeasureInWindow : shown => new Portraits(shown, portraits).Take()))
        window.Run();
    if (portraits is not null)
        return 0;

    Measure("engine", () => Figures.Print("updates_ms", Updates.Measure()));
    Measure("starts", () =>
    {
        var (firstPicture, playable) = Starts.Measure(home);
        Figures.Print("first_picture_seconds", firstPicture);
        Figures.Print("playable_seconds", playable);
    });
    return 0;
}
finally
{
    folder.Delete(recursive: true);
}

void MeasureInWindow(BenchWindow window)
{
    var figures = new Figures(window, pictures);
    figures.FillWorlds();
    Measure("travels", figures.MeasureTravels);
    Measure("frames", figures.MeasureFrames);
    Measure("saves", figures.MeasureSaves);
    Measure("memory", figures.MeasureMemory);
    Measure("engine", () => Figures.Print("sprites_ratio", SpriteRatio.Measure(window.GraphicsDevice, folder.FullName)));
    window.Runtime.Enter();
}

void Measure(string group, Action measure)
{
    if (rest.Count == 0 || rest.Contains(group))
        measure();
}

string? Take(string option)
{
    var at = rest.IndexOf(option);
    if (at < 0 || at == rest.Count - 1)
        return null;

    var value = rest[at + 1];
    rest.RemoveRange(at, 2);
    return value;
}

static void Copy(string from, string to)
{
    foreach (var file in Directory.EnumerateFiles(from, "*", SearchOption.AllDirectories))
    {
        var copy = Path.Combine(to, Path.GetRelativePath(from, file));
        Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
        File.Copy(file, copy);
    }
}
