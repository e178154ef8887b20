namespace Amberlea.UI;

/// <summary>
/// Lies over a screen until it's closed. It stands on a root object; most panels leave it to their <see cref="PanelFrame"/>.
/// </summary>
public interface IPanel
{
    /// <summary>The player has seen enough.</summary>
    event Action? OnCloseRequested;

    Task AnimateOutAsync();
}

/// <summary>Whoever opens and closes a panel.</summary>
public interface IPanelSceneController
{
    bool IsLoadingOrLoaded { get; }

    Task CloseMenuAsync();
}

/// <summary>Opens a panel over the screen. Whoever closes it, it leaves the view before it goes.</summary>
public abstract class PanelSceneController<TPanel>(string sceneAssetID) : PlaceholderSceneController<TPanel>, IPanelSceneController
    where TPanel : class
{
    /// <summary>The scene is weak, since one that has gone would keep the world below it in memory.</summary>
    private (WeakReference Scene, Task Task) _closing = (new(null), Task.CompletedTask);

    public sealed override SceneControllerMode Mode => SceneControllerMode.Overlay;

    public sealed override string SceneAssetID => sceneAssetID;

    private IPanel Panel => Scene!.FindOnRoots<IPanel>()
        ?? throw new InvalidOperationException(
            $"{SceneAssetID} has no {nameof(IPanel)} on a root object. {nameof(PanelFrame)}.Build adds one.");

    /// <summary>Whoever asks while the panel leaves waits for the same end.</summary>
    public virtual Task CloseMenuAsync()
    {
        if (_closing.Task.IsCompleted || _closing.Scene.Target != Scene)
            _closing = (new(Scene), CloseAsync());
        return _closing.Task;
    }

    /// <summary>Fills the panel before the player sees it.</summary>
    protected virtual Task SetupAsync(TPanel panel) => Task.CompletedTask;

    protected virtual Task AnimateOutAsync() => Panel.AnimateOutAsync();

    protected sealed override Task PostSceneLoadAsync(CancellationToken cancellationToken)
    {
        Panel.OnCloseRequested += () => CloseMenuAsync().Forget();
        return SetupAsync(TargetComponent);
    }

    private async Task CloseAsync()
    {
        if (Scene is { } closing)
        {
            foreach (var backKey in closing.FindAll<BackNavigationComponent>())
                backKey.StopHearing();

            // The screen below may go meanwhile and take the panel with it, and the next one may open.
            await AnimateOutAsync().CompletesAsync();
            if (Scene != closing)
                return;
        }

        await UnloadSceneAsync();
    }
}
