namespace Tovan.Engine;

/// <summary>Stands in for the crash service. Faults that the game survived are only counted: the log already tells them.</summary>
public static class CrashReports
{
    public static int Count { get; private set; }

    public static string LastText { get; private set; } = "";

    public static string UserId { get; set; } = "";

    public static void ReportNonFatal(string text)
    {
        Count++;
        LastText = text;
    }
}
