using Amberlea.Server;

namespace Amberlea.Desktop;

/// <summary>
/// Brings the game's calls to the platform server: to the one that a setting names, else to one of the game's own, which
/// starts beside the first pictures.
/// </summary>
internal sealed class LocalServer : HttpMessageHandler
{
    private readonly Task<LocalPlatform> _platform;
    private readonly Task<HttpClient> _client;

    public LocalServer(PlatformOptions options)
    {
        _platform = Task.Run(() => LocalPlatform.StartAsync(options));
        _client = ConnectAsync();
    }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        var client = await _client;
        using var copy = new HttpRequestMessage(request.Method, request.RequestUri) { Content = request.Content };
        foreach (var (name, values) in request.Headers)
            copy.Headers.TryAddWithoutValidation(name, values);
        return await client.SendAsync(copy, cancellationToken);
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing)
            _ = StopAsync();
        base.Dispose(disposing);
    }

    private async Task StopAsync() => await (await _platform).DisposeAsync();

    private async Task<HttpClient> ConnectAsync() => (await _platform).CreateClient();
}
