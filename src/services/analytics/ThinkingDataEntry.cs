using Tovan.Engine;

namespace Tovan.Vantorra.Sdk;

/// <summary>The one way to the measuring service, for the start-up and for the modules after it.</summary>
public static class ThinkingDataEntry
{
    /// <summary>What players type. It stays on their device, whoever puts it into an event.</summary>
    private const string TypedTextKey = "content";

    public static string GetAnalyticsDistinctId => Analytics.DistinctId;

    /// <param name="distinctId">Empty to let the service choose.</param>
    public static void Init(string? distinctId)
    {
        Analytics.Start(AnalyticsKeys.AppId);
        if (!string.IsNullOrEmpty(distinctId))
        {
            SetDistinctId(distinctId);
        }

        SetSuperProperties(new Dictionary<string, object?> { ["#device_id"] = Device.UniqueId });
    }

    public static void Track(string eventName, Dictionary<string, object?> properties)
    {
        if (properties.ContainsKey(TypedTextKey))
        {
            properties = new Dictionary<string, object?>(properties);
            properties.Remove(TypedTextKey);
        }

        Analytics.Track(eventName, properties);
    }

    public static void SetDistinctId(string distinctId) => Analytics.DistinctId = distinctId;

    /// <summary>They go with every later event.</summary>
    public static void SetSuperProperties(Dictionary<string, object?> properties) => Analytics.SetSuperProperties(properties);

    public static void SetUserId(string uid) => Analytics.Login(uid);

    public static void UserSet(Dictionary<string, object?> properties) => Analytics.SetUser(properties);

    public static void UserSetOnce(Dictionary<string, object?> properties) => Analytics.SetUserOnce(properties);
}
