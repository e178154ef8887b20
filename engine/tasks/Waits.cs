/*
 * Turns the game clock into tasks. Each wait is a task source that Step checks against a frame
 * number, a condition or a due time; the first two kinds sit in one list, timed waits in two
 * queues. A cancelled token only notes its wait, and the next Step ends it. Ending a wait can run
 * the awaiting code right there, so new waits may arrive in the middle of a Step, and the
 * collections are walked with that in mind.
 */
namespace Engine;

/// <summary>Waits that follow the frame loop. They end in the update phase, never inside the call that ended them.</summary>
public interface IWaits
{
    Task NextFrame(CancellationToken token = default);

    Task Frames(int count, CancellationToken token = default);

    /// <summary>Scaled game time.</summary>
    Task Seconds(double seconds, CancellationToken token = default);

    /// <summary>Real time, which also runs while the game is suspended.</summary>
    Task UnscaledSeconds(double seconds, CancellationToken token = default);

    /// <summary>Tests at once, then once a frame.</summary>
    Task Until(Func<bool> condition, CancellationToken token = default);

    /// <summary>Ends with all tasks, or at the first failure. A cancelled task is none: one that follows may tell the reason.</summary>
    Task All(params IReadOnlyList<Task> tasks);
}

/// <inheritdoc/>
public sealed class Waits : IWaits
{
    private readonly Clock _clock;
    /// <summary>
    /// Age breaks ties, so waits with the same due time leave in the order they were begun. A
    /// cancelled wait stays queued until it reaches the head.
    /// </summary>
    private readonly PriorityQueue<Wait, (double Due, long Age)> _gameTime = new();
    private readonly PriorityQueue<Wait, (double Due, long Age)> _realTime = new();
    private readonly List<Wait> _framewise = [];
    private readonly List<Wait> _cancelled = [];
    private readonly List<(double Due, Wait Wait)> _over = [];
    private long _age;

    internal Waits(Clock clock) => _clock = clock;

    public Task NextFrame(CancellationToken token = default) => Frames(1, token);

    public Task Frames(int count, CancellationToken token = default)
    {
        if (count <= 0)
            return token.IsCancellationRequested ? Task.FromCanceled(token) : Task.CompletedTask;

        var wait = Begin(token);
        // Begun in frame 10 with a count of 3, the wait is over once the clock shows frame 13.
        wait.Frame = _clock.Frame + count;
        return Framewise(wait);
    }

    public Task Seconds(double seconds, CancellationToken token = default) => Timed(_gameTime, _clock.GameSeconds, seconds, token);

    public Task UnscaledSeconds(double seconds, CancellationToken token = default) =>
        Timed(_realTime, _clock.SecondsSinceStart, seconds, token);

    public Task Until(Func<bool> condition, CancellationToken token = default)
    {
        if (token.IsCancellationRequested)
            return Task.FromCanceled(token);

        // An exception from this first test goes straight to the caller; one from a later test
        // fails the task instead.
        if (condition())
            return Task.CompletedTask;

        var wait = Begin(token);
        wait.Condition = condition;
        return Framewise(wait);
    }

    public async Task All(params IReadOnlyList<Task> tasks)
    {
        var open = tasks.ToList();
        var cancelled = Task.CompletedTask;
        while (open.Count > 0)
        {
            var ended = open.Find(t => t.IsCompleted) ?? await Task.WhenAny(open);
            open.Remove(ended);
            // A cancellation is set aside while other tasks are open, so a later failure is thrown
            // in its place. Without one, the cancellation seen last is thrown at the end.
            if (ended.IsCanceled)
                cancelled = ended;
            else
                await ended;
        }

        await cancelled;
    }

    /// <summary>
    /// Ends the waits that are over: cancelled ones, then those counted in frames and conditions, then timed ones by due time.
    /// </summary>
    internal void Step()
    {
        EndCancelled();
        StepFramewise();
        Collect(_gameTime, _clock.GameSeconds, _clock.TimeScale);
        Collect(_realTime, _clock.SecondsSinceStart, 1);
        if (_over.Count == 0)
            return;

        // Due is real time for both queues here, so waits on game time and on real time end in one
        // common order.
        var over = _over.OrderBy(o => o.Due).ThenBy(o => o.Wait.Age).ToArray();
        _over.Clear();
        foreach (var (_, wait) in over)
            wait.End();
    }

