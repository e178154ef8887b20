namespace Quillon.Keystrand.Core.Events;

/// <summary>Signals of the whole application that have no sender a listener could know.</summary>
public enum GlobalEventType
{
    Generic = 0,
    BackgroundTap = 1,
    ObjectInteraction = 2,
    UIOpen = 3,
    RestartWithLogout = 4,
    RestartWithoutLogout = 5,
    ResetSaveData = 6,
    LoadingSpinnerOn = 7,
    LoadingSpinnerOff = 8,
    DLCDownloaded = 9,
    DLCAssetsLoaded = 10,
    ButtonClicked = 11,
    IncrementLoadingProgress = 12,
    LoginUIActive = 13,
    ErrorDialogueActive = 14,
    GDPRConsentGiven = 15,
}

/// <summary>
/// Calls the listeners of a signal at once, in the order in which they came. Whoever joins or leaves meanwhile does so
/// from the next signal on.
/// </summary>
public sealed class EventBus
{
    private readonly Dictionary<GlobalEventType, List<Action>> _listeners = [];

    public void AddListener(GlobalEventType eventType, Action eventHandler)
    {
        if (!_listeners.TryGetValue(eventType, out var listeners))
            _listeners[eventType] = listeners = [];
        listeners.Add(eventHandler);
    }

    /// <summary>Listens until a token is cancelled.</summary>
    public void AddListener(GlobalEventType eventType, Action eventHandler, CancellationToken end)
    {
        AddListener(eventType, eventHandler);
        end.Register(() => RemoveListener(eventType, eventHandler));
    }

    public void RemoveListener(GlobalEventType eventType, Action eventHandler)
    {
        if (_listeners.TryGetValue(eventType, out var listeners) && listeners.LastIndexOf(eventHandler) is >= 0 and var last)
            listeners.RemoveAt(last);
    }

    public void FireEvent(GlobalEventType eventType)
    {
        if (!_listeners.TryGetValue(eventType, out var listeners))
            return;

        foreach (var listener in listeners.ToArray())
            listener();
    }
}
