using Engine;
using Quillon.Keystrand.Managers.Analytics;

namespace Amberlea.Desktop;

/// <summary>Writes the game's events to a file beside the save. They go nowhere else.</summary>
internal sealed class EventFile(string folder) : IAnalyticsService
{
    private const long LARGEST = 1_000_000;

    private readonly string _path = Path.Combine(folder, "events.log");

    public bool CrashReportsEnabled { get; set; }

    public Task<bool> CheckAsync()
    {
        if (File.Exists(_path) && new FileInfo(_path).Length > LARGEST)
            SafeFile.Delete(_path);
        return Task.FromResult(true);
    }

    public void LogEvent(string eventName, IReadOnlyList<EventParameter> parameters) =>
        Write($"{eventName} {string.Join(' ', parameters)}");

    public void SetUserID(string userID)
    {
        // The file belongs to one player; it needs no name on every line.
    }

    public void SetUserProperty(string name, string value) => Write($"{name}={value}");

    public void LogFault(string message, IReadOnlyList<EventParameter> keys) => LogEvent("Fault: " + message, keys);

    public void Erase() => SafeFile.Delete(_path);

    private void Write(string line)
    {
        try
        {
            File.AppendAllText(_path, line + Environment.NewLine);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Info("An event was not written: " + exception.Message);
        }
    }
}
