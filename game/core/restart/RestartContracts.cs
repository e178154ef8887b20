namespace Amberlea.Core;

/// <summary>Gives the token of the running game; a restart cancels it and begins a new one.</summary>
public interface IRestartCancellationTokenProvider
{
    CancellationToken CancellationToken { get; }
}

public interface IRestartController : IRestartCancellationTokenProvider
{
    bool IsRestarting { get; }

    void RestartGame();

    /// <summary>Ends with the restart.</summary>
    Task RestartGameAsync();

    void RestartGameAndLogout();
}

/// <summary>Outlives the game that is played, and forgets it when the game starts again.</summary>
public interface IGlobalRestartable
{
    void Restart();
}

/// <summary>A part of the running game that takes its time to shut down.</summary>
public interface IGameContextAsyncRestartable
{
    Task RestartAsync();
}

public interface IGameContextAsyncRestartableRegistrationProvider
{
    /// <summary>Has the next restart wait for it.</summary>
    void Register(IGameContextAsyncRestartable iGameContextAsyncRestartable);
}
