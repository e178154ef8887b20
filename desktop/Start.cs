using Amberlea.Gallery;
using Engine;

namespace Amberlea.Desktop;

/// <summary>Opens the first screen.</summary>
internal sealed class Start
{
    private const string FIRST_SCENE = "GardenScene";

    private readonly SceneHandle _screen;

    public Start(Runtime runtime, Options options)
    {
        runtime.Scenes.Register(typeof(Garden.GardenScene).Assembly);
        var scene = options.Scene ?? Page(options.Gallery) ?? FIRST_SCENE;
        if (!runtime.Scenes.Knows(scene))
            throw new UsageException($"There is no screen \"{scene}\".");

        _screen = runtime.Scenes.Load(scene);
    }

    /// <summary>The screen that was asked for stands.</summary>
    public bool IsOpen => _screen.IsLoaded;

    private static string? Page(string? page) => page?.Length switch
    {
        null => null,
        0 => GalleryPage.KEY,
        _ => $"{GalleryPage.KEY}/{page}",
    };
}
