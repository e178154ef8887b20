using Hubline;
using Quillon.Keystrand.Log;

namespace Quillon.Keystrand.MailSystem;

/// <summary>Brings each mail to its consumer, and tells the server which ones are done with.</summary>
public sealed class MailQueue(MailService mailService)
{
    private readonly Dictionary<MailTypes, IMailConsumer> _consumers = [];
    private readonly Queue<InMailItem> _batched = new();
    private readonly Queue<InMailItem> _individual = new();

    /// <summary>Somebody takes mail.</summary>
    public bool IsReady => _consumers.Count > 0;

    public void RegisterConsumers(IMailConsumer[] mailConsumers) => Array.ForEach(mailConsumers, RegisterConsumer);

    public void RegisterConsumer(IMailConsumer mailConsumer)
    {
        if (_consumers.ContainsKey(mailConsumer.MailType))
            CLog.LogWarning($"Replacing MailConsumer for {mailConsumer.MailType}");
        else
            CLog.Log($"Registering MailConsumer for {mailConsumer.MailType}");
        _consumers[mailConsumer.MailType] = mailConsumer;
    }

    public IMailConsumer GetConsumer(MailTypes mailType) =>
        _consumers.GetValueOrDefault(mailType) ?? throw new NotImplementedException($"No consumer registered for {mailType}");

    /// <summary>A mail that nobody takes stays unread on the server.</summary>
    public void EnqueueMailItem(InMailItem mailItem)
    {
        if (mailItem.mailBody is not { } body)
            return;

        if (body.oldMailType != -1)
            body.mailType = body.oldMailType;
        if (!_consumers.TryGetValue((MailTypes)body.mailType, out var consumer))
        {
            CLog.LogWarning($"No consumer registered for {(MailTypes)body.mailType}");
            return;
        }

        var queue = consumer.IsBatchingSupported ? _batched : _individual;
        if (queue.All(waiting => waiting.id != mailItem.id))
            queue.Enqueue(mailItem);
    }

    /// <summary>Goes through all that a look into the mailbox has brought. A cancellation ends it quietly.</summary>
    public async Task ProcessMailItemsAsync(MailQueryResult mailQueryResult, CancellationToken token)
    {
        if (mailQueryResult.MailData is not { mailItems.Count: > 0 } mailbox)
            return;

        mailbox.mailItems.ForEach(EnqueueMailItem);
        try
        {
            await ProcessBatchedAsync(token);
            await ProcessIndividualAsync(token);
        }
        catch (OperationCanceledException)
        {
            // What is left waits on the server.
        }
    }

    public void Cleanup()
    {
        _batched.Clear();
        _individual.Clear();
        _consumers.Clear();
    }

    /// <summary>Whatever ends it, what was handled is marked: a gift must not be given twice.</summary>
    private async Task ProcessBatchedAsync(CancellationToken token)
    {
        List<int> handled = [];
        try
        {
            while (_batched.TryDequeue(out var mail))
            {
                if (await HandleAsync(mail, token))
                    handled.Add(mail.id);
                token.ThrowIfCancellationRequested();
            }
        }
        finally
        {
            await mailService.TagMailListReadAsync(handled, CancellationToken.None);
        }
    }

    private async Task ProcessIndividualAsync(CancellationToken token)
    {
        while (_individual.TryDequeue(out var mail))
        {
            if (await HandleAsync(mail, token))
                await mailService.TagMailItemReadAsync(mail.id, CancellationToken.None);
            token.ThrowIfCancellationRequested();
        }
    }

    private Task<bool> HandleAsync(InMailItem mail, CancellationToken token) =>
        GetConsumer((MailTypes)mail.mailBody!.mailType).ProcessMailItemAsync(mail, token);
}

/// <summary>Registers all consumers that are bound.</summary>
public sealed class MailConsumerLoader
{
    public MailConsumerLoader(MailQueue mailQueue, IMailConsumer[] mailConsumers) => mailQueue.RegisterConsumers(mailConsumers);
}
