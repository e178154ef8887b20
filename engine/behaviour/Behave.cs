namespace Engine;

/// <summary>The nodes from which trees are put together.</summary>
public static class Behave
{
    /// <summary>One after the other, until one fails.</summary>
    public static BehaviourNode InOrder(params IReadOnlyList<BehaviourNode> nodes) => new Line(nodes, goesOnAfter: true);

    /// <summary>One after the other, until one succeeds.</summary>
    public static BehaviourNode FirstOf(params IReadOnlyList<BehaviourNode> nodes) => new Line(nodes, goesOnAfter: false);

    /// <summary>All side by side. Succeeds when all have; the first failure stops the others.</summary>
    public static BehaviourNode Together(params IReadOnlyList<BehaviourNode> nodes) => new Parallel(nodes);

    /// <summary>Runs the node if the condition holds now, else fails.</summary>
    public static BehaviourNode If(Func<Blackboard, bool> condition, BehaviourNode node) => InOrder(Check(condition), node);

    /// <summary>
    /// Runs the node as long as the condition holds, tested each frame; when it no longer does, the node is stopped and has failed.
    /// </summary>
    public static BehaviourNode While(Func<Blackboard, bool> condition, BehaviourNode node) => new Guarded(condition, node);

    /// <summary>Turns success into failure and failure into success.</summary>
    public static BehaviourNode Not(BehaviourNode node) => new Changed(node, result => !result);

    /// <summary>Succeeds, however the node ends.</summary>
    public static BehaviourNode Try(BehaviourNode node) => new Changed(node, _ => true);

    /// <summary>Begins anew, a frame after each end, until the node ends with this result; without one it never ends.</summary>
    public static BehaviourNode Repeat(BehaviourNode node, bool? until = null) => new Repeated(node, until);

    /// <summary>Succeeds or fails at once.</summary>
    public static BehaviourNode Check(Func<Blackboard, bool> condition) => new Immediate(condition);

    /// <summary>Does something and succeeds at once.</summary>
    public static BehaviourNode Do(Action<Blackboard> action) => new Immediate(variables =>
    {
        action(variables);
        return true;
    });

    /// <summary>Succeeds after some game time, which is asked for when the node begins.</summary>
    public static BehaviourNode Wait(Func<Blackboard, float> seconds) => new Pause(seconds);

    /// <summary>Runs a task and ends with its answer. The token is cancelled when the node is stopped.</summary>
    public static BehaviourNode Run(Func<Blackboard, CancellationToken, Task<bool>> work) => new Work(work);

    private sealed class Line(IReadOnlyList<BehaviourNode> nodes, bool goesOnAfter) : BehaviourNode
    {
        private int _at;

        protected override void OnExecute()
        {
            _at = 0;
            OnFrame(0);
        }

        protected override void OnFrame(float delta)
        {
            for (; _at < nodes.Count; _at++)
            {
                if (nodes[_at].Step(Tree, delta) is not { } result)
                    return;

                if (result != goesOnAfter)
                {
                    End(result);
                    return;
                }
            }

            End(goesOnAfter);
        }

        protected override void OnStop()
        {
            if (_at < nodes.Count)
                nodes[_at].Stop();
        }
    }

    private sealed class Parallel(IReadOnlyList<BehaviourNode> nodes) : BehaviourNode
    {
        private readonly bool[] _done = new bool[nodes.Count];

        protected override void OnExecute()
        {
            Array.Clear(_done);
            OnFrame(0);
        }

        protected override void OnFrame(float delta)
        {
            for (var i = 0; i < nodes.Count; i++)
            {
                if (_done[i] || nodes[i].Step(Tree, delta) is not { } result)
                    continue;

                _done[i] = true;
                if (!result)
                {
                    End(false);
                    return;
                }
            }

            if (Array.TrueForAll(_done, d => d))
                End(true);
        }

        protected override void OnStop()
        {
            foreach (var node in nodes)
                node.Stop();
        }
    }

    private abstract class Wrapped(BehaviourNode node) : BehaviourNode
    {
        protected override void OnExecute() => OnFrame(0);

        protected override void OnFrame(float delta)
        {
            if (node.Step(Tree, delta) is { } result)
                OnEnded(result);
        }

        protected abstract void OnEnded(bool result);

        protected override void OnStop() => node.Stop();
    }

    private sealed class Guarded(Func<Blackboard, bool> condition, BehaviourNode node) : Wrapped(node)
    {
        protected override void OnFrame(float delta)
        {
            if (condition(Variables))
                base.OnFrame(delta);
            else
                End(false);
        }

        protected override void OnEnded(bool result) => End(result);
    }

    private sealed class Changed(BehaviourNode node, Func<bool, bool> change) : Wrapped(node)
    {
        protected override void OnEnded(bool result) => End(change(result));
    }

    private sealed class Repeated(BehaviourNode node, bool? until) : Wrapped(node)
    {
        protected override void OnEnded(bool result)
        {
            if (result == until)
                End(true);
        }
    }

    private sealed class Immediate(Func<Blackboard, bool> answer) : BehaviourNode
    {
        protected override void OnExecute() => End(answer(Variables));
    }

    private sealed class Pause(Func<Blackboard, float> seconds) : BehaviourNode
    {
        private float _left;

        protected override void OnExecute() => _left = seconds(Variables);

        protected override void OnFrame(float delta)
        {
            _left -= delta;
            if (_left <= 0)
                End(true);
        }
    }

    private sealed class Work(Func<Blackboard, CancellationToken, Task<bool>> work) : BehaviourNode
    {
        private CancellationTokenSource? _stopped;

        protected override void OnExecute()
        {
            _stopped = new();
            RunAsync(EndOfThisRun, _stopped.Token).Forget();
        }

        protected override void OnStop() => _stopped?.Cancel();

        private async Task RunAsync(Action<bool> end, CancellationToken stopped)
        {
            var succeeded = false;
            try
            {
                succeeded = await work(Variables, stopped);
            }
            finally
            {
                end(succeeded);
            }
        }
    }
}
