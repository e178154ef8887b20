using System.Globalization;
using Engine;
using Quillon.Keystrand.Log;

namespace Quillon.Keystrand.Managers.Analytics;

public enum EventDataType
{
    String = 0,
    Long = 1,
    Double = 2,
}

/// <summary>A named value that goes with an event.</summary>
public readonly record struct EventParameter
{
    public EventParameter(string key, string value) => (Key, Value, DataType) = (key, value, EventDataType.String);

    public EventParameter(string key, long value) => (Key, Value, LongValue, DataType) = (key, "", value, EventDataType.Long);

    public EventParameter(string key, double value) => (Key, Value, DoubleValue, DataType) = (key, "", value, EventDataType.Double);

    public string Key { get; }

    public string Value { get; }

    public long LongValue { get; }

    public double DoubleValue { get; }

    public EventDataType DataType { get; }

    public override string ToString() => DataType switch
    {
        EventDataType.String => $"{Key}={Value}",
        EventDataType.Long => string.Create(CultureInfo.InvariantCulture, $"{Key}={LongValue}"),
        EventDataType.Double => string.Create(CultureInfo.InvariantCulture, $"{Key}={DoubleValue}"),
    };
}

/// <summary>Takes events and crash reports of the game somewhere where people can read them.</summary>
public interface IAnalyticsService
{
    /// <summary>Prepares the service; the answer says whether it can be used, and may come from another thread.</summary>
    Task<bool> CheckAsync();

    void LogEvent(string eventName, IReadOnlyList<EventParameter> parameters);

    void SetUserID(string userID);

    void SetUserProperty(string name, string value);

    bool CrashReportsEnabled { get; set; }

    /// <summary>Takes a fault of the game, if the service keeps any.</summary>
    void LogFault(string message, IReadOnlyList<EventParameter> keys)
    {
    }

    /// <summary>Erases what it has taken, if it keeps that on the device.</summary>
    void Erase()
    {
    }
}

/// <summary>The one door for analytics. What comes before the service is ready waits for it, in order.</summary>
public sealed class AnalyticsManager
{
    private readonly IAnalyticsService? _service;
    private readonly Queue<(string Name, EventParameter[]? Data)> _pending = new();
    private bool _isReady;

    public AnalyticsManager(IAnalyticsService? service = null)
    {
        _service = service;
        PrepareAsync().Forget();
    }

    public static bool CrashReportsEnabled => true;

    public bool AnalyticsEnabled => true;

    /// <summary>This player made her account in this run.</summary>
    public bool IsNewUser { get; set; }

    /// <summary>Marks the events of new players by their names.</summary>
    public bool ENABLE_NEW_USER_ANALYTICS { get; set; }

    public void LogEvent(string eventName, IEnumerable<EventParameter>? data = null)
    {
        if (ENABLE_NEW_USER_ANALYTICS && IsNewUser)
            eventName = "FTU_" + eventName;

        _pending.Enqueue((eventName, data?.ToArray()));
        if (_isReady)
            SendPending();
    }

    public void SetUserID(string userID) => _service?.SetUserID(userID);

    public void SetAnalyticsUserProperty(string propertyName, string propertyValue) =>
        _service?.SetUserProperty(propertyName, propertyValue);

    /// <summary>Tells at once of something that went wrong.</summary>
    public void LogFault(string message, string stackTrace, string userID, string version)
    {
        SetUserID(userID);
        _service?.LogFault(message, [new("StackTrace", stackTrace), new("AppVersion", version)]);
    }

    /// <summary>Erases what the device keeps of the player's events.</summary>
    public void Erase()
    {
        _pending.Clear();
        _service?.Erase();
    }

    private async Task PrepareAsync()
    {
        if (_service is null || !await _service.CheckAsync())
        {
            CLog.LogErrorFormat("Could not resolve all analytics dependencies: {0}", _service is null ? "Missing" : "Unavailable");
            return;
        }

        _isReady = true;
        _service.CrashReportsEnabled = true;
        SendPending();
    }

    private void SendPending()
    {
        while (_pending.TryDequeue(out var item))
        {
            CLog.Log("Logging analytic event: " + item.Name + (item.Data is null ? "" : $" ({string.Join(',', item.Data)})"));
            _service!.LogEvent(item.Name, item.Data ?? []);
        }
    }
}
