namespace Engine;

/// <summary>
/// What makes a scene object do something. The steps come in this order: injected, created, started, then every frame
/// while the object is active and the component enabled, and at last destroyed.
/// </summary>
public abstract class Component : IPlaced
{
    private readonly ComponentSteps _steps;
    private CancellationTokenSource? _destroyed;
    private List<IDisposable>? _owned;
    private List<Routine>? _routines;
    private bool _enabled = true;
    private bool _owesSwitchOff;

    protected Component() => _steps = ComponentSteps.Of(GetType());

    public SceneObject Object { get; internal set; } = null!;

    public Transform Transform => Object.Transform;

    /// <summary>Switches this component alone; its object stays as it is.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;

            _enabled = value;
            if (Object is not null)
                Refresh();
        }
    }

    /// <summary>Whether the component gets frames and input now, its start step aside.</summary>
    public bool IsOn { get; private set; }

    public bool IsStarted { get; private set; }

    /// <summary>Whether the component was taken from the world; see <see cref="LifeExtensions.Exists"/>.</summary>
    public bool IsGone { get; private set; }

    /// <summary>Ends with this component.</summary>
    public CancellationToken Destroyed => Token(ref _destroyed, IsGone);

    internal ComponentSteps Steps => _steps;

    internal bool IsCreated { get; private set; }

    /// <summary>Runs work in steps, see <see cref="Routine"/>. The first step runs in this call.</summary>
    public Routine StartRoutine(IEnumerator<Wait> steps)
    {
        if (Object.IsEnding || !Object.IsActiveInTree)
            throw new InvalidOperationException($"\"{Object.Name}\" is not active and can't run a routine.");

        var routine = new Routine(this, steps);
        (_routines ??= []).Add(routine);
        routine.RunAsync().Forget();
        return routine;
    }

    /// <summary>Stops all routines that this component runs.</summary>
    public void StopRoutines()
    {
        if (_routines is not { Count: > 0 } routines)
            return;

        foreach (var routine in routines.ToArray())
            routine.Stop();
    }

    /// <summary>Once, inside the call that makes the object, injection done; for inactive objects too.</summary>
    protected virtual void OnCreated()
    {
    }

    /// <summary>Once, before the first frame in which the object is active, and before anything of it is drawn.</summary>
    protected virtual void OnStart()
    {
    }

    protected virtual void OnSwitchedOn()
    {
    }

    protected virtual void OnSwitchedOff()
    {
    }

    protected virtual void OnFrame(float delta)
    {
    }

    /// <summary>After all frame steps and tweens of the frame.</summary>
    protected virtual void OnAfterFrame()
    {
    }

    protected virtual void OnDestroyed()
    {
    }

    /// <summary>The window gained or lost the player's attention.</summary>
    protected virtual void OnFocusChanged(bool hasFocus)
    {
    }

    /// <summary>The game was minimised, or came back.</summary>
    protected virtual void OnPauseChanged(bool isPaused)
    {
    }

    /// <summary>The object's own rectangle has another size.</summary>
    protected virtual void OnResized()
    {
    }

    /// <summary>Pressed and let go on the same object without a drag.</summary>
    protected virtual void OnTapped()
    {
    }

    protected virtual void OnPointerDown(Pointer pointer)
    {
    }

    /// <summary>Comes to the object that took the press, wherever the pointer is by then.</summary>
    protected virtual void OnPointerUp(Pointer pointer)
    {
    }

    protected virtual void OnDragBegan(Pointer pointer)
    {
    }

    protected virtual void OnDragged(Pointer pointer)
    {
    }

    protected virtual void OnDragEnded(Pointer pointer)
    {
    }

    /// <summary>Listens to an event until this component ends.</summary>
    protected void Observe<THandler>(Action<THandler> add, Action<THandler> remove, THandler handler)
        where THandler : Delegate
    {
        add(handler);
        Own(new Ending(() => remove(handler)));
    }

    /// <summary>Disposes the thing when this component ends.</summary>
    protected T Own<T>(T thing)
        where T : IDisposable
    {
        if (IsGone)
            thing.Dispose();
        else
            (_owned ??= []).Add(thing);
        return thing;
    }

    /// <summary>Waits for a shared task as long as this component lives; the task itself goes on without it.</summary>
    protected Task Await(Task shared) => shared.WaitAsync(Destroyed);

    /// <inheritdoc cref="Await(Task)"/>
    protected Task<T> Await<T>(Task<T> shared) => shared.WaitAsync(Destroyed);

    /// <summary>Waits for the end of a tween, however it comes, as long as this component lives.</summary>
    protected Task Await(Tween tween) => tween.WaitAsync(Destroyed);

    protected Task NextFrame() => Object.Runtime.Waits.NextFrame(Destroyed);

    protected Task Seconds(double seconds) => Object.Runtime.Waits.Seconds(seconds, Destroyed);

    protected Task UnscaledSeconds(double seconds) => Object.Runtime.Waits.UnscaledSeconds(seconds, Destroyed);

    protected Task Until(Func<bool> condition) => Object.Runtime.Waits.Until(condition, Destroyed);

    internal void Create()
    {
        IsCreated = true;
        Guarded(OnCreated);
        Refresh();
    }

    internal void Start()
    {
        IsStarted = true;
        if (_steps.Starts)
            Guarded(OnStart);
    }

    /// <summary>Brings <see cref="IsOn"/> up to date after the object or the component was switched.</summary>
    internal void Refresh()
    {
        if (!Object.IsActiveInTree)
            StopRoutines();

        var on = IsCreated && _enabled && Object.IsActiveInTree && !Object.IsEnding;
        if (on == IsOn)
            return;

        IsOn = on;
        if (on)
        {
            Object.Runtime.Life.SwitchedOn(this);
            if (_steps.Switches)
                Guarded(OnSwitchedOn);
            return;
        }

        if (_steps.Switches)
            Guarded(OnSwitchedOff);
    }

    internal void Forget(Routine routine) => _routines?.Remove(routine);

    internal void Frame(float delta) => OnFrame(delta);

    internal void AfterFrame() => OnAfterFrame();

    internal void Focus(bool hasFocus) => OnFocusChanged(hasFocus);

    internal void Pause(bool isPaused) => OnPauseChanged(isPaused);

    internal void Resized()
    {
        if (_steps.Resizes && IsCreated && !IsGone)
            Guarded(OnResized);
    }

    /// <summary>Stops frames and input at once; the steps that belong to it follow with the destruction.</summary>
    internal void Halt()
    {
        _owesSwitchOff |= IsOn;
        IsOn = false;
        StopRoutines();
    }

    internal void EndTokens()
    {
        if (_owesSwitchOff && _steps.Switches)
            Guarded(OnSwitchedOff);
        End(ref _destroyed);
    }

    internal void Destroy()
    {
        if (IsCreated)
            Guarded(OnDestroyed);

        if (_owned is null)
            return;

        for (var i = _owned.Count - 1; i >= 0; i--)
            Guarded(_owned[i].Dispose);
        _owned = null;
    }

    internal void MarkGone() => IsGone = true;

    internal void SendTap() => Guarded(OnTapped);

    internal void Send(PointerStep step, Pointer pointer)
    {
        try
        {
            switch (step)
            {
                case PointerStep.Down: OnPointerDown(pointer); break;
                case PointerStep.Up: OnPointerUp(pointer); break;
                case PointerStep.DragBegan: OnDragBegan(pointer); break;
                case PointerStep.Dragged: OnDragged(pointer); break;
                case PointerStep.DragEnded: OnDragEnded(pointer); break;
            }
        }
        catch (Exception exception)
        {
            Log.Exception(exception, this);
        }
    }

    private void Guarded(Action step)
    {
        try
        {
            step();
        }
        catch (Exception exception)
        {
            Log.Exception(exception, this);
        }
    }

    private static void End(ref CancellationTokenSource? source)
    {
        var ending = source;
        source = null;
        ending?.Cancel();
    }

    private static CancellationToken Token(ref CancellationTokenSource? source, bool over) =>
        over ? new(true) : (source ??= new()).Token;

    private sealed class Ending(Action end) : IDisposable
    {
        public void Dispose() => end();
    }
}
