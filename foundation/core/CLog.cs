using System.Diagnostics;
using System.Globalization;
using Engine;

namespace Quillon.Keystrand.Log;

public enum LogOption
{
    None = 0,
    NoStacktrace = 1,
}

/// <summary>The libraries' way to the engine's log. Assertions do nothing.</summary>
public static class CLog
{
    public static void Log(object? message, object? context = null) => Write(LogLevel.Log, message, context);

    public static void LogFormat(string format, params object?[] args) => Write(LogLevel.Log, Format(format, args), null);

    public static void LogFormat(IPlaced context, string format, params object?[] args) =>
        Write(LogLevel.Log, Format(format, args), context);

    public static void LogFormat(LogLevel logType, LogOption logOption, object? context, string format, params object?[] args) =>
        Write(logType, Format(format, args), context);

    public static void LogWarning(object? message, object? context = null) => Write(LogLevel.Warning, message, context);

    public static void LogWarningFormat(string format, params object?[] args) => Write(LogLevel.Warning, Format(format, args), null);

    public static void LogWarningFormat(IPlaced context, string format, params object?[] args) =>
        Write(LogLevel.Warning, Format(format, args), context);

    public static void LogError(object? message, object? context = null) => Write(LogLevel.Error, message, context);

    public static void LogErrorFormat(string format, params object?[] args) => Write(LogLevel.Error, Format(format, args), null);

    public static void LogErrorFormat(IPlaced context, string format, params object?[] args) =>
        Write(LogLevel.Error, Format(format, args), context);

    public static void LogException(Exception exception, object? context = null) => Engine.Log.Exception(exception, context);

    /// <summary>Stops here if a debugger looks on.</summary>
    public static void Break()
    {
        if (Debugger.IsAttached)
            Debugger.Break();
    }

    public static void Assert(bool condition, object? message = null, object? context = null)
    {
    }

    public static void AssertFormat(bool condition, string format, params object?[] args)
    {
    }

    public static void LogAssertion(object? message, object? context = null)
    {
    }

    public static void LogAssertionFormat(string format, params object?[] args)
    {
    }

    private static string Format(string format, object?[] args) => string.Format(CultureInfo.InvariantCulture, format, args);

    private static void Write(LogLevel level, object? message, object? context) =>
        Engine.Log.Write(new(level, Convert.ToString(message, CultureInfo.InvariantCulture) ?? "", null, context));
}
