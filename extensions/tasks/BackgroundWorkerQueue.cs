using Engine;

namespace Quillon.Extensions;

/// <param name="DoWork">Runs on another thread.</param>
/// <param name="OnComplete">Takes the work's result on the frame loop.</param>
public sealed record BackgroundWorkerQueueItem(object? DoWorkArgument, Func<object?, object?>? DoWork, Action<object?>? OnComplete);

/// <summary>
/// Runs work on another thread, one piece after the other; each is completed before the next begins.
/// Only the frame loop touches the queue itself. Work that fails is logged and not completed.
/// </summary>
public sealed class BackgroundWorkerQueue
{
    private readonly Queue<BackgroundWorkerQueueItem> _items = new();

    public void Enqueue(object? doWorkArgument, Func<object?, object?>? doWork, Action<object?>? onComplete)
    {
        _items.Enqueue(new(doWorkArgument, doWork, onComplete));
        if (_items.Count == 1)
            WorkAsync().Forget();
    }

    private async Task WorkAsync()
    {
        while (_items.TryPeek(out var item))
        {
            try
            {
                var result = await Runtime.Current.Context.Outside(() => Task.FromResult(item.DoWork?.Invoke(item.DoWorkArgument)));
                item.OnComplete?.Invoke(result);
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }

            _items.Dequeue();
        }
    }
}
