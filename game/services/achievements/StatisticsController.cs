using Quillon.Achievements;
using Quillon.Keystrand.Data;

namespace Amberlea.Services;

/// <summary>What the save keeps of the player's deeds, for achievements and the leaderboard.</summary>
[SavedObject]
public sealed class StatisticsModel : IDataBucket
{
    /// <summary>The game service has been told of all counters, and has missed nothing since.</summary>
    [Saved]
    public bool InitialAchievementSendComplete { get; set; }

    [Saved(Reuse = true)]
    public Dictionary<AchievementChannel, int> Statistics { get; } = [];

    [Saved]
    public int HarvestLeaderboardCurrentWeek { get; set; }

    [Saved]
    public int HarvestLeaderboardCurrentCount { get; set; }

    public void Clear()
    {
        (InitialAchievementSendComplete, HarvestLeaderboardCurrentWeek, HarvestLeaderboardCurrentCount) = (false, 0, 0);
        Statistics.Clear();
    }
}

/// <summary>Holds the statistics for achievements and leaderboards.</summary>
public sealed class StatisticsController(StatisticsModel model, AppleAccessPointController accessPoint)
{
    public StatisticsModel Model => model;

    /// <summary>Asks for the button that some game services lay over the game. A desktop has none.</summary>
    public void ShowAccessPoint() => accessPoint.ShowAccessPointActiveTopLeft();

    public void HideAccessPoint() => accessPoint.HideAccessPoint();
}
