/*
 * Keeps the current week's harvest count in the saved statistics and submits it as a total. Each
 * finished crop harvest adds one; a sign-in submits the count without adding. Both go through
 * UpdateHarvestLeaderboard, which starts from 0 when the week has changed.
 */
using Amberlea.Bees;
using Amberlea.Garden;
using Quillon.Achievements;

namespace Amberlea.Services;

/// <summary>Counts the vegetables that the bees harvest in a week, and submits the count to the game service's leaderboard.</summary>
public sealed class LeaderboardsController(
    LeaderboardsController.Settings settings,
    StatisticsController statisticsController,
    PlatformLeaderboardManager platformLeaderboardManager,
    TimeController timeController,
    BeeListController beeListController,
    BeeTaskTypeHelper beeTaskTypeHelper) : IGameInitialisationCompleteListener
{
    private const int HARVEST_LEADERBOARD_DURATION_DAYS = 7;

    /// <summary>A Sunday.</summary>
    private static readonly DateTime HARVEST_LEADERBOARD_LAUNCH_TIME_STAMP = new(2025, 8, 31, 0, 0, 0, DateTimeKind.Utc);

    public StatisticsModel Model => statisticsController.Model;

    public void OnGameInitialisationCompleted() => InitialiseAsync().Forget();

    /// <param name="harvested">Is added to the week that runs now.</param>
    public void UpdateHarvestLeaderboard(int harvested = 0)
    {
        // Whole days since launch, divided without remainder: days 0 to 6 are week 0, and day 10
        // is week 1.
        var week = (timeController.Now - HARVEST_LEADERBOARD_LAUNCH_TIME_STAMP).Days / HARVEST_LEADERBOARD_DURATION_DAYS;
        // Must come before the addition: with 40 stored from last week, the first harvest of a new
        // week gives 1, not 41.
        if (Model.HarvestLeaderboardCurrentWeek != week)
            (Model.HarvestLeaderboardCurrentWeek, Model.HarvestLeaderboardCurrentCount) = (week, 0);
        Model.HarvestLeaderboardCurrentCount += harvested;
        platformLeaderboardManager.UpdateScoreAsync(settings.HarvestLeaderboardID, Model.HarvestLeaderboardCurrentCount).Forget();
    }

    private async Task InitialiseAsync()
    {
        // The sign-in callback below reads the time, so the clock has to be ready before setup.
        await timeController.InitialisationAwaiter;
        await platformLeaderboardManager.SetupAsync(isAuthenticated =>
        {
            if (isAuthenticated)
                UpdateHarvestLeaderboard();
        });
        beeListController.OnEntityTaskCompleted += OnBeeEntityTaskCompleted;
    }

    private void OnBeeEntityTaskCompleted(ID beeID, string? taskID)
    {
        // Other tasks, and crop tasks at another stage, leave the score alone and submit nothing.
        if (taskID is not null && beeTaskTypeHelper.TryGetTaskType(taskID, out var type) && type == TaskType.Crop
            && beeTaskTypeHelper.GetTaskCrop(taskID).Stage == FlowerStage.Harvesting)
        {
            UpdateHarvestLeaderboard(harvested: 1);
        }
    }

    public sealed record Settings(string HarvestLeaderboardID = "");
}
