namespace Amberlea.App;

/// <summary>Loads the core scene, whose container holds everything that lives only as long as one game is played.</summary>
public sealed class CoreSceneLoadingStrategy(Scenes scenes) : IGlobalRestartable
{
    private TaskCompletionSource _transitionSceneLoadedCompletionSource = new();
    private SceneHandle? _coreScene;

    /// <summary>Ends when the game's systems stand and the screen is covered; cancelled by a restart.</summary>
    public Task TransitionSceneLoadedAwaiter => _transitionSceneLoadedCompletionSource.Task;

    public async Task LoadAndInitialiseCoreSceneAsync(string gameCoreSceneName)
    {
        _coreScene = scenes.Load(gameCoreSceneName);
        await _coreScene.Loaded;
        if (!_coreScene.Scene.TryGetRootSceneObject<GameCoreSceneAssistant>(out var assistant))
            throw new InvalidOperationException(
                $"Failed to get GameCoreSceneAssistant! It must sit on a root object of the scene \"{gameCoreSceneName}\".");

        TellWhenCoveredAsync(assistant, _transitionSceneLoadedCompletionSource).Forget();
        await assistant.InitialiseAsync();
    }

    public async Task UnloadCoreSceneAsync()
    {
        var scene = _coreScene;
        _coreScene = null;
        if (scene is { IsValid: true })
            await scenes.Unload(scene);
    }

    public void Restart()
    {
        _transitionSceneLoadedCompletionSource.TrySetCanceled();
        _transitionSceneLoadedCompletionSource = new();
    }

    private static async Task TellWhenCoveredAsync(GameCoreSceneAssistant assistant, TaskCompletionSource covered)
    {
        await assistant.TransitionSceneLoadedTask;
        covered.TrySetResult();
    }
}
