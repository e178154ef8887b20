using Quillon.Gatewise.Core;
using Quillon.Keystrand.Core.Events;
using Quillon.Keystrand.Interfaces;

namespace Amberlea.Core;

/// <summary>
/// The one place where a restart runs: ends all that belongs to the game that is played and goes back to the splash scene.
/// A step that fails is logged and the others follow, so that there is always a way back into the game.
/// </summary>
public sealed class RestartController(
    EventBus eventBus,
    LoginCore loginCore,
    ISceneLoader sceneLoader,
    IWaits waits,
    Scenes scenes,
    Lazy<IReadOnlyList<IGlobalRestartable>> globalRestartables,
    IGameCoreRestarter gameCoreRestarter)
    : IInitialisable, IRestartController, IGameContextAsyncRestartableRegistrationProvider
{
    public const string SPLASH_SCENE_NAME = "SplashScene";

    private readonly List<IGameContextAsyncRestartable> _asyncGameCoreRestartables = [];
    private CancellationTokenSource _restartCancellationTokenSource = new();
    private TaskCompletionSource _restartTaskCompletionSource = new();

    public bool IsRestarting { get; private set; }

    public CancellationToken CancellationToken => _restartCancellationTokenSource.Token;

    /// <summary>Ends with the restart that runs, or with the next one.</summary>
    public Task GetRestartAwaiter => _restartTaskCompletionSource.Task;

    public void Initialize()
    {
        eventBus.AddListener(GlobalEventType.RestartWithLogout, () => RestartAsync(shouldLogout: true).Forget());
        eventBus.AddListener(GlobalEventType.RestartWithoutLogout, () => RestartAsync(shouldLogout: false).Forget());
        loginCore.DisableResetHandling();
    }

    public void RestartGame()
    {
        if (IsRestarting)
            return;

        Log.Info("Triggering game restart event (without logout).");
        eventBus.FireEvent(GlobalEventType.RestartWithoutLogout);
    }

    public Task RestartGameAsync()
    {
        var awaiter = GetRestartAwaiter;
        RestartGame();
        return awaiter;
    }

    public void RestartGameAndLogout()
    {
        Log.Info("Triggering game restart event (with logout).");
        eventBus.FireEvent(GlobalEventType.RestartWithLogout);
    }

    public void Register(IGameContextAsyncRestartable iGameContextAsyncRestartable) =>
        _asyncGameCoreRestartables.Add(iGameContextAsyncRestartable);

    private static Task StepAsync(string name, Action step) => StepAsync(name, () =>
    {
        step();
        return Task.CompletedTask;
    });

    private static async Task StepAsync(string name, Func<Task> step)
    {
        try
        {
            await step();
        }
        catch (Exception exception)
        {
            // Logged as an exception it would open the error dialog, whose only way out is another restart.
            if (exception is not OperationCanceledException)
                Log.Error($"A step of the restart failed ({name}): {exception}");
        }
    }

    private async Task RestartAsync(bool shouldLogout)
    {
        if (IsRestarting)
            return;

        Log.Info("Restart event received. Restarting all IGlobalRestartables.");
        IsRestarting = true;
        await StepAsync("running work", () => _restartCancellationTokenSource.Cancel());
        foreach (var restartable in globalRestartables.Value)
            await StepAsync(restartable.GetType().Name, restartable.Restart);

        _restartCancellationTokenSource = new();
        await StepAsync("login", () => ReturnToSplashSceneAsync(shouldLogout));

        var screens = _asyncGameCoreRestartables.ToArray();
        _asyncGameCoreRestartables.Clear();
        await waits.All([.. screens.Select(s => StepAsync(s.GetType().Name, s.RestartAsync))]);
        await StepAsync("game core", gameCoreRestarter.RestartAsync);

        IsRestarting = false;
        var ended = _restartTaskCompletionSource;
        _restartTaskCompletionSource = new();
        ended.TrySetResult();
    }

    private async Task ReturnToSplashSceneAsync(bool shouldLogout)
    {
        if (loginCore.IsCoreViewLoaded)
        {
            if (shouldLogout)
                loginCore.RestartWithLogout();
            else
                loginCore.RestartWithoutLogout();
            return;
        }

        await loginCore.SimpleCleanup(shouldLogout);
        foreach (var splash in scenes.Loaded.Where(s => s.Name == SPLASH_SCENE_NAME).ToArray())
            scenes.Unload(splash).Forget();
        await sceneLoader.LoadMainSceneAsync(SPLASH_SCENE_NAME);
    }
}
