/*
 * Filters messages by level, dresses them as coloured lines with the time and hands them to the
 * engine's log. The methods named after a level go through Write, which drops what is below Level,
 * calls Log and then reports errors to the crash reporter. Log can also be called directly, and
 * then neither the filter nor the crash reporter takes part. Each thread reuses two buffers, one
 * for formatted arguments and one for the finished line.
 */
using System.Diagnostics;
using System.Globalization;
using System.Text;
using EngineLog = Tovan.Engine.Log;

namespace Tovan.Core;

/// <summary>The levelled log of the whole game, for any thread. Errors also reach the crash reporter.</summary>
public sealed class Logger
{
    /// <summary>
    /// Lazy lets one thread build the logger while others wait, so a first message from several
    /// threads at once still yields one instance.
    /// </summary>
    private static readonly Lazy<Logger> lazy = new(static () => new Logger());

    // Socket threads log as well, so every thread formats in buffers of its own.
    [ThreadStatic] private static StringBuilder? _stringBuilder;
    /// <summary>
    /// Created on first use, because an initialiser on a thread-static field would run for one
    /// thread only.
    /// </summary>
    [ThreadStatic] private static StringBuilder? _stringBuilderFormat;

    private Logger()
    {
    }

    public static Logger Instance => lazy.Value;

    /// <summary>What is below this level is not written.</summary>
    public ELogLevel Level { get; set; } = ELogLevel.Debug;

    public void SetLogLevel(ELogLevel level) => Level = level;

    public ELogLevel GetLogLevel() => Level;

    public void Debug(string message) => Write(ELogLevel.Debug, message);

    /// <summary>
    /// A call with a single string binds to the overload above, so braces in a plain message are
    /// not read as placeholders.
    /// </summary>
    public void Debug(string format, params object?[] args) => Write(ELogLevel.Debug, format, args);

    public void Info(string message) => Write(ELogLevel.Info, message);

    public void Info(string format, params object?[] args) => Write(ELogLevel.Info, format, args);

    public void Warning(string message) => Write(ELogLevel.Warn, message);

    public void Warning(string format, params object?[] args) => Write(ELogLevel.Warn, format, args);

    public void Error(string message) => Write(ELogLevel.Error, message);

    public void Error(string format, params object?[] args) => Write(ELogLevel.Error, format, args);

    public void Exception(string message) => Write(ELogLevel.Exception, message);

    public void Exception(string format, params object?[] args) => Write(ELogLevel.Exception, format, args);

    /// <summary>Writes whatever the logger's level is.</summary>
    public void Log(ELogLevel level, string message)
    {
        StringBuilder line = GetFormatString(level, message);
        switch (level)
        {
            case ELogLevel.Debug or ELogLevel.Info:
                EngineLog.Info(line.ToString());
                break;
            case ELogLevel.Warn:
                EngineLog.Warning(line.ToString());
                break;
            case ELogLevel.Error or ELogLevel.Exception:
                // The stack goes into the same buffer, directly behind the closing colour tag.
                AppendStack(line);
                EngineLog.Error(line.ToString());
                break;
        }
    }

    /// <summary>The line as it is written, in a buffer that the thread's next message uses again.</summary>
    public StringBuilder GetFormatString(ELogLevel level, string message)
    {
        // Clearing keeps the capacity but wipes the previous line, so a caller must copy the text
        // out before this thread logs again.
        StringBuilder line = (_stringBuilder ??= new StringBuilder()).Clear();
        (string? head, string colour) = level switch
        {
            ELogLevel.Debug => ("<color=0099bc><b>[debug]</b></color>[", "000000"),
            ELogLevel.Info => ("<color=0099bc><b>[info]</b></color>[", "00FF18"),
            ELogLevel.Warn => ("<color=#0099bc><b>[warn]</b></color>[", "FF9400"),
            ELogLevel.Error => ("<color=red><b>[error]</b></color>[", "FF0000"),
            ELogLevel.Exception => ("<color=red><b>[error]</b></color>[", "FF00BD"),
            _ => (null, ""),
        };
        return head is null
            ? line
            : line.Append(head).Append(GetNowFormatDate(DateTime.Now)).Append("] - <color=#").Append(colour).Append('>').Append(message).Append("</color>");
    }

    public string GetNowFormatDate(DateTime date) => date.ToString("yyyy-MM-dd HH:mm:ss fff", CultureInfo.InvariantCulture);

    private static void AppendStack(StringBuilder line)
    {
        foreach (StackFrame frame in new StackTrace(fNeedFileInfo: false).GetFrames())
        {
            // The runtime may know no method for a frame; such a frame is left out.
            if (frame.GetMethod() is { } method)
            {
                line.Append('[').Append(method.DeclaringType?.FullName).Append("::").Append(method.Name).Append('\n');
            }
        }
    }

    private void Write(ELogLevel level, string message)
    {
        // Levels compare as numbers: at Warn (2), Debug (0) and Info (1) stop here, and an Error
        // stops too once Level is Exception.
        if (Level > level)
        {
            return;
        }

        Log(level, message);
        if (level >= ELogLevel.Error)
        {
            // The reporter gets the bare message, without colour tags, time or stack.
            Tovan.Engine.CrashReports.ReportNonFatal(message);
        }
    }

    private void Write(ELogLevel level, string format, object?[] args)
    {
        // Checked before formatting, so a suppressed message costs no text building.
        if (Level <= level)
        {
            StringBuilder text = (_stringBuilderFormat ??= new StringBuilder()).Clear();
            Write(level, text.AppendFormat(CultureInfo.InvariantCulture, format, args).ToString());
        }
    }
}
