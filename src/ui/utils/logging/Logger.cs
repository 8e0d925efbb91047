/*
 * Turns messages into text and hands them to the engine log as information, warnings or errors.
 * The overloads with a format build their text first and then call the plain overload of the same
 * level. For errors that path ends in the string overload, which also feeds the crash reports.
 */
using System.Globalization;
using Tovan.Engine;

namespace QaviFramework;

/// <summary>The interface framework's way to the log. Plain errors also reach the crash reporter, those with a context do not.</summary>
public static class Logger
{
    public static void Log(object? message) => Tovan.Engine.Log.Info(TextOf(message));

    /// <summary>A text as it stands: its braces are no place-holders.</summary>
    public static void Log(string? message) => Tovan.Engine.Log.Info(message ?? "");

    /// <summary>
    /// A call with a single string binds to the overload above, so only calls with arguments have
    /// their braces read.
    /// </summary>
    public static void Log(string format, params object?[] args) => Log(Format(format, args));

    public static void LogWarning(object? message) => Tovan.Engine.Log.Warning(TextOf(message));

    public static void LogWarning(string? message) => Tovan.Engine.Log.Warning(message ?? "");

    public static void LogWarning(string format, params object?[] args) => LogWarning(Format(format, args));

    public static void LogError(object? message)
    {
        if (message is Exception error)
        {
            Tovan.Engine.Log.Exception(error);
            CrashReports.ReportNonFatal(error.ToString());
        }
        else
        {
            // A null message stays null on this way, so it is logged as an empty line but not
            // reported.
            LogError(message?.ToString());
        }
    }

    public static void LogError(string? message)
    {
        Tovan.Engine.Log.Error(message ?? "");
        if (message is not null)
        {
            CrashReports.ReportNonFatal(message);
        }
    }

    public static void LogError(string format, params object?[] args) => LogError(Format(format, args));

    public static void LogError(EngineObject? context, object? message) => Tovan.Engine.Log.Error(TextOf(message));

    public static void LogErrorContext(EngineObject? context, object? message) => Tovan.Engine.Log.Error(TextOf(message), context);

    public static void LogWarningContext(EngineObject? context, object? message) => Tovan.Engine.Log.Warning(TextOf(message), context);

    public static void LogErrorContextFormat(EngineObject? context, string format, params object?[] args) => LogErrorContext(context, Format(format, args));

    private static string TextOf(object? message) => message?.ToString() ?? "";

    /// <summary>
    /// The invariant culture writes 1.5 with a point on any system. A place-holder without an
    /// argument throws a FormatException, and nothing is logged then.
    /// </summary>
    private static string Format(string format, object?[] args) => string.Format(CultureInfo.InvariantCulture, format, args);
}
