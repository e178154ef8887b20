namespace Amberlea.Core;

/// <summary>
/// Owns one scene: a screen, a HUD over it, a panel or a dialog. Loads it with the scenes that belong to it and takes
/// them down again. What else must go or come when it opens is the director's affair.
/// </summary>
public abstract class SceneController(params SceneController[] autoLoadChildren) : IUnloadableScene
{
    [Inject] private readonly SceneControllerDirector _sceneControllerDirector = null!;
    [Inject] private readonly IRestartCancellationTokenProvider _restartCancellationTokenProvider = null!;
    [Inject] private readonly Scenes _scenes = null!;
    [Inject] private readonly IWaits _waits = null!;
    [Inject] private readonly Container _container = null!;

    private readonly HashSet<SceneController> _childControllers = [];
    private SceneHandle? _handle;
    private Load? _load;

    /// <summary>The way is free and the scene itself begins to load.</summary>
    public event Action? OnSceneLoadStarted;

    /// <summary>The scene, all that belongs to it and what it needs to be shown are there.</summary>
    public event Action? OnSceneLoaded;

    public event Action? OnSceneUnloadStarted;

    public event Action? OnSceneUnloaded;

    public abstract SceneControllerMode Mode { get; }

    public abstract string SceneAssetID { get; }

    public bool IsLoaded => _handle is { IsLoaded: true } && _load is null;

    public bool IsLoading => _load is not null;

    public bool IsLoadingOrLoaded => IsLoaded || IsLoading;

    /// <summary>The loaded scene; nothing while there is none.</summary>
    public Scene? Scene => _handle is { IsLoaded: true } handle ? handle.Scene : null;

    /// <summary>What lies on top of this screen, or is on its way there.</summary>
    internal IEnumerable<IPanelSceneController> Panels => _childControllers.OfType<IPanelSceneController>();

    protected SceneController? ParentController { get; private set; }

    protected CancellationToken RestartCancellationToken => _restartCancellationTokenProvider.CancellationToken;

    private string Name => GetType().Name;

    [Inject]
    public void Init() => Validate();

    /// <summary>Ends with the load that is under way; at once without one.</summary>
    protected internal Task GetLoadingAwaiter() => _load?.Ended.Task ?? Task.CompletedTask;

    /// <summary>Loads the scene. A request that finds it loading joins that load.</summary>
    /// <exception cref="OperationCanceledException">The load was given up, as when the screen below goes meanwhile.</exception>
    /// <param name="parentController">Whom an overlay goes with; the active screen if it isn't named.</param>
    protected internal async Task LoadSceneAsync(SceneController? parentController = null)
    {
        if (Mode == SceneControllerMode.Overlay)
            parentController ??= _sceneControllerDirector.ActiveSceneController;
        else if (parentController is not null)
            throw new InvalidOperationException(
                $"Attempted to parent {Name} to {parentController.Name}\n{Name} is a {Mode} controller; it cannot have a parent!");

        if (_handle is { IsLoaded: true })
            return;

        if (_load is { } running)
        {
            await running.Ended.Task;
            return;
        }

        var load = BeginLoad();
        parentController?.AddChild(this);
        try
        {
            await _sceneControllerDirector.PrepareForSceneLoadAsync(this, load.Ended.Task);
        }
        catch (Exception exception)
        {
            if (_load == load)
                _load = null;
            load.Fail(exception);
            throw;
        }

        try
        {
            // The way back to this screen may have run the load while the request waited for its turn.
            await (load.Ended.Task.IsCompleted ? load.Ended.Task : LoadAsync(load));
        }
        finally
        {
            _sceneControllerDirector.EndChange(this);
        }
    }

    /// <summary>Takes the scene down, and with it all that was opened on top of it.</summary>
    protected internal async Task UnloadSceneAsync()
    {
        if (_handle is not { IsValid: true })
        {
            if (_load is not null && Mode == SceneControllerMode.Overlay)
                GiveUp();
            return;
        }

        if (!await _sceneControllerDirector.PrepareSceneUnloadAsync(this))
            return;

        try
        {
            ParentController?.RemoveChild(this);
            await UnloadAsync();
        }
        finally
        {
            _sceneControllerDirector.EndChange(this);
        }
    }

    /// <summary>Runs before the scene is asked for.</summary>
    protected virtual Task PreSceneLoadAsync(CancellationToken cancellationToken) => Task.CompletedTask;

    /// <summary>Runs when the scene's objects have started, before anything of it is drawn.</summary>
    protected virtual Task PostSceneLoadAsync(CancellationToken cancellationToken) => Task.CompletedTask;

