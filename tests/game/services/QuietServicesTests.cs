/*
 * Checks services that work without the player's attention: reminders, achievements, trip counters
 * and harvest scores. Each test builds its own headless game, moves its clock or restarts it, and
 * then reads either the saved statistics or what a recording device or service was given. The
 * tests on achievements and harvests hand the game the nested Service, which outlives restarts, so
 * its lists cover several sessions until a test clears them.
 */
using System.Globalization;
using Amberlea.Expeditions;
using Amberlea.Services;
using Amberlea.Tests.Overworld;
using Quillon.Achievements;

namespace Amberlea.Tests.Services;

public sealed class QuietServicesTests
{
    [Fact]
    public void Reminders_keep_out_of_the_quiet_hours_and_go_when_the_player_is_back()
    {
        using var game = HeadlessGame.AtLevel(2, timeZone: TimeSpan.FromHours(-5));
        var (device, controller) = (game.Runtime.Device.Notifications, game.Get<NotificationController>());
        // The device doesn't support notifications yet, so losing focus schedules nothing. Focus
        // has to come back before it can be lost again with support and permission in place.
        game.Runtime.ChangeFocus(false);
        Assert.Empty(game.Play().Runtime.Device.Notifications.Scheduled);

        game.Runtime.ChangeFocus(true);
        device.IsSupported = true;
        device.RequestPermission();
        game.Play().Runtime.ChangeFocus(false);
        game.Play();

        // It's 03:00 on the device's clock.
        Assert.Equal(["04-02 07:00", "04-08 07:00", "04-29 07:00"], device.Scheduled.Values.Take(3).Select(n => Text(n.DeliveryTime)));
        // Holds for all the scheduled reminders, not just for the three whose times are compared
        // above.
        Assert.All(device.Scheduled.Values, n => Assert.DoesNotContain("NOTIFICATION_", n.Title + n.Text, StringComparison.Ordinal));
        game.Runtime.ChangeFocus(true);
        Assert.Empty(game.Play().Runtime.Device.Notifications.Scheduled);

        (int From, int Until, string Due, string Delivered)[] cases =
        [
            (23, 7, "02:30", "04-01 07:00"), (23, 7, "23:00", "04-02 07:00"), (23, 7, "22:59", "04-01 22:59"),
            (23, 7, "07:00", "04-01 07:00"),
            (13, 15, "14:00", "04-01 15:00"), (13, 15, "12:59", "04-01 12:59"), (13, 15, "15:00", "04-01 15:00"),
            (9, 9, "09:30", "04-01 09:30"),
        ];
        // The first hour belongs to the quiet time and the last doesn't: with 23 to 7, 23:00 moves
        // to 07:00 the next day and 02:30 to 07:00 the same day, but 07:00 stays. With 13 to 15
        // the span doesn't cross midnight, so 14:00 moves to 15:00. Equal hours, 9 to 9, mean no
        // quiet time at all.
        foreach (var (from, until, due, _) in cases)
        {
            controller.SetDoNotDisturbStartHour(from, saveImmediately: false);
            controller.SetDoNotDisturbEndHour(until, saveImmediately: false);
            controller.SendNotification("", "", DateTime.Parse($"2027-04-01 {due}", CultureInfo.InvariantCulture));
        }

        // Sorting by key gives the order of sending only as long as the keys rise from one call to
        // the next. The list was empty before the loop, so it holds just these cases.
        Assert.Equal(cases.Select(c => c.Delivered), device.Scheduled.OrderBy(n => n.Key).Select(n => Text(n.Value.DeliveryTime)));

        static string Text(DateTime time) => time.ToString("MM-dd HH:mm", CultureInfo.InvariantCulture);
    }

