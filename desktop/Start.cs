using Amberlea.App;
using Amberlea.Gallery;
using Engine;
using Hubline;
using Quillon.Gatewise.UI;
using Quillon.Kilnwork;

namespace Amberlea.Desktop;

/// <summary>Opens the game, or the one screen that the command line asks for.</summary>
internal sealed class Start : IDisposable
{
    private readonly SceneHandle? _page;
    private readonly NetworkWatch? _network;
    private Shortcut? _shortcut;

    /// <summary>Shows one page and no game.</summary>
    public Start(SceneHandle page) => _page = page;

    /// <param name="connection">The gallery never asks for it.</param>
    public Start(Runtime runtime, Options options, BuildSettings build, Lazy<ServerConnection> connection)
    {
        if (options.Gallery is { } gallery)
        {
            runtime.Scenes.Register(typeof(LoginView).Assembly);
            runtime.Scenes.Register(typeof(GalleryPage).Assembly);
            CutscenesPage.RegisterAll(runtime);
            runtime.Input.DoubleClickSeconds = AmberleaInstaller.DOUBLE_CLICK_SECONDS;
            var page = gallery.Length == 0 ? GalleryPage.KEY : $"{GalleryPage.KEY}/{gallery}";
            _page = runtime.Scenes.Knows(page)
                ? runtime.Scenes.Load(page)
                : throw new UsageException($"The gallery has no page \"{gallery}\".");
            _page.Loaded.Forget();
            return;
        }

        var server = connection.Value;
        if (server.NeedsNetwork)
            _network = new(runtime.Device);
        AmberleaInstaller.Install(runtime, new(
            server.Client,
            new KeyChain(),
            new ServerConstants
            {
                APINAME = server.ApiName,
                PRODUCTION_SERVER_URL = server.Address,
                STAGING_SERVER_URL = server.Address,
                GLOBAL_NEWS_SERVER_URL = server.Address,
                OAUTH_CLIENT_ID = build.OAuthClientId,
                OAUTH_CLIENT_SECRET = build.OAuthClientSecret,
                PRIVACY_POLICY_LINK = build.PrivacyPolicy,
            },
            new BuildConfiguration
            {
                iosBuildNumber = build.Build,
                androidVersionCode = build.Build,
                AllowOfflinePlay = build.AllowOfflinePlay,
                EnableDeveloperFeatures = build.EnableDeveloperFeatures,
                DebugMenu = build.DebugMenu,
            },
            new EventFile(runtime.Device.DataFolder),
            build.ContentKey,
            build.PrivacyPolicy,
            build.TermsOfService)
        {
            OutsideServer = server.Outside,
            Links = new(build.CommunityPage, build.FeedbackForm),
            HeadStart = options.Level is { } level ? new(level) : null,
        });
        if (options.Scene is { } scene && !runtime.Scenes.Knows(scene))
            throw new UsageException($"There is no screen \"{scene}\".");

        if (options.Scene is not null || options.Capture is not null)
            _shortcut = new(runtime, options.Scene);
        AmberleaInstaller.Start(runtime);
    }

    /// <summary>The screen that was asked for has been reached.</summary>
    public bool IsOpen => _page?.IsLoaded ?? _shortcut?.IsThere ?? true;

    /// <summary>Goes on towards that screen; once before each frame. From there on the player goes where she likes.</summary>
    public void Step()
    {
        _shortcut?.Step();
        if (IsOpen)
            _shortcut = null;
    }

    public void Dispose() => _network?.Dispose();
}
