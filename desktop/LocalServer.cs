using System.Net;
using Amberlea.Server;
using Engine;

namespace Amberlea.Desktop;

/// <summary>Brings the game's calls to a platform server of its own, which starts beside the window.</summary>
internal sealed class LocalServer : HttpMessageHandler
{
    private readonly Task<LocalPlatform> _platform;
    private readonly Task<HttpClient> _client;

    public LocalServer(PlatformOptions options)
    {
        _platform = Task.Run(() => LocalPlatform.StartAsync(options));
        _client = ConnectAsync();
    }

    public async Task StopAsync() => await (await _platform).DisposeAsync();

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        var client = await _client;
        using var copy = new HttpRequestMessage(request.Method, request.RequestUri) { Content = request.Content };
        foreach (var (name, values) in request.Headers)
            copy.Headers.TryAddWithoutValidation(name, values);
        try
        {
            return await client.SendAsync(copy, cancellationToken);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            // Inside one process a server's exception reaches its caller, where one across the network would answer so.
            Log.Warning($"The game's own server failed. {exception.Message}");
            return new(HttpStatusCode.InternalServerError);
        }
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing)
            _ = StopAsync();
        base.Dispose(disposing);
    }

    private async Task<HttpClient> ConnectAsync() => (await _platform).CreateClient();
}
