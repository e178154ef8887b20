using Amberlea.Core;
using Amberlea.Gallery;
using Amberlea.GlobalInstallers;
using Amberlea.Server;
using Engine;
using Hubline;
using Quillon.Kilnwork;

namespace Amberlea.Desktop;

/// <summary>Opens the game, or the one screen that the command line asks for.</summary>
internal sealed class Start : IDisposable
{
    private readonly Shortcut? _shortcut;
    private readonly SceneHandle? _page;
    private readonly HttpClient? _server;

    public Start(Runtime runtime, Options options, BuildSettings build)
    {
        if (options.Gallery is { } gallery)
        {
            runtime.Scenes.Register(typeof(GalleryPage).Assembly);
            CutscenesPage.RegisterAll(runtime);
            var page = gallery.Length == 0 ? GalleryPage.KEY : $"{GalleryPage.KEY}/{gallery}";
            _page = runtime.Scenes.Knows(page) ? runtime.Scenes.Load(page) : throw new UsageException($"The gallery has no page \"{gallery}\".");
            return;
        }

        var address = Environment.GetEnvironmentVariable("AMBERLEA_SERVER") is { Length: > 0 } chosen ? chosen : build.Server;
        _server = address.Length > 0
            ? new HttpClient()
            : new HttpClient(new LocalServer(new PlatformOptions { DataFolder = Path.Combine(runtime.Device.DataFolder, "server") }));
        var constants = address.Length > 0
            ? new ServerConstants
            {
                APINAME = "amberlea",
                PRODUCTION_SERVER_URL = address,
                STAGING_SERVER_URL = address,
                GLOBAL_NEWS_SERVER_URL = address,
                PRIVACY_POLICY_LINK = build.PrivacyPolicy,
            }
            : new ServerConstants { APINAME = "amberlea", PRIVACY_POLICY_LINK = build.PrivacyPolicy };

        AmberleaInstaller.Install(runtime, new(
            _server,
            new KeyChain(),
            constants,
            new BuildConfiguration { iosBuildNumber = build.Build, AllowOfflinePlay = build.AllowOfflinePlay, EnableDeveloperFeatures = build.EnableDeveloperFeatures },
            new EventFile(runtime.Device.DataFolder),
            build.ContentKey,
            build.PrivacyPolicy,
            build.TermsOfService));
        if (options.Scene is { } scene && !runtime.Scenes.Knows(scene))
            throw new UsageException($"There is no screen \"{scene}\".");

        if (options.Scene is not null || options.Capture is not null)
            _shortcut = new(runtime, options.Scene);
        AmberleaInstaller.Start(runtime);
    }

    /// <summary>The screen that was asked for stands.</summary>
    public bool IsOpen => _page?.IsLoaded ?? _shortcut?.IsThere ?? true;

    /// <summary>Goes on towards that screen; once before each frame.</summary>
    public void Step() => _shortcut?.Step();

    public void Dispose() => _server?.Dispose();
}
