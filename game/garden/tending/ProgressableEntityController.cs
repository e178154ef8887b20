namespace Amberlea.Garden;

/// <summary>
/// Something that bees tend visit by visit. A visit (an interaction) takes its cost, runs a timer and leaves a reward; once that is
/// collected the visit counts, and after the last one of the last stage the entity leaves the garden.
/// </summary>
public abstract class ProgressableEntityController : GridEntityController
{
    private const double SHORTEST_OVERSHOOT = 0.001;

    [Inject] private readonly Inventory _inventory = null!;
    [Inject] private readonly ItemManager _itemManager = null!;
    [Inject] private readonly GardenGridEntityListController _garden = null!;
    [Inject] private readonly Timer.Factory _timerFactory = null!;

    protected ProgressableEntityController(ProgressableEntityModel model)
        : base(model) => model.ProgressionSequenceModel.OnSequenceIndexChanged += StageCompleted;

    public event Action? OnInteractionStarted;

    /// <summary>The visit is over and its reward, if it has one, waits.</summary>
    public event Action? OnInteractionCompleted;

    public event Action? OnInteractionTimerStarted;

    /// <summary>Comes first when a visit ends, while its timer is still known.</summary>
    public event Action? OnInteractionTimerCompleted;

    public event Action? OnStageCompleted;

    /// <summary>A reward was collected, or a visit without one has ended.</summary>
    public event Action? OnRewardsCollected;

    public new ProgressableEntityModel Model => (ProgressableEntityModel)base.Model;

    public IProgressableEntitySequenceModel SequenceModel => Model.ProgressionSequenceModel;

    /// <summary>Runs while a bee is on its visit.</summary>
    public Timer? InteractionTimer
    {
        get;
        protected set => (field, Model.InteractionTimerModel) = (value, value?.Model);
    }

    /// <summary>Runs while a plant rests after a visit.</summary>
    public Timer? InteractionCooldownTimer
    {
        get;
        protected set => (field, Model.InteractionCooldownTimerModel) = (value, value?.Model);
    }

    /// <summary>Neither a visit nor a rest is under way.</summary>
    public bool IsIdle => InteractionTimer is null && InteractionCooldownTimer is null;

    public bool HasInteractCost =>
        SequenceModel.IsFinished || SequenceModel.CurrentElement.Cost is not { } cost || _inventory.HasAmount(cost);

    /// <summary>Visits are left and the player can pay for one. It says nothing about timers.</summary>
    public bool CanInteract => !HasLeft && !SequenceModel.IsFinished && HasInteractCost;

    protected GardenGridEntityListController Garden => _garden;

    [Inject]
    public void Init(Timer.ExistingFactory existingTimerFactory) => SetTimers(existingTimerFactory);

    /// <summary>Pays for a visit and starts it, unless one is under way. The caller sends the bee.</summary>
    public void Interact()
    {
        if (!CanInteract || InteractionTimer is not null)
            return;

        if (SequenceModel.CurrentElement.Cost is { } cost)
            _inventory.RemoveItems(cost);
        CreateNewInteractionTimer();
        OnInteractionStarted?.Invoke();
    }

    public void CreateNewInteractionTimer()
    {
        InteractionTimer = StartTimer(SequenceModel.CurrentElement.InteractionDuration, OnInteractionTimerComplete);
        OnInteractionTimerStarted?.Invoke();
    }

    public virtual void CollectInteractionRewards()
    {
        if (!Model.IsAwaitingInteractionRewardCollection)
            return;

        Model.IsAwaitingInteractionRewardCollection = false;
        Give(SequenceModel.CurrentElement.InteractionReward);
        OnCollectedInteractionRewards();
    }

    public override void StopTimers()
    {
        InteractionTimer?.Stop();
        InteractionCooldownTimer?.Stop();
    }

    /// <summary>Ends a rest now. The caller charges for it.</summary>
    public void HurryCooldownTimer() => InteractionCooldownTimer?.HurryTimerFully();

    /// <returns>Nothing if it has run out already, in which case its listener has been called.</returns>
    protected Timer? StartTimer(double seconds, Action onElapsed) =>
        _timerFactory.Create(seconds, onElapsed) is { IsComplete: false } timer ? timer : null;

    /// <summary>Adds items so that they fly from the entity.</summary>
    protected void Give(ReadOnlyItemCollection? items)
    {
        if (items is not null)
            _itemManager.AddItems(items, new ContextID(EntityID));
    }

    /// <summary>Goes on with the saved timers. What ended while the game was closed ends in this call.</summary>
    protected virtual void SetTimers(Timer.ExistingFactory timerFactory)
    {
        if (Model.InteractionTimerModel is not { } saved)
            return;

        var timer = timerFactory.Create(saved, OnInteractionTimerComplete);
        InteractionTimer = timer.IsComplete ? null : timer;
        ShortenCooldownBy(-timer.SecondsRemaining);
    }

    protected virtual void OnInteractionTimerComplete()
    {
        OnInteractionTimerCompleted?.Invoke();
        InteractionTimer = null;
        if (SequenceModel.CurrentElement.InteractionReward is not null)
            Model.IsAwaitingInteractionRewardCollection = true;
        OnInteractionCompleted?.Invoke();
        if (!Model.IsAwaitingInteractionRewardCollection)
            OnCollectedInteractionRewards();
    }

    /// <summary>A kind without a rest calls <see cref="CountVisit"/> here.</summary>
    protected virtual void OnCollectedInteractionRewards() => OnRewardsCollected?.Invoke();

    protected void CountVisit()
    {
        SequenceModel.CountSingleInteraction();
        OnRewardsCollected?.Invoke();
        if (SequenceModel.IsFinished)
            ProgressionComplete();
    }

    protected virtual void StageCompleted() => OnStageCompleted?.Invoke();

    protected virtual void ProgressionComplete() => _garden.Destroy(EntityID);

    /// <summary>Lets the rest begin when the visit was due to end, however late that was noticed.</summary>
    protected void ShortenCooldownBy(double overshoot)
    {
        if (overshoot > SHORTEST_OVERSHOOT)
            InteractionCooldownTimer?.HurryTimeByAmount(TimeSpan.FromSeconds(overshoot));
    }
}
