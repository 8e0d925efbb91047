namespace Tovan.Engine;

/// <summary>Stands in for the crash service. Faults that the game survived are only counted: the log already tells them.</summary>
public static class CrashReports
{
    private static int s_count;

    public static int Count => s_count;

    public static string LastText { get; private set; } = "";

    public static string UserId { get; set; } = "";

    public static void ReportNonFatal(string text)
    {
        // Socket threads report as well.
        Interlocked.Increment(ref s_count);
        LastText = text;
    }
}
