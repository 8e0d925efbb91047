using System.Text.Json;

namespace Tovan.Engine;

/// <summary>Stands in for the measuring service: what the game would send lands in a file of the data folder.</summary>
public static class Analytics
{
    private static readonly Lock s_writing = new();
    private static readonly string s_file = Path.Combine(DataFolder.Path, "analytics.log");
    private static readonly Dictionary<string, object?> s_superProperties = [];
    private const long LimitBytes = 4 * 1024 * 1024;

    /// <summary>Who the events count for; empty before a log-in.</summary>
    public static string AccountId { get; private set; } = "";

    /// <summary>One per data folder, whoever logs in, unless the game sets its own.</summary>
    public static string DistinctId { get; set; } = Device.UniqueId;

    /// <summary>Notes that the program started.</summary>
    /// <param name="appId">Names the game to the service. It is written nowhere.</param>
    public static void Start(string appId)
    {
        if (appId.Length > 0)
        {
            Track("ta_app_start");
        }
    }

    public static void Login(string accountId) => AccountId = accountId;

    public static void Logout() => AccountId = "";

    /// <summary>Properties that go with every event from now on.</summary>
    public static void SetSuperProperties(IReadOnlyDictionary<string, object?> properties)
    {
        foreach ((string key, object? value) in properties)
        {
            s_superProperties[key] = value;
        }
    }

    /// <summary>The map is used up inside the call: callers keep and refill it.</summary>
    public static void Track(string eventName, IReadOnlyDictionary<string, object?>? properties = null) => Write("track", eventName, properties);

    /// <summary>For the stand-ins of the other services that count events: they share the file.</summary>
    internal static void Note(string service, string eventName, IEnumerable<KeyValuePair<string, string>> properties) =>
        Append(new { time = DateTime.UtcNow, kind = service, name = eventName, properties = properties.ToDictionary() });

    public static void SetUser(IReadOnlyDictionary<string, object?> properties) => Write("user_set", "", properties);

    public static void SetUserOnce(IReadOnlyDictionary<string, object?> properties) => Write("user_setOnce", "", properties);

    private static void Write(string kind, string eventName, IReadOnlyDictionary<string, object?>? properties)
    {
        Dictionary<string, object?> all = new(s_superProperties);
        foreach ((string key, object? value) in properties ?? new Dictionary<string, object?>())
        {
            all[key] = value;
        }

        Append(new { time = DateTime.UtcNow, kind, name = eventName, account = AccountId, properties = all });
    }

    private static void Append<T>(T entry)
    {
        try
        {
            string line = JsonSerializer.Serialize(entry, Json.Compact);
            lock (s_writing)
            {
                SafeFile.Try(() =>
                {
                    if (File.Exists(s_file) && new FileInfo(s_file).Length > LimitBytes)
                    {
                        File.Delete(s_file);
                    }

                    PrivateStorage.Append(s_file, line + "\n");
                });
            }
        }
        catch (Exception error) when (error is NotSupportedException or JsonException)
        {
            Log.Warning($"An event could not be noted: {error.Message}");
        }
    }
}
