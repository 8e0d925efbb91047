using System.Globalization;
using Tovan.Engine;

namespace Tovan.Core.Utils;

/// <summary>The server's clock, time stamps and texts of times.</summary>
public static class TimeUtil
{
    private const int SecondsPerYear = 31_536_000;

    private static long _serverTimestamp;
    private static double _syncTime;

    /// <param name="syncTime">The engine's real time, in seconds, at which the server's time held.</param>
    /// <param name="serverTime">Milliseconds.</param>
    public static void SetServerTimestamp(double syncTime, long serverTime)
    {
        _syncTime = syncTime;
        _serverTimestamp = serverTime;
    }

    /// <summary>Milliseconds on the server's clock. Before the first answer of a server, only the time since the start.</summary>
    public static long GetServerTimestamp() => _serverTimestamp + (long)((Clock.RealTime - _syncTime) * 1000);

    /// <summary>UTC milliseconds since 1970.</summary>
    public static long GetTimeStamp() => Clock.UtcNowMilliseconds;

    /// <summary>The same as <see cref="GetTimeStamp"/>.</summary>
    public static long GetUniversalTimeStamp() => GetTimeStamp();

    /// <summary>Whole years of 365 days since that midnight, UTC.</summary>
    public static long GetTimeStampInday(int year, int month, int day)
    {
        double seconds = (DateTime.UtcNow - new DateTime(year, month, day, 0, 0, 0, DateTimeKind.Utc)).TotalSeconds;
        return (long)Math.Round(seconds) / SecondsPerYear;
    }

    /// <summary>Local time; ends with a blank.</summary>
    public static string GetTimeFormatString() => DateTime.Now.ToString("yyyy-MM-dd HH:mm:ss ", CultureInfo.InvariantCulture);

    /// <summary>Local time on a 12-hour clock, with milliseconds.</summary>
    public static string GetTimeFormatStringNano() => DateTime.Now.ToString("yyyy-MM-dd hh:mm:ss.fff", CultureInfo.InvariantCulture);

    /// <summary>"01:02:05", or without the hours when there are none. Whole days are left out.</summary>
    public static string FormatSecondsToHMS(double durationS)
    {
        TimeSpan time = TimeSpan.FromSeconds(Math.Round(durationS));
        return time.Hours >= 1 ? $"{time.Hours:00}:{time.Minutes:00}:{time.Seconds:00}" : $"{time.Minutes:00}:{time.Seconds:00}";
    }
}
