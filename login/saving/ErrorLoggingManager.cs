using Engine;
using Hubline;
using Quillon.Keystrand.Log;
using Quillon.Keystrand.Managers.Analytics;
using Quillon.Kilnwork;

namespace Gatewise.Managers;

public delegate void OnErrorRaisedHandler(string condition, string stackTrace);

/// <summary>What an error report tells, and to whom.</summary>
public sealed record ErrorReportServices(
    IPlatformServer Server,
    IServerGameData GameData,
    BuildConfiguration Build,
    ServerConstants Constants,
    AnalyticsManager Analytics,
    Device Device,
    FrameContext Frames,
    LogSink Log);

/// <summary>Reports every error in the log to the server, with the lines before it and the player's save.</summary>
public sealed class ErrorLoggingManager : ILogListener, IDisposable
{
    private const int HISTORY_LENGTH = 100;

    private readonly ErrorReportServices _services;
    private readonly IPersistenceManager _persistence;
    private readonly Queue<string> _history = new();
    private bool _isLoggingPaused;

    public ErrorLoggingManager(ErrorReportServices services, IPersistenceManager persistence)
    {
        (_services, _persistence) = (services, persistence);
        services.Log.Add(this);
        persistence.OnUnusualSaveErrorFound += message => LogError(message, "", LogLevel.Error);
    }

    /// <summary>Something failed that nobody handles.</summary>
    public event OnErrorRaisedHandler? OnErrorRaised;

    /// <summary>While paused nothing is sent.</summary>
    public void PauseLogging(bool isLoggingPaused) => _isLoggingPaused = isLoggingPaused;

    public void LogError(string errorMessage, string stackTrace, LogLevel logType) => _services.Server.LogError(new()
    {
        msg = errorMessage,
        trace = stackTrace,
        version = OperatingSystem.IsIOS() ? _services.Build.iosBuildNumber : _services.Build.androidVersionCode,
        android = !OperatingSystem.IsIOS(),
        userdata = _services.GameData.ToJson(),
        console = TellHistory(),
        build = _services.Device.ApplicationVersion,
        model = _services.Device.Model,
        logType = (int)logType,
    });

    /// <summary>May come from any thread; what follows from an error happens in the game's own.</summary>
    public void OnLine(in LogLine line)
    {
        lock (_history)
        {
            _history.Enqueue(line.Text);
            if (_history.Count > HISTORY_LENGTH)
                _history.Dequeue();
        }

        if (line.Level is not (LogLevel.Error or LogLevel.Exception)
            || line.Text.Contains(nameof(OperationCanceledException), StringComparison.Ordinal))
            return;

        var error = line;
        _services.Frames.Post(_ => Report(error), null);
    }

    public void Dispose() => _services.Log.Remove(this);

    private void Report(LogLine error)
    {
        if (OnErrorRaised is null)
        {
            CLog.LogWarning("No subscribers to ErrorManager.OnErrorRaised");
            return;
        }

        var isSent = !_isLoggingPaused && (error.Level == LogLevel.Exception || _services.Constants.SendNonExceptionErrorsToServer);
        if (error.Level == LogLevel.Exception)
            OnErrorRaised(error.Text, error.StackTrace);
        if (!isSent)
            return;

        CLog.Log($"Logging {error.Level} to server {error.Text}");
        _services.Analytics.LogFault(error.Text, error.StackTrace, _persistence.GetUserID(), _services.Device.ApplicationVersion);
        LogError($"{error.Text} @ {error.StackTrace.Split('\n')[0]}", error.StackTrace, error.Level);
    }

    private string TellHistory()
    {
        lock (_history)
            return string.Concat(_history.Select(line => line + "\n"));
    }
}

/// <summary>Keeps a game that has failed from being saved.</summary>
public sealed class ErrorLoggingBlocker(IPersistenceManager persistenceManager)
{
    public void AddSaveBlocker(object thing) => persistenceManager.BlockSaving(thing);

    public void RemoveSaveBlocker(object thing) => persistenceManager.UnblockSaving(thing);
}
