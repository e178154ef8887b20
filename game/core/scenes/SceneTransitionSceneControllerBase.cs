namespace Amberlea.Core;

/// <summary>The scene that covers a change of screens.</summary>
public abstract class SceneTransitionSceneControllerBase : SceneController
{
    private ISceneTransitionSceneAssistant? _sceneAssistant;
    private Task? _showing;
    private Task _hiding = Task.CompletedTask;
    private bool _isClosed;

    public override SceneControllerMode Mode => SceneControllerMode.Overlay;

    /// <summary>Puts the cover up; whoever asks meanwhile waits for the same one. A cover that is fading goes first.</summary>
    internal Task ShowAsync()
    {
        if (_showing is { IsFaulted: false, IsCanceled: false })
            return _showing;

        return _showing = LoadAfterFadeAsync();
    }

    /// <summary>Fades the cover out and takes it down.</summary>
    internal void Hide()
    {
        if (_showing is null)
            return;

        _showing = null;
        _hiding = FadeAndUnloadAsync();
        _hiding.Forget();
    }

    /// <summary>Takes the cover down for good.</summary>
    internal Task CloseAsync()
    {
        _isClosed = true;
        return UnloadInAnyStateAsync();
    }

    protected override Task PostSceneLoadAsync(CancellationToken cancellationToken)
    {
        _sceneAssistant = Scene!.TryGetRootSceneObject<ISceneTransitionSceneAssistant>(out var assistant)
            ? assistant
            : throw new InvalidOperationException("Failed to get ISceneTransitionSceneAssistant after loading " + SceneAssetID);
        return Task.CompletedTask;
    }

    private async Task LoadAfterFadeAsync()
    {
        await _hiding.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        if (_isClosed)
            throw new OperationCanceledException("The game is being restarted.");

        await LoadScene_InternalAsync();
    }

    private async Task FadeAndUnloadAsync()
    {
        await GetLoadingAwaiter();
        await _sceneAssistant!.FadeOutAsync();
        if (IsLoaded)
            await UnloadScene_InternalAsync();
    }
}
