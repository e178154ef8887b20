namespace Engine;

/// <summary>Decides and acts along a tree of nodes, put together with <see cref="Behave"/>.</summary>
public sealed class BehaviourTree(BehaviourNode root)
{
    /// <summary>The tree has ended, by itself or by <see cref="Stop"/>, and how.</summary>
    public event Action<bool>? OnFinished;

    public Blackboard Variables { get; } = new();

    public bool IsRunning { get; private set; }

    /// <summary>Begins at the root; the first step runs in this call.</summary>
    public void Start()
    {
        if (IsRunning)
            return;

        IsRunning = true;
        Step(0);
    }

    /// <summary>Interrupts what runs and finishes with this result. Does nothing if the tree isn't running.</summary>
    public void Stop(bool success)
    {
        if (!IsRunning)
            return;

        IsRunning = false;
        root.Stop();
        OnFinished?.Invoke(success);
    }

    public void Step(float delta)
    {
        if (!IsRunning)
            return;

        try
        {
            if (root.Step(this, delta) is { } result)
                Stop(result);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            Stop(false);
        }
    }
}

/// <summary>Lets a tree run with the frames of its object, and ends it with the object.</summary>
public sealed class BehaviourOwner : Component
{
    public BehaviourTree? Tree { get; set; }

    public bool IsRunning => Tree is { IsRunning: true };

    public void StartBehaviour() =>
        (Tree ?? throw new InvalidOperationException($"\"{Object.Name}\" has no behaviour to start.")).Start();

    public void StopBehaviour(bool success) => Tree?.Stop(success);

    protected override void OnFrame(float delta) => Tree?.Step(delta);

    protected override void OnDestroyed() => StopBehaviour(false);
}
