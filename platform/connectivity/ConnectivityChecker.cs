using Engine;
using Hubline;

namespace Quillon.Keystrand.DLC;

/// <summary>Tells whether the platform server can be reached, and has the client look again and again.</summary>
public sealed class ConnectivityChecker(IPlatformServer platformServer, IWaits waits) : IDisposable
{
    private CancellationTokenSource? _running;

    /// <summary>Seconds between two looks; a change holds from the next start.</summary>
    public float CheckFrequency { get; set; } = 5;

    public bool IsOnline() => platformServer.IsDeviceConnectedToANetwork() && platformServer.IsOnline();

    /// <summary>Looks at once, and from then on at intervals of game time.</summary>
    public void StartConnectionCheckingLoop()
    {
        platformServer.CheckConnectionStatus();
        Dispose();
        _running = new();
        CheckAsync(CheckFrequency, _running.Token).Forget();
    }

    public void Dispose()
    {
        _running?.Cancel();
        _running?.Dispose();
        _running = null;
    }

    private async Task CheckAsync(float frequency, CancellationToken token)
    {
        while (true)
        {
            await waits.Seconds(frequency, token);
            platformServer.CheckConnectionStatus();
        }
    }
}
