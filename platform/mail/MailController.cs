using Engine;
using Quillon.Keystrand.Configuration;

namespace Quillon.Keystrand.MailSystem;

/// <summary>Looks into the mailbox every so often, from its start until it is cleaned up or a consumer fails.</summary>
public sealed class MailController(
    MailService mailService, MailQueue mailQueue, FoundationConfiguration foundationConfiguration, IWaits waits) : IDisposable
{
    private CancellationTokenSource? _running;

    /// <summary>Begins to look. It does nothing while that goes on already.</summary>
    public void ManualStart()
    {
        if (_running is not null)
            return;

        _running = new();
        CheckAsync(_running).Forget();
    }

    public void Cleanup()
    {
        Dispose();
        mailQueue.Cleanup();
    }

    public void Dispose()
    {
        _running?.Cancel();
        _running?.Dispose();
        _running = null;
    }

    private async Task CheckAsync(CancellationTokenSource running)
    {
        var token = running.Token;
        try
        {
            while (true)
            {
                await waits.Seconds((int)foundationConfiguration.CheckMailFrequency, token);
                if (mailQueue.IsReady && await mailService.CheckMailBoxAsync(token) is { Success: true } result)
                    await mailQueue.ProcessMailItemsAsync(result, token);
            }
        }
        finally
        {
            if (_running == running)
                Dispose();
        }
    }
}
