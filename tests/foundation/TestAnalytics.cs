using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Tests.Foundation;

/// <summary>Writes down what players do.</summary>
/// <param name="check">Says whether the service can be used; otherwise it can at once.</param>
internal sealed class TestAnalytics(Task<bool>? check = null) : IAnalyticsService
{
    public List<string> Logged { get; } = [];

    public bool CrashReportsEnabled { get; set; }

    public Task<bool> CheckAsync() => check ?? Task.FromResult(true);

    public void LogEvent(string eventName, IReadOnlyList<EventParameter> parameters) =>
        Logged.Add($"{eventName} {string.Join(' ', parameters)}".TrimEnd());

    public void SetUserID(string userID) => Logged.Add(userID);

    public void SetUserProperty(string name, string value) => Logged.Add($"{name}={value}");

    public void LogFault(string message, IReadOnlyList<EventParameter> keys) => Logged.Add(message);
}
