using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Events;

/// <summary>One running event. The director makes it, sets it up and cleans it up; screens hold it to show it.</summary>
public abstract class EventController(EventModel model, AnalyticsManager analytics)
{
    public event Action<EventController>? OnEventCleaningUp;

    /// <summary>Raised whenever the readiness is worked out, changed or not.</summary>
    public event Action<bool>? OnActionReadinessChanged;

    public ID ID => model.EventInstanceID;

    public virtual EventModel Model => model;

    /// <summary>Something waits for the player.</summary>
    public bool IsActionReady { get; protected set; }

    protected AnalyticsManager Analytics => analytics;

    /// <summary>Goes on with an event whose model exists.</summary>
    public abstract void Setup(EventData? data);

    public abstract void OpenEventPanel();

    /// <summary>Ends the event. One that ended while the game was closed gets this call without any set-up.</summary>
    public virtual void Cleanup()
    {
        OnEventCleaningUp?.Invoke(this);
        (OnEventCleaningUp, OnActionReadinessChanged) = (null, null);
        model.WasCleanedUp = true;
        LogEvent("EventFinish");
    }

    /// <summary>Logs an analytics event about this event.</summary>
    public void LogEvent(string name, params IEnumerable<EventParameter> parameters) =>
        analytics.LogEvent(name, [new("EventID", ID), .. parameters]);

    protected void TriggerOnActionReadinessChanged(bool isReady) => OnActionReadinessChanged?.Invoke(isReady);
}
