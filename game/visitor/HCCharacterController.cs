using Amberlea.Cutscenes;
using Quillon.Extensions;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Visitor;

/// <summary>Odile, the guest who stayed: she pays her rent once a day and leaves a small present now and then.</summary>
public sealed class HCCharacterController(
    HCCharacterModel model,
    Inventory inventory,
    Timer.Factory timerFactory,
    Timer.ExistingFactory existingTimerFactory,
    DataStore dataStore,
    TimeController timeController,
    ItemManager itemManager,
    AnalyticsManager analyticsManager,
    IClock clock) : IGameInitialisationCompleteListener
{
    /// <summary>Her record, and the view context from which her gifts fly.</summary>
    public static readonly ID HC_CHARACTER_ID = new("HC_CHARACTER");

    private const int LONGEST_STORY_IN_DAYS = 366;

    private static readonly TimeSpan PASTIME_DURATION = TimeSpan.FromHours(3);

    private readonly TaskCompletionSource _initCompletionSource = new();

    public event Action? OnDailyRewardCollected;

    /// <summary>A new day has begun, and the rent is ready again.</summary>
    public event Action? OnDailyRewardCooldownTimerCompleted;

    public HCCharacterModel Model => model;

    /// <summary>Until it has ended, everything seems ready.</summary>
    public Task InitialisationAwaiter => _initCompletionSource.Task;

    public bool IsDailyRewardReady => DailyRewardCooldownTimer is null;

    public bool IsRandomGiftReady => RandomGiftTimer is null;

    public Timer? DailyRewardCooldownTimer
    {
        get;
        set => (field, model.DailyRewardCooldownTimerModel) = (value, value?.Model);
    }

    public Timer? RandomGiftTimer
    {
        get;
        set => (field, model.RandomGiftTimerModel) = (value, value?.Model);
    }

    public HCCharacterData Data => dataStore.Get<HCCharacterData>().Get(HC_CHARACTER_ID);

    private DateTime LocalNow => clock.ToLocal(timeController.Now);

    public void OnGameInitialisationCompleted() => InitialiseAsync().Forget();

    /// <returns>False when today's rent has been paid.</returns>
    public bool TryCollectReward()
    {
        if (!IsDailyRewardReady)
            return false;

        itemManager.AddItems(GetDailyRewardsQuantities(), HC_CHARACTER_ID);
        model.RewardLastCollectedTimeStamp = timeController.Now;
        SetupDailyRewardCooldownTimer();
        OnDailyRewardCollected?.Invoke();
        return true;
    }

    /// <summary>Gives a present, whether one is ready or not.</summary>
    public void GiveRandomGift(out ItemAmount itemAmount)
    {
        itemAmount = Data.GiftPool.RandomItem();
        itemManager.AddAmount(itemAmount, HC_CHARACTER_ID);
        LogWithDaysPresent("HCCharacterGiftCollected");
        SetupRandomGiftTimer();
    }

    /// <summary>Waits for the next local midnight, however near it is.</summary>
    public void SetupDailyRewardCooldownTimer()
    {
        var now = LocalNow;
        DailyRewardCooldownTimer ??= timerFactory.Create((now.Date.AddDays(1) - now).TotalSeconds, OnDailyCooldownTimerCompleted);
    }

    public void SetupRandomGiftTimer() => RandomGiftTimer ??= timerFactory.Create(Data.RandomGiftTimerDuration, RandomGiftTimerCompleted);

    /// <summary>The scenes that have fallen due with the days of her stay. From now on they count as seen.</summary>
    public List<CutsceneData> TakeDueCutscenes()
    {
        var days = model.CalculateTotalDaysPresent(timeController);
        List<CutsceneData> due = [];
        foreach (var (day, cutscene) in Data.ProgressionCutscenes)
        {
            if (days < day || model.LastDayCutsceneViewed >= day)
                continue;

            due.Add(cutscene);
            Log.Info(cutscene.CutsceneID);
            model.LastDayCutsceneViewed = day;
        }

        return due;
    }

    /// <summary>Her pastime. After three hours she takes up the next one, however long nobody has looked.</summary>
    public HCCharacterAnimationState GetAnimationState()
    {
        var now = LocalNow;
        if (model.LastAnimationChangeTimestamp == DateTime.MinValue)
        {
            model.LastAnimationChangeTimestamp = now;
        }
        else if (now >= model.LastAnimationChangeTimestamp + PASTIME_DURATION)
        {
            model.LastAnimationChangeTimestamp = now;
            model.AnimationState = Enum.IsDefined(model.AnimationState + 1) ? model.AnimationState + 1 : HCCharacterAnimationState.STUDY;
        }

        return model.AnimationState;
    }

    private async Task InitialiseAsync()
    {
        await dataStore.InitialisationAwaiter;
        await inventory.InitialisationAwaiter;
        await timeController.InitialisationAwaiter;
        if (model.StayStartTimeStamp == DateTime.MinValue || model.StayStartTimeStamp > timeController.Now)
            model.StayStartTimeStamp = timeController.Now.AddDays(-Math.Clamp(model.LastDayCutsceneViewed, 0, LONGEST_STORY_IN_DAYS));
        model.RewardLastCollectedTimeStamp = timeController.NotAhead(model.RewardLastCollectedTimeStamp);
        if (model.LastAnimationChangeTimestamp > LocalNow)
            model.LastAnimationChangeTimestamp = LocalNow;
        DailyRewardCooldownTimer = existingTimerFactory.Resume(model.DailyRewardCooldownTimerModel, OnDailyCooldownTimerCompleted);
        RandomGiftTimer = existingTimerFactory.Resume(model.RandomGiftTimerModel, RandomGiftTimerCompleted);
        _initCompletionSource.SetResult();
    }

    /// <summary>The rent once for every whole day since the last one, up to a limit.</summary>
    private ReadOnlyItemCollection GetDailyRewardsQuantities()
    {
        if (model.RewardLastCollectedTimeStamp == DateTime.MinValue)
            return Data.DailyRewards;

        var days = (timeController.Now - model.RewardLastCollectedTimeStamp).TotalSeconds / Data.RewardDayDuration;
        var multiplier = Math.Clamp(double.IsFinite(days) ? (int)days : 0, 1, Data.MaxRewardGracePeriodDays);
        if (multiplier > 1)
            LogWithDaysPresent("HCCharacterHCCollected");
        return new([.. Data.DailyRewards.Select(reward => new ItemAmount(reward.ItemID, reward.Amount * multiplier))]);
    }

    private void LogWithDaysPresent(string eventName) =>
        analyticsManager.LogEvent(eventName, [new("TotalDays", (long)model.CalculateTotalDaysPresent(timeController))]);

    private void OnDailyCooldownTimerCompleted()
    {
        DailyRewardCooldownTimer = null;
        OnDailyRewardCooldownTimerCompleted?.Invoke();
    }

    private void RandomGiftTimerCompleted() => RandomGiftTimer = null;
}
