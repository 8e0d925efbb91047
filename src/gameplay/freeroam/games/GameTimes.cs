namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>How the games tell times.</summary>
internal static class GameTimes
{
    /// <summary>Minutes, seconds and hundredths, as displays and other players' games expect them.</summary>
    public static string Write(float seconds) => TimeSpan.FromMilliseconds(MathF.Round(seconds * 1000)).ToString(@"mm\:ss\:ff");

    /// <summary>As one reads it: with a third colon, minutes would pass for hours.</summary>
    public static string Read(string time) => time.LastIndexOf(':') is > 0 and int last ? $"{time[..last]}.{time[(last + 1)..]}" : time;
}
