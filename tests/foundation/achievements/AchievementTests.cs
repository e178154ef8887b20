using Amberlea.Tests.Engine;
using Quillon.Achievements;

namespace Amberlea.Tests.Foundation.Achievements;

public sealed class AchievementTests : IDisposable
{
    private readonly TestRuntime _game = new();
    private readonly TestService _service = new();
    private readonly PlatformAchievementManager _achievements;
    private readonly PlatformLeaderboardManager _leaderboards;

    public AchievementTests()
    {
        var initialiser = new PlatformSocialInitializer(_service);
        (_achievements, _leaderboards) = (new(initialiser), new(initialiser));
    }

    public void Dispose() => _game.Dispose();

    [Fact]
    public void Players_are_signed_in_when_they_agree_and_nothing_is_reported_before()
    {
        var answers = new List<bool>();
        _ = _achievements.SetupAsync(answers.Add);
        Report("bees", 1, 2);
        _ = _leaderboards.UpdateScoreAsync("harvest", 5);
        Assert.Empty(answers);

        _service.Answer.SetResult(true);
        _game.Frame();
        _ = _leaderboards.SetupAsync(answers.Add);
        Assert.Equal([true, true], answers);

        _ = _leaderboards.UpdateScoreAsync("harvest", 7);
        _ = _leaderboards.UpdateScoreAsync("", 8);
        Assert.Equal(["harvest: 7"], _service.Reports);
    }

    [Theory]
    [InlineData(0, 10, null)]
    [InlineData(1, 4, "bees: 25")]
    [InlineData(12, 10, "bees: 100")]
    [InlineData(0, 0, null)]
    [InlineData(1, 0, "bees: 100")]
    public void Progress_is_told_in_percent(long value, int target, string? report)
    {
        _service.Answer.SetResult(true);
        Report("bees", value, target);
        Assert.Equal(report, _service.Reports.SingleOrDefault());
    }

    [Fact]
    public void What_the_service_has_as_completed_is_not_reported_again()
    {
        _service.Answer.SetResult(true);
        _service.Known = [new("trees", true), new("bees", false)];
        _ = _achievements.LoadAchievementsAsync();
        Report("trees", 1, 1);
        Report("bees", 1, 1);
        Assert.Equal(["bees: 100"], _service.Reports);

        _ = _achievements.ResetAchievementsAsync();
        Report("trees", 1, 1);
        Assert.Equal(["bees: 100", "trees: 100"], _service.Reports);
    }

    [Fact]
    public void Without_a_service_nobody_is_signed_in()
    {
        var answers = new List<bool>();
        _ = new PlatformAchievementManager(new()).SetupAsync(answers.Add);
        Assert.Equal([false], answers);
    }

    private void Report(string id, long value, int target) =>
        _ = _achievements.UpdateAchievementAsync(new Item("own " + id, id, target) { CurrentValue = value });

    private sealed record Item(string ID, string GooglePlayID, int TargetValue) : IAchievementItem
    {
        public long CurrentValue { get; set; }
    }

    private sealed class TestService : GameService
    {
        public TaskCompletionSource<bool> Answer { get; } = new();

        public List<string> Reports { get; } = [];

        public IReadOnlyList<ServiceAchievement>? Known { get; set; }

        public override bool IsAuthenticated => Answer.Task is { IsCompleted: true, Result: true };

        public override Task<bool> AuthenticateAsync() => Answer.Task;

        public override Task<IReadOnlyList<ServiceAchievement>?> LoadAchievementsAsync() => Task.FromResult(Known);

        public override Task<bool> ReportProgressAsync(string achievementID, double percent) => Take($"{achievementID}: {percent}");

        public override Task<bool> ReportScoreAsync(string leaderboardID, long score) => Take($"{leaderboardID}: {score}");

        public override Task<bool> ResetAchievementsAsync() => Task.FromResult(true);

        public override void ShowAchievementsUI()
        {
        }

        public override void ShowLeaderboardUI(string? leaderboardID)
        {
        }

        private Task<bool> Take(string report)
        {
            Reports.Add(report);
            return Task.FromResult(true);
        }
    }
}
