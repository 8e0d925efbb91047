namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>How the games write times.</summary>
internal static class GameTimes
{
    /// <summary>Minutes, seconds and hundredths.</summary>
    public static string Write(float seconds) => TimeSpan.FromMilliseconds(MathF.Round(seconds * 1000)).ToString(@"mm\:ss\:ff");
}
