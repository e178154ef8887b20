using System.Diagnostics.CodeAnalysis;
using System.Net;
using Amberlea.Server;
using Engine;
using Microsoft.Data.Sqlite;

namespace Amberlea.Desktop;

/// <summary>Brings the game's calls to a platform server of its own, which starts beside the window.</summary>
internal sealed class LocalServer : HttpMessageHandler
{
    private readonly PlatformOptions _options;
    private readonly Lock _lock = new();
    private Task<LocalPlatform> _platform;
    private Task<HttpClient> _client;

    public LocalServer(PlatformOptions options)
    {
        _options = options;
        Start();
    }

    public async Task StopAsync() => await (await _platform).DisposeAsync();

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        using var copy = new HttpRequestMessage(request.Method, request.RequestUri) { Content = request.Content };
        foreach (var (name, values) in request.Headers)
            copy.Headers.TryAddWithoutValidation(name, values);
        try
        {
            return await (await ConnectAsync()).SendAsync(copy, cancellationToken);
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            // Inside one process a server's exception reaches its caller, where one across the network would answer so.
            Log.Warning($"The game's own server failed. {exception.Message}");
            return new(IsAboutDisk(exception) ? HttpStatusCode.InsufficientStorage : HttpStatusCode.InternalServerError);
        }
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing)
            _ = StopAsync();
        base.Dispose(disposing);
    }

    private static bool IsAboutDisk(Exception exception)
    {
        const int READONLY = 8, IOERR = 10, FULL = 13, CANTOPEN = 14;
        return exception is IOException or UnauthorizedAccessException
            or SqliteException { SqliteErrorCode: READONLY or IOERR or FULL or CANTOPEN };
    }

    [MemberNotNull(nameof(_platform), nameof(_client))]
    private void Start()
    {
        var platform = _platform = Task.Run(() => LocalPlatform.StartAsync(_options));
        _client = CreateClientAsync();

        async Task<HttpClient> CreateClientAsync() => (await platform).CreateClient();
    }

    /// <summary>Tries a failed start again: what was in its way, such as a program that makes a copy of the files, may be gone.</summary>
    private Task<HttpClient> ConnectAsync()
    {
        lock (_lock)
        {
            if (_platform.IsFaulted)
                Start();
            return _client;
        }
    }
}
