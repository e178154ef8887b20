namespace Engine;

/// <summary>Writes to the log of the running game; without one, to the error stream.</summary>
public static class Log
{
    public static void Info(string text, object? context = null) => Write(new(LogLevel.Log, text, null, context));

    public static void Warning(string text, object? context = null) => Write(new(LogLevel.Warning, text, null, context));

    public static void Error(string text, object? context = null) => Write(new(LogLevel.Error, text, null, context));

    /// <summary>Logs a fault that nobody handles. The game takes it as critical; a cancellation is never one and is left out.</summary>
    public static void Exception(Exception exception, object? context = null)
    {
        if (exception is OperationCanceledException)
            return;

        if (exception is AggregateException { InnerExceptions: [var only] })
            exception = only;

        Write(new(LogLevel.Exception, $"{exception.GetType().Name}: {exception.Message}", exception, context));
    }

    public static void Write(in LogLine line)
    {
        if (Runtime.Running is { } runtime)
            runtime.Log.Write(line);
        else
            Console.Error.WriteLine($"{line.Level}: {line.Text}");
    }
}
