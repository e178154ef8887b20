namespace Amberlea.Tutorials;

/// <summary>A list of steps over a saved position. Only the current step listens to the game; it reports its own completion.</summary>
public sealed class Tutorial(Inventory inventory, TutorialModel model)
{
    private readonly List<TutorialStep> _steps = [];

    /// <summary>A step has been completed and rewarded; the next one doesn't listen yet.</summary>
    public event Action? OnCurrentStepIndexChanged;

    public event Action? OnCurrentStepProgressChanged;

    public event Action? OnTutorialComplete;

    public IReadOnlyList<TutorialStep> Steps => _steps;

    public int CurrentStepIndex => model.CurrentIndex;

    public int CurrentStepProgress => model.CurrentStepProgress;

    public bool IsComplete => CurrentStepIndex >= _steps.Count;

    /// <summary>None when the tutorial is complete.</summary>
    public TutorialStep? CurrentStep => IsComplete ? null : _steps[CurrentStepIndex];

    public bool IsCurrentStepComplete => CurrentStepProgress >= CurrentStep?.ProgressTarget;

    public static TutorialBuilder NewBuilder(Inventory inventory, TutorialModel model) => new(new(inventory, model));

    internal void IncrementCurrentStepProgress() => SetCurrentStepProgress(CurrentStepProgress + 1);

    internal void SetCurrentStepProgress(int value)
    {
        if (value == CurrentStepProgress)
            return;

        model.CurrentStepProgress = value;
        OnCurrentStepProgressChanged?.Invoke();
    }

    internal void ProcessStepComplete()
    {
        var completed = _steps[model.CurrentIndex++];
        model.CurrentStepProgress = 0;
        if (completed.CompletionReward is { } reward)
            inventory.AddItems(reward);

        OnCurrentStepIndexChanged?.Invoke();
        if (IsComplete)
            OnTutorialComplete?.Invoke();
        else
            InitialiseCurrentStep();
    }

    private void InitialiseCurrentStep() => CurrentStep?.Initialise(new(this));

    public sealed class TutorialBuilder(Tutorial tutorial)
    {
        public TutorialBuilder AddSteps(params IEnumerable<TutorialStep> steps)
        {
            tutorial._steps.AddRange(steps);
            return this;
        }

        /// <summary>Hands the tutorial out early: a step may complete, and others may ask for it, while it is being built.</summary>
        public TutorialBuilder GetRef(out Tutorial reference)
        {
            reference = tutorial;
            return this;
        }

        /// <summary>Resumes at the saved step.</summary>
        public Tutorial Build()
        {
            tutorial.InitialiseCurrentStep();
            return tutorial;
        }
    }
}
