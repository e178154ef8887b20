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
    new ProgramIconStep(),
    new SkeletonStep(),
    new ScriptStep(),
    new FontStep(),
    new SoundStep(),
];

var content = new ContentTree(FindContent());

// What is packed goes to players, so it must be what the sources say now.
var isPacking = args is ["--pack", _, ..];
if (args.Length > 0 && !isPacking)
    return Commands.Run(content, args);

// Each node of a parallel build may have a session of its own.
using var alone = new Mutex(false, @"Global\amberlea-content-" + Fingerprints.Of(content.Root));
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
    return errors.Count > 0 ? 1 : isPacking ? Commands.Run(content, args) : 0;
}
finally
{
    alone.ReleaseMutex();
}

static string FindContent()
{
    for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
        if (File.Exists(Path.Combine(folder.FullName, "content", "Content.targets")))
            return Path.Combine(folder.FullName, "content");

    throw new DirectoryNotFoundException($"No folder content/ above {AppContext.BaseDirectory}.");
}