    [Fact]
    public void What_is_reached_while_signed_out_is_reported_at_the_next_sign_in_and_then_not_again()
    {
        var service = new Service();
        using var game = HeadlessGame.BeforeLogin(level: 2, build: s => s with { GameService = service }).GoIn().Play();
        Assert.True(game.Bucket<StatisticsModel>().InitialAchievementSendComplete);

        service.Accepts = false;
        // The restart makes the game meet the refused sign-in before the decoration is given.
        game.Restart().Play().Give("UPGRADE_DECOR_LULU01");
        Assert.Equal(1, game.Bucket<StatisticsModel>().Statistics[AchievementChannel.LANDMARKS_REBUILT]);
        // Progress hasn't been cleared since the first start, so this also shows that the initial
        // send reported nothing.
        Assert.Empty(service.Progress);

        service.Accepts = true;
        game.Restart().Play();
        Assert.NotEmpty(service.Progress);
        // Emptied so that the last check sees only what the third restart reports.
        service.Progress.Clear();
        game.Restart().Play();
        Assert.Empty(service.Progress);
    }

    [Fact]
    public void A_trip_that_ends_while_the_game_is_closed_counts_once()
    {
        using var game = HeadlessGame.AtLevel(5);
        game.Get<ExpeditionStory.Factory>().Create(new ID("C122_E008"));
        game.Send("C122_E008");
        // The first restart finds the trip over after a day away. The second would raise the
        // counters to 2 if the same trip were counted at each start.
        var counters = game.Restart(after: TimeSpan.FromDays(1)).Play().Restart().Play().Bucket<StatisticsModel>().Statistics;
        Assert.Equal((1, 1), (counters[AchievementChannel.EXPEDITIONS_COMPLETED], counters[AchievementChannel.COMPLETED_C122]));
    }

    [Fact]
    public void A_harvest_counts_for_the_week_in_which_it_is_made()
    {
        var service = new Service();
        using var game = HeadlessGame.BeforeLogin(level: 2, build: s => s with { GameService = service }).GoIn().Play();
        var leaderboards = game.Container.Make<LeaderboardsController>(new LeaderboardsController.Settings("harvest"));

        // From Thursday 08:00 to a minute before Sunday.
        game.Skip(TimeSpan.FromHours(64) - TimeSpan.FromMinutes(1));
        // Sixty-four hours after Thursday 08:00 is Sunday 00:00, so this harvest falls at Saturday
        // 23:59, in the old week.
        leaderboards.UpdateHarvestLeaderboard(harvested: 3);
        game.Skip(TimeSpan.FromMinutes(1));
        leaderboards.UpdateHarvestLeaderboard(harvested: 1);
        // The second score is 1 and not 4, because the weekly sum starts again on Sunday.
        Assert.Equal([3, 1], service.Scores.TakeLast(2));
    }

    /// <summary>
    /// Records what the game reports. Accepts decides both the sign-in and IsAuthenticated, so
    /// switching it off signs the player out as a whole.
    /// </summary>
    private sealed class Service : GameService
    {
        public bool Accepts { get; set; } = true;

        public List<string> Progress { get; } = [];

        public List<long> Scores { get; } = [];

        public override bool IsAuthenticated => Accepts;

        public override Task<bool> AuthenticateAsync() => Task.FromResult(Accepts);

        /// <summary>
        /// The service names no achievements as reached, so the game can't learn from it what has
        /// already been reported.
        /// </summary>
        public override Task<IReadOnlyList<ServiceAchievement>?> LoadAchievementsAsync() =>
            Task.FromResult<IReadOnlyList<ServiceAchievement>?>([]);

        public override Task<bool> ReportProgressAsync(string achievementID, double percent)
        {
            Progress.Add(achievementID);
            return Task.FromResult(true);
        }

        public override Task<bool> ReportScoreAsync(string leaderboardID, long score)
        {
            Scores.Add(score);
            return Task.FromResult(true);
        }

        public override void ShowAchievementsUI()
        {
        }

        public override void ShowLeaderboardUI(string? leaderboardID)
        {
        }
    }
}
