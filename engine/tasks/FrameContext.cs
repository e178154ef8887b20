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
    private readonly List<(Task Work, Action End)> _outside = [];
    private int _thread;

    /// <summary>Something that the game started on another thread still runs.</summary>
    public bool HasOutsideWork => _outside.Count > 0;

    public override SynchronizationContext CreateCopy() => this;

    public override void Post(SendOrPostCallback d, object? state)
    {
        // A thread that is lent to the loop only for its frames does other work between them, then without any context.
        if (Environment.CurrentManagedThreadId == _thread && Current is not null)
            _own.Enqueue((d, state));
        else
            _foreign.Enqueue((d, state));
    }

    public override void Send(SendOrPostCallback d, object? state)
    {
        if (Environment.CurrentManagedThreadId != _thread)
            throw new NotSupportedException("Other threads can't stop and wait for the frame loop: post instead.");

        d(state);
    }

    /// <summary>
    /// Runs work of the frame loop on another thread (files, network, pictures) and brings its end back to a later update.
    /// A test's frame waits for all of it and takes the ends in the order of the beginnings, so that no thread's luck shows.
    /// </summary>
    public Task<T> Outside<T>(Func<Task<T>> work)
    {
        var end = new TaskCompletionSource<T>();
        var run = Task.Run(work);
        _outside.Add((run, () => end.SetFromTask(run)));
        return end.Task;
    }

    /// <inheritdoc cref="Outside{T}(Func{Task{T}})"/>
    public Task Outside(Func<Task> work) => Outside(async () =>
    {
        await work();
        return true;
    });

    /// <summary>Ends when the caller has done its work, and before the frame is drawn; between two frames, in the next one.</summary>
    internal Task AfterCall()
    {
        var end = new TaskCompletionSource();
        Post(_ => end.SetResult(), null);
        return end.Task;
    }

    internal void Enter() => _thread = Environment.CurrentManagedThreadId;

    internal void RunForeign(bool waitForOutside)
    {
        for (var left = _foreign.Count; left > 0 && _foreign.TryDequeue(out var item); left--)
            Run(item);

        for (var i = 0; i < _outside.Count;)
        {
            var (work, end) = _outside[i];
#pragma warning disable VSTHRD002 // The work never comes back to the frame loop, so waiting for it cannot deadlock.
            if (waitForOutside && Task.WaitAny([work], LONGEST_OUTSIDE_WORK) < 0)
#pragma warning restore VSTHRD002
                throw new TimeoutException("Work outside the frame loop has not ended in time.");

            if (!work.IsCompleted)
            {
                i++;
                continue;
            }

            _outside.RemoveAt(i);
            end();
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
