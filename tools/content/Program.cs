using System.Globalization;
using Amberlea.ContentBuild;
using Amberlea.ContentBuild.Pictures;
using Amberlea.ContentBuild.Sounds;
using Amberlea.ContentBuild.Tables;

// Every kind of content has its line here.
IContentStep[] steps =
[
    new DesignDataStep(),
    new TextsStep(),
    new PictureStep(),
    new SkeletonStep(),
    new ScriptStep(),
    new FontStep(),
    new SoundStep(),
];

var content = new ContentTree(FindContent());
if (args.Length > 0)
    return Sheet(content, args);

using var alone = new Mutex(false, "amberlea-content-" + Fingerprints.Of(content.Root));
try
{
    alone.WaitOne();
}
catch (AbandonedMutexException)
{
    // The other build was stopped; what it wrote is checked below like everything else.
}

try
{
    var errors = new ContentBuilder(content, steps, Console.Out).Run();
    foreach (var error in errors)
        Console.Error.WriteLine($"error : {error}");
    return errors.Count == 0 ? 0 : 1;
}
finally
{
    alone.ReleaseMutex();
}

// --sheet FAMILY[,FAMILY…] OUT.png [SCALE] [WIDTH]; without a family it lists them.
static int Sheet(ContentTree content, string[] args)
{
    if (args[0] != "--sheet")
    {
        Console.Error.WriteLine($"\"{args[0]}\" is unknown. Without arguments the content is built; --sheet FAMILY OUT.png shows a family.");
        return 2;
    }

    try
    {
        var families = PictureLibrary.Read(content).Drawings.Values.GroupBy(d => d.Family).ToDictionary(f => f.Key, f => f.ToList());
        var family = args.Length < 3 ? [] : args[1].Split(',').SelectMany(name => families.GetValueOrDefault(name, [])).ToList();
        if (family.Count == 0)
        {
            Console.WriteLine($"Families: {string.Join(", ", families.Keys.Order(StringComparer.Ordinal))}");
            return args.Length < 3 ? 0 : 2;
        }

        ContactSheet.Write(family, args[2], args.Length > 3 ? double.Parse(args[3], CultureInfo.InvariantCulture) : 1, args.Length > 4 ? int.Parse(args[4], CultureInfo.InvariantCulture) : 1500);
        return 0;
    }
    catch (ContentException wrong)
    {
        Console.Error.WriteLine(wrong.Message);
        return 1;
    }
}

static string FindContent()
{
    for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
        if (File.Exists(Path.Combine(folder.FullName, "content", "Content.targets")))
            return Path.Combine(folder.FullName, "content");

    throw new DirectoryNotFoundException($"No folder content/ above {AppContext.BaseDirectory}.");
}
