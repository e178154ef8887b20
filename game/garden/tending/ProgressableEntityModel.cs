namespace Amberlea.Garden;

/// <summary>What the save keeps of a tended entity: how far it has come, its timers, and the rewards that wait.</summary>
public abstract class ProgressableEntityModel : GridEntityModel
{
    protected ProgressableEntityModel()
    {
    }

    protected ProgressableEntityModel(ID itemID, Vector2Int gridPosition)
        : base(itemID, gridPosition)
    {
    }

    /// <summary>Each kind saves it, as its own type.</summary>
    public abstract IProgressableEntitySequenceModel ProgressionSequenceModel { get; }

    [Saved("InteractionTimer")] public TimerBaseModel? InteractionTimerModel { get; set; }

    [Saved("InteractionCooldownTimer")] public TimerBaseModel? InteractionCooldownTimerModel { get; set; }

    [Saved] public bool IsAwaitingInteractionRewardCollection { get; set; }

    [Saved] public bool IsAwaitingInteractionCooldownRewardCollection { get; set; }

    public bool IsComplete => ProgressionSequenceModel.IsFinished;

    public int CurrentStageIndex => ProgressionSequenceModel.CurrentElementIndex;

    public bool IsAwaitingRewardCollection => IsAwaitingInteractionRewardCollection || IsAwaitingInteractionCooldownRewardCollection;

    /// <summary>Nobody has touched it yet.</summary>
    public bool IsDefault =>
        ProgressionSequenceModel.IsDefault && InteractionTimerModel is null && InteractionCooldownTimerModel is null
            && !IsAwaitingRewardCollection;
}
