using Engine;
using Quillon.Keystrand.Log;

namespace Quillon.Achievements;

/// <summary>Signs the player in to the device's game service. Where there is none, nobody is ever signed in.</summary>
public sealed class PlatformSocialInitializer(GameService? gameService = null)
{
    /// <summary>The service while the player is signed in to it.</summary>
    internal GameService? SignedInService => IsAuthenticated() ? gameService : null;

    /// <summary>The service, whoever is signed in.</summary>
    internal GameService? Service => gameService;

    public bool IsAuthenticated() => gameService is { IsAuthenticated: true };

    /// <summary>Starts to sign in and doesn't wait for the player.</summary>
    /// <param name="done">Hears whether the player is signed in.</param>
    internal void Setup(Action<bool>? done)
    {
        if (gameService is null)
        {
            CLog.Log("[Achievements] Dummy initializer - no platform active.");
            done?.Invoke(false);
            return;
        }

        SignInAsync(gameService, done).Forget();
    }

    private static async Task SignInAsync(GameService service, Action<bool>? done)
    {
        var isSignedIn = service.IsAuthenticated || await service.AuthenticateAsync();
        CLog.LogFormat("[Social Initialiser] Sign-in result: {0}", isSignedIn);
        done?.Invoke(isSignedIn);
    }
}
