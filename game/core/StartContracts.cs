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

/// <summary>A first step of the game's start that ends at once.</summary>
public interface ICoreInitialise
{
    void Initialise();
}

/// <summary>A step of the game's start that runs together with the others of its kind.</summary>
public interface ICoreInitialiseAsync
{
    Task InitialiseAsync();
}

/// <summary>Hears once at each start that the save and the design data are there.</summary>
public interface IGameInitialisationCompleteListener
{
    void OnGameInitialisationCompleted();
}

/// <summary>Lets others wait until every <see cref="IGameInitialisationCompleteListener"/> has been told.</summary>
public interface IGameInitialisationCompleteAwaiter
{
    Task WaitForInitialisationCompleted();
}
