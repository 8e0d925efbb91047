namespace Tovan.Engine;

/// <summary>Stands in for the social network's kit, as far as it counts events.</summary>
public static class SocialApp
{
    public static bool IsInitialized { get; private set; }

    /// <summary>Ready one frame later.</summary>
    public static async GameTask Initialize()
    {
        await GameTask.NextFrame();
        IsInitialized = true;
    }

    public static void Track(string eventName, params ReadOnlySpan<KeyValuePair<string, string>> parameters) =>
        Analytics.Note("social", eventName, parameters.ToArray());
}
