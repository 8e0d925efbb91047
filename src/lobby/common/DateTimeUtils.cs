using System.Globalization;
using Tovan.Core.Utils;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The servers' clock and spans of time as players read them.</summary>
public static class DateTimeUtils
{
    private const long Minute = 60;
    private const long Hour = 60 * Minute;
    private const long Day = 24 * Hour;

    private const string Days = "DateTimeUtils.cs_1";
    private const string Hours = "DateTimeUtils.cs_2";
    private const string Minutes = "DateTimeUtils.cs_3";
    private const string Seconds = "DateTimeUtils.cs_5";

    /// <summary>The servers' clock in whole seconds.</summary>
    public static long GetCurTimeSec() => TimeUtil.GetServerTimestamp() / 1000;

    /// <summary>Seconds since then.</summary>
    public static long FromCurTimeDuration(long timeStamp) => GetCurTimeSec() - timeStamp;

    public static string ShowTimeStampStdTxt(long timestampMilliSec, string format) => Local(timestampMilliSec).ToString(format, CultureInfo.InvariantCulture);

    /// <summary>mm:ss, from an hour on hh:mm:ss, from a day on d.hh:mm:ss.</summary>
    public static string ShowTimeSpanStandardText(long durationTimeSec)
    {
        TimeSpan span = TimeSpan.FromSeconds(Math.Max(0, durationTimeSec));
        return span.ToString(durationTimeSec >= Day ? @"d\.hh\:mm\:ss" : durationTimeSec >= Hour ? @"hh\:mm\:ss" : @"mm\:ss", CultureInfo.InvariantCulture);
    }

    /// <summary>One number in the largest unit that fits, rounded up; never less than a minute's unit.</summary>
    public static string ShowTimeSpanToBriefText(long durationTimeSec) =>
        durationTimeSec > Day ? Brief(durationTimeSec, Day, Days)
        : durationTimeSec >= Hour ? Brief(durationTimeSec, Hour, Hours)
        : Brief(durationTimeSec, Minute, Minutes);

    /// <summary>The same, with seconds below a minute.</summary>
    public static string ShowTimeSpanSecToBriefText(long durationTimeSec) =>
        durationTimeSec < Minute ? Brief(durationTimeSec, 1, Seconds) : ShowTimeSpanToBriefText(durationTimeSec);

    /// <summary>Hours, minutes and seconds; above a day only the days.</summary>
    public static string ShowTimeSpanSecToCompleteText(long durationTimeMiliSecStamp)
    {
        long seconds = durationTimeMiliSecStamp / 1000;
        if (seconds > Day)
        {
            return Brief(seconds, Day, Days);
        }

        string text = "";
        if (seconds >= Hour)
        {
            text += $"{seconds / Hour}{Texts.Of(Hours)} ";
        }

        if (seconds >= Minute)
        {
            text += $"{seconds / Minute % 60}{Texts.Of(Minutes)} ";
        }

        return text + $"{seconds % Minute}{Texts.Of(Seconds)}";
    }

    /// <summary>An instant of the servers' clock on this machine's.</summary>
    internal static DateTime Local(long milliseconds) => DateTimeOffset.FromUnixTimeMilliseconds(milliseconds).LocalDateTime;

    private static string Brief(long seconds, long unit, string key) => $" {(seconds + unit - 1) / unit}{Texts.Of(key)}";
}
