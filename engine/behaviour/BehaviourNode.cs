namespace Engine;

/// <summary>
/// One thing to do in a <see cref="BehaviourTree"/>. It's executed when the tree reaches it, gets frames until it has
/// reported its end, and is then stopped. The tree may also stop it before that; reports that come later count for nothing.
/// </summary>
public abstract class BehaviourNode
{
    private BehaviourTree? _tree;
    private bool? _result;
    private int _run;

    public bool IsRunning { get; private set; }

    /// <summary>What the nodes of the tree share.</summary>
    protected Blackboard Variables => Tree.Variables;

    protected BehaviourTree Tree => _tree ?? throw new InvalidOperationException($"{GetType().Name} belongs to no running tree.");

    /// <summary>
    /// Like <see cref="End"/>, but for this very run: taken now and called when the node was stopped and executed anew,
    /// it does nothing. For callbacks that can't be called off.
    /// </summary>
    protected Action<bool> EndOfThisRun
    {
        get
        {
            var run = _run;
            return success =>
            {
                if (run == _run)
                    End(success);
            };
        }
    }

    /// <summary>Begins the work. Call <see cref="End"/> here or later.</summary>
    protected abstract void OnExecute();

    protected virtual void OnFrame(float delta)
    {
    }

    /// <summary>The node has ended or was interrupted.</summary>
    protected virtual void OnStop()
    {
    }

    /// <summary>Reports the node's end. The tree goes on in its next step.</summary>
    protected void End(bool success)
    {
        if (IsRunning)
            _result ??= success;
    }

    /// <returns>How the node ended; nothing while it runs.</returns>
    internal bool? Step(BehaviourTree tree, float delta)
    {
        if (IsRunning)
        {
            if (_result is null)
                OnFrame(delta);
        }
        else
        {
            (_tree, _result, IsRunning) = (tree, null, true);
            _run++;
            OnExecute();
        }

        if (_result is not { } result)
            return null;

        Stop();
        return result;
    }

    internal void Stop()
    {
        if (!IsRunning)
            return;

        IsRunning = false;
        OnStop();
    }
}
