using System.Net;
using Amberlea.Server;
using Engine;
using Microsoft.Data.Sqlite;

namespace Amberlea.Desktop;

/// <summary>Brings the game's calls to a platform server of its own, which starts beside the window.</summary>
internal sealed class LocalServer : HttpMessageHandler
{
    /// <summary>How long a start waits for files that another program holds, such as one that makes a copy of them.</summary>
    private static readonly TimeSpan PATIENCE = TimeSpan.FromSeconds(10);
    private static readonly TimeSpan RETRY_DELAY = TimeSpan.FromSeconds(0.25);

    private readonly PlatformOptions _options;
    private readonly Lock _lock = new();
    private Task<LocalPlatform> _platform;

    public LocalServer(PlatformOptions options)
    {
        _options = options;
        _platform = Task.Run(StartAsync);
    }

    public async Task StopAsync() => await (await _platform).DisposeAsync();

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        using var copy = new HttpRequestMessage(request.Method, request.RequestUri) { Content = request.Content };
        foreach (var (name, values) in request.Headers)
            copy.Headers.TryAddWithoutValidation(name, values);
        try
        {
            var platform = await StartedAsync().WaitAsync(cancellationToken);
            return await platform.CreateClient().SendAsync(copy, cancellationToken);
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
        return !IsAboutHeldFile(exception) && exception is IOException or UnauthorizedAccessException
            or SqliteException { SqliteErrorCode: READONLY or IOERR or FULL or CANTOPEN };
    }

    /// <summary>Another program reads or writes a file and lets nobody else do so meanwhile.</summary>
    private static bool IsAboutHeldFile(Exception exception)
    {
        const int SHARING_VIOLATION = 32, LOCK_VIOLATION = 33, WOULD_BLOCK_ON_LINUX = 11, WOULD_BLOCK_ON_MACOS = 35;
        const int BUSY = 5, LOCKED = 6;
        return exception is SqliteException { SqliteErrorCode: BUSY or LOCKED }
            || (exception is IOException && (exception.HResult & 0xFFFF) is var code && (OperatingSystem.IsWindows()
                ? code is SHARING_VIOLATION or LOCK_VIOLATION
                : code is WOULD_BLOCK_ON_LINUX or WOULD_BLOCK_ON_MACOS));
    }

    /// <summary>A start that has failed is tried again: what was in its way may be gone.</summary>
    private Task<LocalPlatform> StartedAsync()
    {
        lock (_lock)
            return _platform.IsFaulted ? _platform = Task.Run(StartAsync) : _platform;
    }

    private async Task<LocalPlatform> StartAsync()
    {
        var end = SteadyTime.Seconds + PATIENCE.TotalSeconds;
        while (true)
        {
            try
            {
                return await LocalPlatform.StartAsync(_options);
            }
            catch (Exception exception) when (IsAboutHeldFile(exception) && SteadyTime.Seconds < end)
            {
                await Task.Delay(RETRY_DELAY, TimeProvider.System);
            }
        }
    }
}
