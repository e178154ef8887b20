using Amberlea.Levels;
using Amberlea.Shop;
using Quillon.Keystrand.Data;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Services;

public enum RewardVideoABBucketValues
{
    UNKNOWN = 0,

    /// <summary>The save is older than the test; no adverts.</summary>
    PRE_EXISTING = 1,
    NEVER = 2,
    ALWAYS = 3,

    /// <summary>Adverts until the player takes her first parcel.</summary>
    NON_PAYER_ONLY = 4,
}

/// <summary>What the save keeps of the player's group in the advert test.</summary>
[SavedObject]
public sealed class RewardVideoABTestModel : IDataBucket
{
    [Saved]
    public RewardVideoABBucketValues PlayerCanSeeRewardVideos { get; set; }

    public void Clear() => PlayerCanSeeRewardVideos = RewardVideoABBucketValues.UNKNOWN;
}

/// <summary>Draws once for each player whether she is offered adverts.</summary>
public sealed class RewardVideoABTestController(
    RewardVideoABTestModel model,
    AnalyticsManager analyticsManager,
    MilestoneManager milestoneManager,
    Lazy<ShopOfferController> shopOfferController,
    IRandom random) : IGameInitialisationCompleteListener
{
    private static readonly RewardVideoABBucketValues[] FOR_NEW_PLAYERS =
        [RewardVideoABBucketValues.NEVER, RewardVideoABBucketValues.ALWAYS, RewardVideoABBucketValues.NON_PAYER_ONLY];

    public void OnGameInitialisationCompleted() => DeterminePlayerBucketAsync().Forget();

    public bool CanShowAds() => model.PlayerCanSeeRewardVideos switch
    {
        RewardVideoABBucketValues.UNKNOWN => throw new InvalidOperationException("Player ad bucket hasn't been determined yet!"),
        RewardVideoABBucketValues.PRE_EXISTING or RewardVideoABBucketValues.NEVER => false,
        RewardVideoABBucketValues.ALWAYS => true,
        RewardVideoABBucketValues.NON_PAYER_ONLY => !shopOfferController.Value.HasTakenAnyPack,
    };

    private async Task DeterminePlayerBucketAsync()
    {
        await milestoneManager.InitialiseAsync();
        if (model.PlayerCanSeeRewardVideos != RewardVideoABBucketValues.UNKNOWN && Enum.IsDefined(model.PlayerCanSeeRewardVideos))
            return;

        var isNew = milestoneManager.PlayerLevel == 0 || milestoneManager.ShouldShowInitialCutscene;
        model.PlayerCanSeeRewardVideos = isNew ? random.Pick(FOR_NEW_PLAYERS) : RewardVideoABBucketValues.PRE_EXISTING;
        analyticsManager.SetAnalyticsUserProperty("AdBucket", model.PlayerCanSeeRewardVideos.ToString());
    }
}