    /// <summary>Loads the scene without asking anybody.</summary>
    internal Task LoadScene_InternalAsync() =>
        IsLoaded ? throw new InvalidOperationException($"Cannot load {Name} as it is already loaded!") : LoadAsync(_load ?? BeginLoad());

    /// <summary>Unloads the scene without asking anybody.</summary>
    internal Task UnloadScene_InternalAsync() =>
        IsLoaded ? UnloadAsync() : throw new InvalidOperationException($"Cannot unload {Name} as it is not loaded!");

    /// <summary>Takes the scene down however far it has come; a load that is under way ends without a word.</summary>
    internal Task UnloadInAnyStateAsync()
    {
        if (_handle is { IsValid: true })
            return UnloadAsync();

        if (_load is not null)
            GiveUp();
        return Task.CompletedTask;
    }

    private void Validate()
    {
        if (string.IsNullOrEmpty(SceneAssetID))
            throw new InvalidSceneReferenceException(
                nameof(SceneAssetID), $"{Name} requires a valid scene reference! SceneAssetID is null!");
    }

    private Load BeginLoad() => _load = new(RestartCancellationToken);

    private async Task LoadAsync(Load load)
    {
        await RunLoadAsync(load);
        await load.Ended.Task;
    }

    /// <summary>A screen is whole without a HUD that has been closed while it loaded.</summary>
    private async Task LoadChildAsync(SceneController child) => await child.LoadSceneAsync(this).CompletesAsync();

    private async Task RunLoadAsync(Load load)
    {
        try
        {
            Log.Info("Scene Load starting for " + SceneAssetID);
            OnSceneLoadStarted?.Invoke();
            await PreSceneLoadAsync(load.Token);
            if (load.IsOver)
                return;

            _handle = _scenes.Load(SceneAssetID, ParentController?.Scene?.Container ?? _container);
            await _handle.Loaded;
            if (load.IsOver)
                return;

            var criticalAssets = Scene!.TryGetRootSceneObject<ISceneControllerAssistant>(out var assistant)
                ? assistant.LoadCriticalAssets()
                : Task.CompletedTask;
            await PostSceneLoadAsync(load.Token);
            if (!load.IsOver)
                await _waits.All([.. autoLoadChildren.Select(LoadChildAsync)]);
            if (!load.IsOver)
                await criticalAssets;
        }
        catch (Exception exception) when (!load.IsOver)
        {
            load.Fail(exception);
            throw;
        }
        catch (Exception exception)
        {
            // The scene went while it was still being prepared, so nobody waits for what was missing then.
            Log.Info($"{Name} was taken down while it was loading: {exception.Message}");
        }
        finally
        {
            if (load.IsOver)
                load.Ended.TrySetCanceled(CancellationToken.None);
        }

        if (load.IsOver)
            return;

        _load = null;
        load.Ended.TrySetResult();
        OnSceneLoaded?.Invoke();
    }

    private async Task UnloadAsync()
    {
        if (_load is not null)
            GiveUp();

        OnSceneUnloadStarted?.Invoke();
        var children = _childControllers.ToArray();
        _childControllers.Clear();
        foreach (var child in children)
            child.ParentController = null;
        await _waits.All([.. children.Select(c => c.UnloadInAnyStateAsync())]);

        // The handle is given up at once: the same scene may be asked for again before this one is gone.
        var handle = _handle;
        _handle = null;
        if (handle is { IsValid: true })
            await _scenes.Unload(handle);
        OnSceneUnloaded?.Invoke();
    }

    private void GiveUp()
    {
        _load!.IsGivenUp = true;
        _load = null;
        ParentController?.RemoveChild(this);
    }

    private void AddChild(SceneController child)
    {
        _childControllers.Add(child);
        child.ParentController = this;
    }

    private void RemoveChild(SceneController child)
    {
        if (_childControllers.Remove(child))
            child.ParentController = null;
    }

    /// <summary>One load from its request on. A restart ends it through the token that it began with.</summary>
    private sealed class Load(CancellationToken token)
    {
        public CancellationToken Token => token;

        public TaskCompletionSource Ended { get; } = new();

        public bool IsGivenUp { get; set; }

        public bool IsOver => IsGivenUp || token.IsCancellationRequested;

        public void Fail(Exception exception)
        {
            if (exception is OperationCanceledException)
                Ended.TrySetCanceled(CancellationToken.None);
            else
                Ended.TrySetException(exception);
        }
    }
}
