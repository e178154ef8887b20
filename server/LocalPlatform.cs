using Microsoft.AspNetCore.TestHost;

namespace Amberlea.Server;

/// <summary>The platform server inside the calling process. It opens no port; only the client that it gives reaches it.</summary>
public sealed class LocalPlatform : IAsyncDisposable
{
    private readonly WebApplication _app;

    private LocalPlatform(WebApplication app) => _app = app;

    public ServerFaults Faults => _app.Services.GetRequiredService<ServerFaults>();

    public RequestLog Log => _app.Services.GetRequiredService<RequestLog>();

    public static async Task<LocalPlatform> StartAsync(PlatformOptions options)
    {
        var platform = new LocalPlatform(PlatformApplication.Create(options, builder => builder.WebHost.UseTestServer()));
        await platform._app.StartAsync();
        return platform;
    }

    /// <summary>Reaches the server under whatever address.</summary>
    public HttpClient CreateClient() => _app.GetTestClient();

    public ValueTask DisposeAsync() => _app.DisposeAsync();
}
