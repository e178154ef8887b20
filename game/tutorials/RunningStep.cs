namespace Amberlea.Tutorials;

/// <summary>
/// The current step's hold on its tutorial. Completing ends its subscriptions. Events are raised inside one another, so a handler
/// may still be called after that; it can no longer count for the next step.
/// </summary>
public sealed class RunningStep(Tutorial tutorial)
{
    private readonly List<Action> _unsubscriptions = [];

    public bool IsOver { get; private set; }

    public int Progress => tutorial.CurrentStepProgress;

    public int Target { get; } = tutorial.CurrentStep!.ProgressTarget;

    /// <summary>Runs when the goal is met, while this step is still the current one.</summary>
    public Action? BeforeCompletion { get; set; }

    /// <summary>Runs when the next step already listens.</summary>
    public Action? AfterCompletion { get; set; }

    /// <summary>Listens to an event until the step is complete.</summary>
    public void Observe<THandler>(Action<THandler> add, Action<THandler> remove, THandler handler)
        where THandler : Delegate
    {
        if (IsOver)
            return;

        add(handler);
        _unsubscriptions.Add(() => remove(handler));
    }

    /// <summary>Adds one to the progress, and completes at the target.</summary>
    public void Count()
    {
        if (IsOver)
            return;

        tutorial.IncrementCurrentStepProgress();
        CompleteIf(tutorial.IsCurrentStepComplete);
    }

    public void CountIf(bool counts)
    {
        if (counts)
            Count();
    }

    /// <summary>Sets the progress, and completes at the target.</summary>
    public void SetProgress(int value)
    {
        if (IsOver)
            return;

        tutorial.SetCurrentStepProgress(Math.Min(value, Target));
        CompleteIf(tutorial.IsCurrentStepComplete);
    }

    public void CompleteIf(bool isGoalMet)
    {
        if (isGoalMet)
            Complete();
    }

    public void Complete()
    {
        if (IsOver)
            return;

        IsOver = true;
        foreach (var unsubscribe in _unsubscriptions)
            unsubscribe();
        BeforeCompletion?.Invoke();
        tutorial.ProcessStepComplete();
        AfterCompletion?.Invoke();
    }
}
