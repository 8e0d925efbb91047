namespace Tovan.Vantorra.Car;

/// <summary>The debug log of car tests: plain lines only while somebody has switched it on.</summary>
public static class Logger
{
    public static bool Enable { get; set; }

    public static bool EnableError { get; set; } = true;

    public static bool IsLog(bool isLog = true) => isLog && Enable;

    public static bool IsLogError(bool isLogError = true) => isLogError && EnableError;

    public static void Log(object? message)
    {
        if (Enable)
        {
            Engine.Log.Info($"[MA_Log]    {message}");
        }
    }

    public static void LogError(object? message)
    {
        if (EnableError)
        {
            Engine.Log.Error($"[MA_Error]    {message}");
        }
    }
}
