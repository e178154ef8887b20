namespace Quillon.Achievements;

/// <summary>Opens the game service's list of challenges for a signed-in player.</summary>
public sealed class AppleChallengeManager(PlatformSocialInitializer platformSocialInitializer)
{
    public Task ShowChallengesUIAsync()
    {
        platformSocialInitializer.SignedInService?.ShowChallengesUI();
        return Task.CompletedTask;
    }
}
