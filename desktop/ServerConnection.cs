using Amberlea.Server;

namespace Amberlea.Desktop;

/// <summary>The way to the platform server that a setting names, or else to the game's own, which starts with it.</summary>
internal sealed class ServerConnection : IDisposable
{
    private static readonly TimeSpan REQUEST_TIMEOUT = TimeSpan.FromSeconds(20);
    private static readonly TimeSpan CONNECT_TIMEOUT = TimeSpan.FromSeconds(5);

    /// <param name="folder">Where the game keeps its files.</param>
    public ServerConnection(BuildSettings build, string folder)
    {
        var own = new PlatformOptions { DataFolder = Path.Combine(folder, DataFolder.SERVER), IsGamesOwn = true };
        Outside = Environment.GetEnvironmentVariable("AMBERLEA_SERVER") is { Length: > 0 } variable ? variable : build.Server;
        (Address, ApiName) = (Outside.Length > 0 ? Outside.TrimEnd('/') : own.PublicAddress, own.ApiName);
        if (!Uri.TryCreate(Address, UriKind.Absolute, out var server) || server.Scheme is not ("http" or "https"))
            throw new UsageException($"The server's address \"{Address}\" is no web address.");

        NeedsNetwork = Outside.Length > 0 && !server.IsLoopback;
        Client = Outside.Length > 0
            ? new(new SocketsHttpHandler { ConnectTimeout = CONNECT_TIMEOUT }) { Timeout = REQUEST_TIMEOUT }
            : new(new LocalServer(own));
    }

    public HttpClient Client { get; }

    public string Address { get; }

    public string ApiName { get; }

    /// <summary>The address that a setting names; empty for the game's own server.</summary>
    public string Outside { get; }

    public bool NeedsNetwork { get; }

    public void Dispose() => Client.Dispose();
}
