using Quillon.Keystrand.Data;

namespace Amberlea.Visitor;

/// <summary>What the save keeps of Odile. A date that was never set is the minimum date.</summary>
[SavedObject]
public sealed class HCCharacterModel : IDataBucket
{
    [Saved] public TimerBaseModel? DailyRewardCooldownTimerModel { get; set; }
    [Saved] public TimerBaseModel? RandomGiftTimerModel { get; set; }

    /// <summary>The day of the latest scene that was due.</summary>
    [Saved] public int LastDayCutsceneViewed { get; set; }

    /// <summary>In server time.</summary>
    [Saved] public DateTime RewardLastCollectedTimeStamp { get; set; }

    /// <summary>In the device's local time.</summary>
    [Saved] public DateTime LastAnimationChangeTimestamp { get; set; }

    [Saved] public HCCharacterAnimationState AnimationState { get; set; }

    /// <summary>When her stay began, in server time.</summary>
    [Saved] public DateTime StayStartTimeStamp { get; set; }

    public int CalculateTotalDaysPresent(TimeController timeController) => (timeController.Now - StayStartTimeStamp).Days;

    public void Clear()
    {
        (DailyRewardCooldownTimerModel, RandomGiftTimerModel) = (null, null);
        (LastDayCutsceneViewed, AnimationState) = (0, HCCharacterAnimationState.STUDY);
        RewardLastCollectedTimeStamp = LastAnimationChangeTimestamp = StayStartTimeStamp = DateTime.MinValue;
    }

    public void PostDeserialise()
    {
        if (!Enum.IsDefined(AnimationState))
            AnimationState = HCCharacterAnimationState.STUDY;
    }
}

/// <summary>Odile's pastimes, in the order in which she takes them up.</summary>
public enum HCCharacterAnimationState
{
    STUDY = 0,
    KNIT = 1,
    SLEEP = 2,
    READING = 3,
    YOGA = 4,
    ENVELOPE = 5,
}
