namespace Quillon.Achievements;

/// <summary>
/// The device's own game service, where players sign in, collect achievements and compare scores. A host that has one binds it.
/// </summary>
public abstract class GameService
{
    public abstract bool IsAuthenticated { get; }

    /// <summary>Asks the player to sign in.</summary>
    /// <returns>Whether the player did.</returns>
    public abstract Task<bool> AuthenticateAsync();

    /// <summary>The player's achievements as the service knows them; nothing if it can't tell.</summary>
    public abstract Task<IReadOnlyList<ServiceAchievement>?> LoadAchievementsAsync();

    /// <returns>Whether the service took it.</returns>
    public abstract Task<bool> ReportProgressAsync(string achievementID, double percent);

    /// <returns>Whether the service took it.</returns>
    public abstract Task<bool> ReportScoreAsync(string leaderboardID, long score);

    /// <summary>Lets the player collect everything anew. Many services can't.</summary>
    /// <returns>Whether the service did.</returns>
    public virtual Task<bool> ResetAchievementsAsync() => Task.FromResult(false);

    public abstract void ShowAchievementsUI();

    /// <param name="leaderboardID">Nothing for the list of all.</param>
    public abstract void ShowLeaderboardUI(string? leaderboardID);

    /// <summary>Opens the list in which players challenge each other, where the service has one.</summary>
    public virtual void ShowChallengesUI()
    {
    }
}

/// <param name="ID">Its id at the service.</param>
public sealed record ServiceAchievement(string ID, bool IsCompleted);
