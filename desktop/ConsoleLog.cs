using Engine;

namespace Amberlea.Desktop;

/// <summary>Writes warnings and worse to the error stream and remembers the first fault.</summary>
internal sealed class ConsoleLog : ILogListener
{
    private Exception? _fault;

    /// <summary>The first exception that nobody handled.</summary>
    public Exception? Fault => Volatile.Read(ref _fault);

    public void OnLine(in LogLine line)
    {
        if (line.Level == LogLevel.Exception)
            Interlocked.CompareExchange(ref _fault, line.Exception, null);
        if (line.Level != LogLevel.Log)
            Console.Error.WriteLine(
                $"{line.Level}: {line.Text}{(line.Exception is null ? "" : Environment.NewLine + line.Exception.StackTrace)}");
    }
}
