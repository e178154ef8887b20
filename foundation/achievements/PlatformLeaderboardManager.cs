using Engine;
using Quillon.Keystrand.Log;

namespace Quillon.Achievements;

/// <summary>
/// Hands scores to the game service while the player is signed in, and opens its lists. Like achievements, scores are sent without waiting.
/// </summary>
public sealed class PlatformLeaderboardManager(PlatformSocialInitializer platformSocialInitializer)
{
    /// <param name="done">Hears whether the player is signed in.</param>
    public Task SetupAsync(Action<bool>? done)
    {
        platformSocialInitializer.Setup(done);
        return Task.CompletedTask;
    }

    public Task UpdateScoreAsync(string leaderboardID, long score)
    {
        if (leaderboardID.Length > 0 && platformSocialInitializer.SignedInService is { } service)
            SubmitAsync(service, leaderboardID, score).Forget();
        return Task.CompletedTask;
    }

    /// <param name="leaderboardID">Empty for the list of all.</param>
    public Task ShowLeaderboardUIAsync(string leaderboardID)
    {
        platformSocialInitializer.SignedInService?.ShowLeaderboardUI(leaderboardID.Length > 0 ? leaderboardID : null);
        return Task.CompletedTask;
    }

    private static async Task SubmitAsync(GameService service, string leaderboardID, long score)
    {
        if (await service.ReportScoreAsync(leaderboardID, score))
            CLog.LogFormat("[PlatformLeaderboardManager] Successfully submitted score {0} to leaderboard {1}", score, leaderboardID);
        else
            CLog.LogWarning("[PlatformLeaderboardManager] Failed to submit score to leaderboard " + leaderboardID);
    }
}
