namespace Amberlea.Core;

/// <summary>
/// Keeps the stack of screens, of which only the top is loaded, and covers each change from one to the other. Changes that
/// are asked for while one is running wait for their turn.
/// </summary>
public class SceneControllerDirector : IDisposable, ISceneControllerBackNavigator, IActiveSceneChangedEventProvider, ITransitionSceneShower
{
    [Inject] private readonly Lazy<SceneTransitionSceneControllerBase> _sceneTransitionSceneController = null!;

    private readonly Stack<SceneController> _navigationStack = new();
    private Change? _change;
    private Task _lastChange = Task.CompletedTask;
    private bool _hasShutdown;

    public event Action? OnActiveSceneChangeStarted;

    public event Action? OnActiveSceneChangeComplete;

    public SceneController ActiveSceneController =>
        _navigationStack.TryPeek(out var top)
            ? top
            : throw new InvalidOperationException("Cannot get active scene controller - no scene is active!");

    /// <summary>Those that lie over the screen, or are on their way there.</summary>
    public IEnumerable<IPanelSceneController> Panels => _navigationStack.TryPeek(out var top) ? top.Panels : [];

    public bool IsPanelOpen => Panels.Any();

    private SceneTransitionSceneControllerBase Cover => _sceneTransitionSceneController.Value;

    public void NavigateBack()
    {
        if (!_navigationStack.TryPeek(out var top))
            return;

        if (top.Mode != SceneControllerMode.Standard)
            throw new InvalidOperationException(
                $"Attempted to navigate backwards from {top.GetType().Name}. Back navigation is only possible from Standard mode controllers.");

        top.UnloadSceneAsync().Forget();
    }

    public Task ShowTransitionSceneAsync() => Cover.ShowAsync();

    public void Dispose()
    {
        ShutdownAsync().Forget();
        GC.SuppressFinalize(this);
    }

    /// <summary>Makes room for a screen: covers the view, lets the one before go and puts the new one on the stack.</summary>
    /// <param name="load">If it ends while the request waits for its turn, nothing is left to do.</param>
    internal async Task PrepareForSceneLoadAsync(SceneController controller, Task load)
    {
        if (controller.Mode == SceneControllerMode.Overlay)
            return;

        await TakeTurnAsync(controller);
        if (load.IsCompleted)
            return;

        try
        {
            if (controller.Mode == SceneControllerMode.Standard && ActiveSceneController == controller)
                throw new InvalidOperationException($"Cannot push {controller.GetType().Name} onto the stack! It's already at the top!");

            await CoverUntilLoadedAsync(controller);
            if (_navigationStack.TryPeek(out var top))
                top.UnloadInAnyStateAsync().Forget();
            if (controller.Mode == SceneControllerMode.Root)
                _navigationStack.Clear();
            _navigationStack.Push(controller);
        }
        catch
        {
            EndChange(controller);
            throw;
        }
    }

    /// <summary>Brings the screen below back, for a screen that is going to be unloaded.</summary>
    /// <returns>False when the screen has gone while this waited for its turn.</returns>
    internal async Task<bool> PrepareSceneUnloadAsync(SceneController controller)
    {
        if (controller.Mode != SceneControllerMode.Standard)
            return true;

        var hasWaited = _change is not null;
        if (!hasWaited)
            MustBeActive(controller);
        await TakeTurnAsync(controller);
        try
        {
            if (hasWaited && !controller.IsLoadingOrLoaded)
            {
                EndChange(controller);
                return false;
            }

            MustBeActive(controller);
            _navigationStack.Pop();
            var below = ActiveSceneController;
            await CoverUntilLoadedAsync(below);
            _change!.Returning = below.LoadScene_InternalAsync();
            _change.Returning.Forget();
            return true;
        }
        catch
        {
            EndChange(controller);
            throw;
        }
    }

    /// <summary>Lets the next change begin, once the screen that comes back has loaded too.</summary>
    internal void EndChange(SceneController controller)
    {
        if (_change is { } change && change.Controller == controller)
            EndAsync(change).Forget();
    }

    /// <summary>Takes every screen and the cover down. Nothing that happens meanwhile keeps it from ending.</summary>
    protected async Task ShutdownAsync()
    {
        if (_hasShutdown)
            return;

        _hasShutdown = true;
        OnActiveSceneChangeStarted = null;
        OnActiveSceneChangeComplete = null;
        var top = _navigationStack.TryPeek(out var active) ? active : null;
        _navigationStack.Clear();
        await TakeDownAsync(top?.UnloadInAnyStateAsync());
        if (_sceneTransitionSceneController.IsValueCreated)
            await TakeDownAsync(Cover.CloseAsync());
    }

    private static async Task TakeDownAsync(Task? unload)
    {
        try
        {
            await (unload ?? Task.CompletedTask);
        }
        catch (Exception exception)
        {
            if (exception is not OperationCanceledException)
                Log.Error($"A screen could not be taken down: {exception.Message}");
        }
    }

    private void MustBeActive(SceneController controller)
    {
        if (ActiveSceneController != controller)
            throw new InvalidOperationException("Cannot unload Standard controller that isn't the active scene!");
    }

    private async Task TakeTurnAsync(SceneController controller)
    {
        var before = _lastChange;
        var change = new Change(controller);
        _lastChange = change.Ended.Task;
        await before;
        if (_hasShutdown)
        {
            change.Ended.SetResult();
            throw new OperationCanceledException("The game is being restarted.");
        }

        _change = change;
    }

    private async Task EndAsync(Change change)
    {
        await change.Returning.ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing | ConfigureAwaitOptions.ContinueOnCapturedContext);
        if (_change == change)
            _change = null;
        change.Ended.TrySetResult();
    }

    /// <summary>Puts the cover up, which goes when the screen has loaded.</summary>
    private async Task CoverUntilLoadedAsync(SceneController target)
    {
        var shown = Cover.ShowAsync();
        target.OnSceneLoaded += Uncover;
        OnActiveSceneChangeStarted?.Invoke();
        if (target.IsLoaded)
            Uncover();
        await shown;
        if (_hasShutdown)
            throw new OperationCanceledException("The game is being restarted.");

        void Uncover()
        {
            target.OnSceneLoaded -= Uncover;
            Cover.Hide();
            OnActiveSceneChangeComplete?.Invoke();
        }
    }

    /// <summary>One change of screens, from its turn to its end.</summary>
    private sealed class Change(SceneController controller)
    {
        public SceneController Controller => controller;

        public TaskCompletionSource Ended { get; } = new();

        /// <summary>The load of the screen that comes back.</summary>
        public Task Returning { get; set; } = Task.CompletedTask;
    }
}
