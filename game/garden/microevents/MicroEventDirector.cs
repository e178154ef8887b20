using Amberlea.Levels;

namespace Amberlea.Garden;

/// <summary>From a certain level on, lets a weed spring up or a seed drift by: at most one of them at the end of each interval.</summary>
public sealed class MicroEventDirector(
    MicroEventDirectorModel model,
    WeedMicroEventController.Factory weedFactory,
    FloatingSeedMicroEventController.Factory floatingSeedFactory,
    Timer.Factory timerFactory,
    Timer.ExistingFactory existingTimerFactory,
    MilestoneManager milestoneManager,
    MicroEventDirector.Settings settings) : IGameInitialisationCompleteListener
{
    /// <summary>In the order in which they are tried.</summary>
    private MicroEventController[] _allMicroEvents = [];
    private Timer? _intervalTimer;

    public void OnGameInitialisationCompleted()
    {
        _allMicroEvents =
        [
            weedFactory.Create(model.WeedMicroEventModel ??= new()),
            floatingSeedFactory.Create(model.FloatingSeedMicroEventModel ??= new()),
        ];
        InitialiseAsync().Forget();
    }

    private async Task InitialiseAsync()
    {
        foreach (var kind in _allMicroEvents)
            await kind.InitialiseAsync();

        if (milestoneManager.PlayerLevel < settings.MicroEventStartLevel)
            milestoneManager.OnPlayerLevelChanged += OnPlayerLevelChanged;
        else
            SetupEvents();
    }

    private void OnPlayerLevelChanged(int oldLevel, int newLevel)
    {
        if (newLevel < settings.MicroEventStartLevel)
            return;

        milestoneManager.OnPlayerLevelChanged -= OnPlayerLevelChanged;
        SetupEvents();
    }

    private void SetupEvents()
    {
        foreach (var kind in _allMicroEvents)
            kind.Setup();
        var isAnyActive = Array.Exists(_allMicroEvents, kind => kind.Model.IsActive);

        // A saved interval that has run out ends in this call, and starts the next one.
        if (model.IntervalTimerModel is null)
            StartInterval();
        else if (existingTimerFactory.Resume(model.IntervalTimerModel, SetupNewEvent) is { } resumed)
            _intervalTimer = resumed;

        if (!isAnyActive)
            SetupNewEvent();
    }

    private void SetupNewEvent()
    {
        foreach (var kind in _allMicroEvents)
        {
            if (!kind.Model.IsActive && kind.TryStartEvent())
                break;
        }

        StartInterval();
    }

    private void StartInterval()
    {
        _intervalTimer?.Stop();
        _intervalTimer = timerFactory.Create(settings.IntervalTimerDuration, SetupNewEvent);
        model.IntervalTimerModel = _intervalTimer.Model;
    }

    /// <param name="IntervalTimerDuration">In seconds.</param>
    public sealed record Settings(int MicroEventStartLevel, int IntervalTimerDuration);
}
