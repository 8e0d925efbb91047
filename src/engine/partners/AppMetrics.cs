namespace Tovan.Engine;

/// <summary>Stands in for the second measuring service, which has its own words for the usual events.</summary>
public static class AppMetrics
{
    public const string AppOpen = "app_open";
    public const string Login = "login";
    public const string SignUp = "sign_up";
    public const string Method = "method";

    /// <summary>True one frame later: here it lacks nothing.</summary>
    public static async GameTask<bool> CheckDependencies()
    {
        await GameTask.NextFrame();
        return true;
    }

    public static void Track(string eventName, params ReadOnlySpan<KeyValuePair<string, string>> parameters) =>
        Analytics.Note("metrics", eventName, parameters.ToArray());
}
