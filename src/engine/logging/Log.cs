namespace Tovan.Engine;

/// <summary>The layer's log. It may be written from any thread; where lines go is up to the listeners.</summary>
public static class Log
{
    /// <summary>Level, text and, for exceptions, the call stack. Called on the thread that writes.</summary>
    public static event Action<LogLevel, string, string?>? Written;

    public static void Info(string text, EngineObject? context = null) => Write(LogLevel.Info, text, context, null);

    public static void Warning(string text, EngineObject? context = null) => Write(LogLevel.Warning, text, context, null);

    public static void Error(string text, EngineObject? context = null) => Write(LogLevel.Error, text, context, null);

    public static void Exception(Exception error, EngineObject? context = null) =>
        Write(LogLevel.Exception, $"{error.GetType().Name}: {error.Message}", context, error.ToString());

    private static void Write(LogLevel level, string text, EngineObject? context, string? stack)
    {
        string line = context ? $"{text} [{context.Name}]" : text;
        if (Written is not { } listeners)
        {
            return;
        }

        foreach (Action<LogLevel, string, string?> listener in Delegate.EnumerateInvocationList(listeners))
        {
            try
            {
                listener(level, line, stack);
            }
            catch (Exception)
            {
                // A log that cannot be written must not stop the game, and there is no other place to tell it.
            }
        }
    }
}
