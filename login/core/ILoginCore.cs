using Hubline.ServerCommands;

namespace Quillon.Gatewise.Core;

/// <summary>Brings the player into the game, and back to its beginning.</summary>
public interface ILoginCore
{
    /// <summary>The sign-in is being cleared away: what it made must end.</summary>
    event Action? OnRestarting;

    /// <summary>This command's answer says that the game can't go on as it is.</summary>
    event Action<ServerCommand>? OnRestartWithoutLogoutRequired;

    event Action<bool>? OnIsLoggedInChanged;

    /// <summary>Signs in, once for everybody who asks, and ends when the game has started.</summary>
    /// <returns>Whether the player is logged in.</returns>
    Task<bool> StartEngine(CancellationToken cancellationToken);

    void RestartWithLogout();

    void RestartWithoutLogout();
}
