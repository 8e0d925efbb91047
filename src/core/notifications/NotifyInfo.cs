namespace Tovan.Core;

/// <summary>A reminder: its texts, and how long from now it is shown.</summary>
public sealed class NotifyInfo
{
    public string Title = "";
    public string Text = "";
    public int Day;
    public int Hour;
    public int Minute;
    public int Second;
    public string SamllIcon = "smaicon";
    public string LargeIcon = "laricon";
    public bool Repeats;
}
