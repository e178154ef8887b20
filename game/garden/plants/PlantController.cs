namespace Amberlea.Garden;

/// <summary>
/// A tended entity that rests after each visit and then offers a second reward. Only when that is collected does the visit count.
/// </summary>
public abstract class PlantController : ProgressableEntityController
{
    protected PlantController(PlantModel model, RarityType rarity, string growingMound, string activeMound)
        : base(model)
    {
        model.SetBaseFields(rarity);
        (GrowingMoundSpriteAddressable, ActiveMoundSpriteAddressable) = (growingMound, activeMound);
    }

    protected PlantController(PlantModel model, FlowerData data)
        : this(model, data.Rarity, data.GrowingMoundSpriteAddressable, data.ActiveMoundSpriteAddressable)
    {
    }

    public event Action? OnInteractionCooldownStarted;

    /// <summary>A listener must not collect the reward at once, or the visit counts twice.</summary>
    public event Action? OnInteractionCooldownCompleted;

    public new PlantModel Model => (PlantModel)base.Model;

    public new PlantSequenceModel SequenceModel => Model.ProgressionSequenceModel;

    public virtual FlowerStage Stage => FlowerStageHelper.GetFlowerStage(Model.CurrentStageIndex);

    public bool IsDiscovered => Garden.IsEntityDiscovered(ItemID);

    public string GrowingMoundSpriteAddressable { get; }

    public string ActiveMoundSpriteAddressable { get; }

    /// <summary>Off where the end of a rest needs no tap.</summary>
    protected virtual bool RewardsCooldown => true;

    /// <summary>Off where collecting a visit's reward after the rest has ended must not start another rest.</summary>
    protected virtual bool RestsAfterCollecting => true;

    public override void CollectInteractionRewards()
    {
        if (!Model.IsAwaitingInteractionRewardCollection)
            return;

        base.CollectInteractionRewards();
        if (RestsAfterCollecting)
            CreateNewInteractionCooldownTimer();
    }

    /// <summary>Gives what waits after a rest, and counts the visit.</summary>
    public void CollectInteractionCooldownRewards()
    {
        if (!Model.IsAwaitingInteractionCooldownRewardCollection)
            return;

        Model.IsAwaitingInteractionCooldownRewardCollection = false;
        Give(SequenceModel.CurrentInteractionCooldownReward);
        if (SequenceModel.IsLastVisitOfStage)
            Give(SequenceModel.CurrentElement.CompletionReward);
        CountVisit();
    }

    protected override void SetTimers(Timer.ExistingFactory timerFactory)
    {
        base.SetTimers(timerFactory);

        // A visit that ended while the game was closed has just started the rest whose model stands here.
        InteractionCooldownTimer ??= timerFactory.Resume(Model.InteractionCooldownTimerModel, OnInteractionCooldownTimerComplete);
    }

    protected override void OnInteractionTimerComplete()
    {
        var overshoot = -InteractionTimer?.SecondsRemaining ?? 0;
        base.OnInteractionTimerComplete();
        CreateNewInteractionCooldownTimer();
        ShortenCooldownBy(overshoot);
    }

    protected virtual void CreateNewInteractionCooldownTimer()
    {
        if (InteractionCooldownTimer is not null)
            return;

        InteractionCooldownTimer = StartTimer(SequenceModel.CurrentInteractionCooldown, OnInteractionCooldownTimerComplete);
        OnInteractionCooldownStarted?.Invoke();
    }

    private void OnInteractionCooldownTimerComplete()
    {
        InteractionCooldownTimer = null;
        if (RewardsCooldown)
            Model.IsAwaitingInteractionCooldownRewardCollection = true;
        OnInteractionCooldownCompleted?.Invoke();
        if (!Model.IsAwaitingInteractionCooldownRewardCollection)
            CountVisit();
    }
}
