using System.Collections.Concurrent;

namespace Engine;

/// <summary>
/// Brings every await back to the thread of the frame loop. What the loop itself left behind goes on in the same phase;
/// what other threads finished joins the next update.
/// </summary>
public sealed class FrameContext : SynchronizationContext
{
    private const int LONGEST_OUTSIDE_WORK = 30_000;

    private readonly ConcurrentQueue<(SendOrPostCallback Callback, object? State)> _foreign = new();
    private readonly Queue<(SendOrPostCallback Callback, object? State)> _own = new();
    private readonly ManualResetEventSlim _outsideEnded = new(false);
    private int _thread;
    private int _outside;

    /// <summary>Something that the game started on another thread still runs.</summary>
    public bool HasOutsideWork => Volatile.Read(ref _outside) > 0;

    public override SynchronizationContext CreateCopy() => this;

    public override void Post(SendOrPostCallback d, object? state)
    {
        // A thread that is lent to the loop only for its frames does other work between them, then without any context.
        if (Environment.CurrentManagedThreadId == _thread && Current is not null)
        {
            _own.Enqueue((d, state));
            return;
        }

        _foreign.Enqueue((d, state));
        _outsideEnded.Set();
    }

    public override void Send(SendOrPostCallback d, object? state)
    {
        if (Environment.CurrentManagedThreadId != _thread)
            throw new NotSupportedException("Other threads can't stop and wait for the frame loop: post instead.");

        d(state);
    }

    /// <summary>
    /// Runs work on another thread (files, network, pictures) and brings its end back to the next update.
    /// A test's frame waits for all of it.
    /// </summary>
    public async Task<T> Outside<T>(Func<Task<T>> work)
    {
        Interlocked.Increment(ref _outside);
        try
        {
            return await Task.Run(work);
        }
        finally
        {
            Interlocked.Decrement(ref _outside);
        }
    }

    /// <inheritdoc cref="Outside{T}(Func{Task{T}})"/>
    public Task Outside(Func<Task> work) => Outside(async () =>
    {
        await work();
        return true;
    });

    internal void Enter() => _thread = Environment.CurrentManagedThreadId;

    internal void RunForeign(bool waitForOutside)
    {
        for (var left = _foreign.Count; left > 0 && _foreign.TryDequeue(out var item); left--)
            Run(item);

        var start = Environment.TickCount64;
        while (waitForOutside && Volatile.Read(ref _outside) > 0)
        {
            if (_foreign.TryDequeue(out var item))
            {
                Run(item);
                continue;
            }

            // Work that ends while somebody begins to wait for it is left to the loop itself.
            if (RunOwn())
                continue;

            if (Environment.TickCount64 - start > LONGEST_OUTSIDE_WORK)
                throw new TimeoutException("Work outside the frame loop has not ended in time.");

            _outsideEnded.Wait(LONGEST_OUTSIDE_WORK);
            _outsideEnded.Reset();
        }
    }

    /// <returns>Whether there was anything to run.</returns>
    internal bool RunOwn()
    {
        var left = _own.Count;
        var any = left > 0;
        for (; left > 0; left--)
            Run(_own.Dequeue());
        return any;
    }

    private static void Run((SendOrPostCallback Callback, object? State) item)
    {
        try
        {
            item.Callback(item.State);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }
}
