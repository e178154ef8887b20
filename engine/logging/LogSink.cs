namespace Engine;

/// <summary>One entry of the log.</summary>
/// <param name="Context">The engine object that the entry is about, if it is about one.</param>
public readonly record struct LogLine(LogLevel Level, string Text, Exception? Exception = null, object? Context = null)
{
    public string StackTrace => Exception?.StackTrace ?? "";
}

/// <summary>Hears every entry of the log, from whatever thread wrote it.</summary>
public interface ILogListener
{
    void OnLine(in LogLine line);
}

/// <summary>The log of one running game: everything written goes to every listener, in the order in which they came.</summary>
public sealed class LogSink
{
    private volatile ILogListener[] _listeners = [];

    public void Add(ILogListener listener)
    {
        lock (this)
            _listeners = [.. _listeners, listener];
    }

    public void Remove(ILogListener listener)
    {
        lock (this)
            _listeners = [.. _listeners.Where(l => l != listener)];
    }

    public void Write(in LogLine line)
    {
        foreach (var listener in _listeners)
            listener.OnLine(line);
    }
}
