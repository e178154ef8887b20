/*
 * Drives a headless game's rewarded adverts by reporting the steps of an advert by hand, in place
 * of a real advert network. Show gets an advert loaded and on display and hands back the pending
 * task from ShowAdAsync. A test then reports how the advert ends, lets game time run and reads the
 * result. xUnit makes a new instance for each case, so no game or advert state passes from one
 * case to the next.
 */
using Amberlea.Services;

namespace Amberlea.Tests.Services;

public sealed class AdvertTests : IDisposable
{
    private readonly HeadlessGame _game = HeadlessGame.New();

    private Adverts Service => _game.Runtime.Device.Adverts;

    public void Dispose() => _game.Dispose();

    /// <summary>
    /// A negative delay reports the reward before the close. Otherwise the reward comes that long
    /// after it: 0.5 is within the second of grace and pays, while at 1.2 the task has already
    /// ended with false.
    /// </summary>
    [Theory]
    [InlineData(-1, true)]
    [InlineData(0.5, true)]
    [InlineData(1.2, false)]
    public void A_reward_counts_until_a_second_after_the_advert_has_closed(double delay, bool pays)
    {
        var show = Show();
        if (delay < 0)
            Service.Rewarded!.Report(AdvertStep.Rewarded);
        Service.Rewarded!.Report(AdvertStep.Closed);
        _game.Play(delay);
        if (delay >= 0)
            Service.Rewarded.Report(AdvertStep.Rewarded);
        _game.Frames(3);
        Assert.True(show.IsCompletedSuccessfully);
        Assert.Equal(pays, show.Result);
    }

    [Fact]
    public void An_advert_that_failed_leaves_no_reward_for_the_next()
    {
        var failed = Show();
        Service.Rewarded!.Report(AdvertStep.Rewarded);
        Service.Rewarded.Report(AdvertStep.DisplayFailed, "Broken.");
        var next = Show();
        // The second advert closes without a reward of its own. If the one reported before the
        // failure were still remembered, next would end with true.
        Service.Rewarded.Report(AdvertStep.Closed);
        _game.Play(1.2);
        Assert.True(failed.IsCompletedSuccessfully && next.IsCompletedSuccessfully);
        Assert.Equal((false, false), (failed.Result, next.Result));
    }

    [Fact]
    public void The_developers_advert_button_comes_back_after_a_failed_load()
    {
        // Show isn't used here, because the load must stay unfinished until the button has been
        // seen disabled.
        Service.IsSupported = true;
        Service.Start("");
        _game.Get<DevMenuSceneController>().OpenMenuAsync().Forget();
        var button = _game.Play().Tap("Play advert").Find("Play advert").Get<Button>()!;
        Assert.False(button.Interactable);
        Service.Rewarded!.Report(AdvertStep.LoadFailed, "None left.");
        _game.Play();
        Assert.True(button.Interactable);
    }

    [Fact]
    public void A_desktop_has_no_adverts_and_keeps_the_account_out_of_the_log()
    {
        var bucket = _game.Bucket<RewardVideoABTestModel>().PlayerCanSeeRewardVideos;
        Assert.InRange(bucket, RewardVideoABBucketValues.NEVER, RewardVideoABBucketValues.NON_PAYER_ONLY);
        Assert.False(_game.Get<IRewardedAdController>().IsInitialised);
        Assert.True(_game.Runtime.Device.Attribution is { IsTracking: true, UserId.Length: > 0 });
        Assert.DoesNotContain(_game.Lines, line => line.Text.Contains(_game.Runtime.Device.Attribution.UserId, StringComparison.Ordinal));
        // The bucket must be kept in the save. One drawn anew at each start could move the player
        // to another group.
        Assert.Equal(bucket, _game.Restart().Bucket<RewardVideoABTestModel>().PlayerCanSeeRewardVideos);
    }

    /// <summary>
    /// Returns the task without waiting for it, since it can end only after the test has reported
    /// further steps.
    /// </summary>
    private Task<bool> Show()
    {
        Service.IsSupported = true;
        Service.Start("");
        _game.Frames(3);
        Service.Rewarded!.Report(AdvertStep.Loaded);
        var show = _game.Get<IRewardedAdController>().ShowAdAsync("Test");
        Service.Rewarded.Report(AdvertStep.Displayed);
        return show;
    }
}
