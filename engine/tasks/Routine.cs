namespace Engine;

/// <summary>
/// Work in steps that belongs to a component, begun by <see cref="Component.StartRoutine"/>. When it is stopped, or its
/// object destroyed or deactivated, no further step runs.
/// </summary>
public sealed class Routine
{
    private readonly Component _owner;
    private readonly Stack<IEnumerator<Wait>> _steps = new();
    private readonly CancellationTokenSource _stopped = new();
    private bool _isInStep;

    internal Routine(Component owner, IEnumerator<Wait> steps)
    {
        _owner = owner;
        _steps.Push(steps);
    }

    /// <summary>It ran to its end, failed or was stopped.</summary>
    public bool IsOver { get; private set; }

    /// <summary>Ends it where it stands. What it left in "finally" still runs.</summary>
    public void Stop()
    {
        if (IsOver)
            return;

        IsOver = true;
        _stopped.Cancel();
        if (!_isInStep)
            Leave();
    }

    /// <summary>Waits until the routine is over, in whatever way.</summary>
    public Task WaitAsync(CancellationToken token = default) => _owner.Object.Runtime.Waits.Until(() => IsOver, token);

    internal async Task RunAsync()
    {
        try
        {
            while (Step())
                await Current().Begin(_owner.Object.Runtime, _stopped.Token);
        }
        finally
        {
            if (!IsOver)
                Stop();
            _owner.Forget(this);
        }
    }

    private Wait Current() => _steps.Peek().Current;

    /// <returns>Whether there is something to wait for.</returns>
    private bool Step()
    {
        while (!IsOver && _steps.TryPeek(out var steps))
        {
            bool goesOn;
            _isInStep = true;
            try
            {
                goesOn = steps.MoveNext();
            }
            finally
            {
                _isInStep = false;
            }

            if (IsOver)
                break;

            if (!goesOn)
                _steps.Pop().Dispose();
            else if (steps.Current.Inner is { } inner)
                _steps.Push(inner);
            else
                return true;
        }

        Leave();
        return false;
    }

    private void Leave()
    {
        while (_steps.TryPop(out var steps))
            steps.Dispose();
    }
}
