namespace Amberlea.Core;

/// <summary>Starts the game once the player is logged in.</summary>
public interface IGameStarter
{
    void StartGame();

    Task StartGameAsync();

    /// <summary>Ends when the splash scene isn't needed any more: the game's systems stand and the screen is covered.</summary>
    Task SplashSceneUnloadDelay { get; }
}

/// <summary>Takes the running game down.</summary>
public interface IGameCoreRestarter
{
    Task RestartAsync();
}
