namespace Amberlea.Garden;

/// <summary>Runs one kind of micro event, which cools down for a while after each time.</summary>
public abstract class MicroEventController(MicroEventModel model, double cooldownTimerDuration)
{
    [Inject] private readonly Timer.Factory _timerFactory = null!;
    [Inject] private readonly Timer.ExistingFactory _existingTimerFactory = null!;
    [Inject] private readonly GardenSceneController _gardenSceneController = null!;

    public MicroEventModel Model => model;

    public Timer? CooldownTimer
    {
        get;
        private set => (field, model.CooldownTimerModel) = (value, value?.Model);
    }

    protected GardenSceneController GardenSceneController => _gardenSceneController;

    public virtual Task InitialiseAsync()
    {
        CooldownTimer = _existingTimerFactory.Resume(model.CooldownTimerModel, OnCooldownTimerComplete);
        return Task.CompletedTask;
    }

    /// <summary>Goes on with a saved event.</summary>
    public abstract void Setup();

    /// <returns>Whether it has started.</returns>
    public abstract bool TryStartEvent();

    /// <summary>Surprises only happen before the player's eyes.</summary>
    public virtual bool CanStartEvent() => _gardenSceneController.IsLoaded && CooldownTimer is null;

    protected virtual void OnEventEndRequested()
    {
        model.IsActive = false;
        CooldownTimer = _timerFactory.Create(cooldownTimerDuration, OnCooldownTimerComplete);
    }

    private void OnCooldownTimerComplete() => CooldownTimer = null;
}