    private void EndCancelled()
    {
        if (_cancelled.Count == 0)
            return;

        Wait[] cancelled;
        // Tokens may be cancelled on other threads. The copy lets Cancel run outside the lock, and
        // code it resumes can mark further waits without changing the list being walked.
        lock (_cancelled)
        {
            cancelled = [.. _cancelled];
            _cancelled.Clear();
        }

        foreach (var wait in cancelled)
            wait.Cancel();
    }

    private void MarkCancelled(Wait wait)
    {
        lock (_cancelled)
            _cancelled.Add(wait);
    }

    private void StepFramewise()
    {
        // Waits appended while this loop runs lie beyond count and are first tested in the next
        // step. Those still open move down over the ended ones in their old order: if the second
        // of 4 is over, kept is 3 and one entry is cut at index 3.
        var count = _framewise.Count;
        var kept = 0;
        for (var i = 0; i < count; i++)
        {
            var wait = _framewise[i];
            if (!IsOver(wait))
                _framewise[kept++] = wait;
        }

        _framewise.RemoveRange(kept, count - kept);
    }

    private bool IsOver(Wait wait)
    {
        if (wait.Task.IsCompleted)
            return true;

        try
        {
            if (wait.Condition is { } condition ? !condition() : _clock.Frame < wait.Frame)
                return false;
        }
        catch (Exception exception)
        {
            wait.Fail(exception);
            return true;
        }

        wait.End();
        return true;
    }

    private void Collect(PriorityQueue<Wait, (double Due, long Age)> queue, double now, double scale)
    {
        while (queue.TryPeek(out var wait, out var due) && (due.Due <= now || wait.Task.IsCompleted))
        {
            queue.Dequeue();
            // Converts the lateness to real seconds. At scale 2, a wait due at game second 9.5 and
            // collected at 10 was due 0.25 real seconds ago. The lower bound avoids a division by
            // 0 while the game stands still.
            if (!wait.Task.IsCompleted)
                _over.Add((_clock.SecondsSinceStart - ((now - due.Due) / Math.Max(scale, 1e-6)), wait));
        }
    }

    private Task Framewise(Wait wait)
    {
        _framewise.Add(wait);
        return wait.Task;
    }

    private Task Timed(PriorityQueue<Wait, (double Due, long Age)> queue, double now, double seconds, CancellationToken token)
    {
        if (token.IsCancellationRequested)
            return Task.FromCanceled(token);

        var wait = Begin(token);
        // Negative seconds count as 0. Even then the task ends in a Step, not at once.
        queue.Enqueue(wait, (now + Math.Max(0, seconds), wait.Age));
        return wait.Task;
    }

    private Wait Begin(CancellationToken token) => new(this, _age++, token);

    private sealed class Wait : TaskCompletionSource
    {
        private readonly CancellationToken _token;
        private readonly CancellationTokenRegistration _registration;

        public Wait(Waits owner, long age, CancellationToken token)
        {
            // Set before Register, which calls back at once if the token is already cancelled.
            Age = age;
            _token = token;
            if (token.CanBeCanceled)
                _registration = token.Register(() => owner.MarkCancelled(this));
        }

        public long Age { get; }

        public long Frame { get; set; }

        public Func<bool>? Condition { get; set; }

        public void End()
        {
            _registration.Dispose();
            // The token may have been cancelled after the wait was collected; the cancellation
            // then wins over the result.
            if (_token.IsCancellationRequested)
                TrySetCanceled(_token);
            else
                TrySetResult();
        }

        public void Cancel() => TrySetCanceled(_token);

        public void Fail(Exception exception)
        {
            _registration.Dispose();
            TrySetException(exception);
        }
    }
}
