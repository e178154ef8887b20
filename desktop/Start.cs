using Amberlea.App;
using Amberlea.Gallery;
using Amberlea.Server;
using Engine;
using Hubline;
using Quillon.Gatewise.UI;
using Quillon.Kilnwork;

namespace Amberlea.Desktop;

/// <summary>Opens the game, or the one screen that the command line asks for.</summary>
internal sealed class Start : IDisposable
{
    private static readonly TimeSpan REQUEST_TIMEOUT = TimeSpan.FromSeconds(20);
    private static readonly TimeSpan CONNECT_TIMEOUT = TimeSpan.FromSeconds(5);

    private readonly SceneHandle? _page;
    private readonly HttpClient? _server;
    private readonly NetworkWatch? _network;
    private Shortcut? _shortcut;

    public Start(Runtime runtime, Options options, BuildSettings build)
    {
        if (options.Gallery is { } gallery)
        {
            runtime.Scenes.Register(typeof(LoginView).Assembly);
            runtime.Scenes.Register(typeof(GalleryPage).Assembly);
            CutscenesPage.RegisterAll(runtime);
            var page = gallery.Length == 0 ? GalleryPage.KEY : $"{GalleryPage.KEY}/{gallery}";
            _page = runtime.Scenes.Knows(page) ? runtime.Scenes.Load(page) : throw new UsageException($"The gallery has no page \"{gallery}\".");
            _page.Loaded.Forget();
            return;
        }

        var own = new PlatformOptions { DataFolder = Path.Combine(runtime.Device.DataFolder, "server"), KeepsCopy = true };
        var chosen = Environment.GetEnvironmentVariable("AMBERLEA_SERVER") is { Length: > 0 } variable ? variable : build.Server;
        _server = chosen.Length > 0 ? new HttpClient(new SocketsHttpHandler { ConnectTimeout = CONNECT_TIMEOUT }) { Timeout = REQUEST_TIMEOUT } : new HttpClient(new LocalServer(own));
        var address = chosen.Length > 0 ? chosen : own.PublicAddress;
        if (!Uri.TryCreate(address, UriKind.Absolute, out var server) || server.Scheme is not ("http" or "https"))
            throw new UsageException($"The server's address \"{address}\" is no web address.");

        if (chosen.Length > 0 && !server.IsLoopback)
            _network = new(runtime.Device);
        AmberleaInstaller.Install(runtime, new(
            _server,
            new KeyChain(),
            new ServerConstants
            {
                APINAME = own.ApiName,
                PRODUCTION_SERVER_URL = address,
                STAGING_SERVER_URL = address,
                GLOBAL_NEWS_SERVER_URL = address,
                OAUTH_CLIENT_ID = build.OAuthClientId,
                OAUTH_CLIENT_SECRET = build.OAuthClientSecret,
                PRIVACY_POLICY_LINK = build.PrivacyPolicy,
            },
            new BuildConfiguration
            {
                iosBuildNumber = build.Build,
                AllowOfflinePlay = build.AllowOfflinePlay,
                EnableDeveloperFeatures = build.EnableDeveloperFeatures,
                DebugMenu = build.DebugMenu,
            },
            new EventFile(runtime.Device.DataFolder),
            build.ContentKey,
            build.PrivacyPolicy,
            build.TermsOfService)
        {
            OutsideServer = chosen,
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

    /// <summary>Gives up the calls that the server hasn't answered yet.</summary>
    public void CancelRequests() => _server?.CancelPendingRequests();

    public void Dispose()
    {
        _server?.Dispose();
        _network?.Dispose();
    }
}
