using Hubline;

namespace Amberlea.Core;

/// <summary>Looks from time to time whether the server can be reached, so that the game goes offline and comes back by itself.</summary>
public sealed class OfflineModeController(
    IPlatformServer platformServer,
    IRestartCancellationTokenProvider restartCancellationTokenProvider,
    IWaits waits) : IGameInitialisationCompleteListener
{
    private const float CHECK_FREQUENCY = 5;

    private bool _isLoopRunning;

    public void OnGameInitialisationCompleted()
    {
        if (_isLoopRunning)
            return;

        _isLoopRunning = true;
        ConnectionCheckLoopAsync(restartCancellationTokenProvider.CancellationToken).Forget();
    }

    private async Task ConnectionCheckLoopAsync(CancellationToken token)
    {
        while (true)
        {
            await waits.Seconds(CHECK_FREQUENCY, token);
            platformServer.CheckConnectionStatus();
        }
    }
}
