using Engine;
using Quillon.Keystrand.Log;

namespace Quillon.Achievements;

/// <summary>An achievement and how far the player has come with it.</summary>
public interface IAchievementItem
{
    string ID { get; }

    /// <summary>Its id at the game service.</summary>
    string GooglePlayID { get; }

    long CurrentValue { get; set; }

    int TargetValue { get; }
}

/// <summary>
/// Tells the game service how far the player has come, while the player is signed in. Nothing here waits for the service:
/// the tasks are complete when they are returned, and what came of a report is only logged.
/// </summary>
public sealed class PlatformAchievementManager(PlatformSocialInitializer platformSocialInitializer)
{
    private readonly HashSet<string> _completed = [];

    /// <param name="done">Hears whether the player is signed in.</param>
    public Task SetupAsync(Action<bool>? done)
    {
        platformSocialInitializer.Setup(done);
        return Task.CompletedTask;
    }

    /// <summary>Reports the progress, unless there is none or the service has the achievement as completed.</summary>
    public Task UpdateAchievementAsync(IAchievementItem achievement)
    {
        if (platformSocialInitializer.SignedInService is not { } service || _completed.Contains(achievement.GooglePlayID))
            return Task.CompletedTask;

        var percent = Math.Min(100, (double)achievement.CurrentValue / achievement.TargetValue * 100);
        if (percent > 0)
            ReportAsync(service, achievement.GooglePlayID, percent).Forget();
        return Task.CompletedTask;
    }

    /// <summary>Asks the service what the player has completed already.</summary>
    public Task LoadAchievementsAsync()
    {
        if (platformSocialInitializer.Service is { } service)
            LoadAsync(service).Forget();
        return Task.CompletedTask;
    }

    /// <summary>Takes back what the player has achieved, if the service can do that.</summary>
    public Task ResetAchievementsAsync()
    {
        if (platformSocialInitializer.SignedInService is { } service)
            ResetAsync(service).Forget();
        return Task.CompletedTask;
    }

    public Task ShowAchievementsUIAsync()
    {
        platformSocialInitializer.SignedInService?.ShowAchievementsUI();
        return Task.CompletedTask;
    }

    private static async Task ReportAsync(GameService service, string id, double percent) =>
        CLog.Log(await service.ReportProgressAsync(id, percent) ? "Reported progress OK" : "Failed to report progress");

    private async Task ResetAsync(GameService service)
    {
        if (await service.ResetAchievementsAsync())
            _completed.Clear();
    }

    private async Task LoadAsync(GameService service)
    {
        foreach (var achievement in await service.LoadAchievementsAsync() ?? [])
        {
            if (achievement.IsCompleted)
                _completed.Add(achievement.ID);
            else
                _completed.Remove(achievement.ID);
        }
    }
}
