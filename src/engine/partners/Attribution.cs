namespace Tovan.Engine;

/// <summary>Stands in for the service that knows which campaign brought a player: its events land in the file of <see cref="Analytics"/>.</summary>
public static class Attribution
{
    /// <summary>One per data folder.</summary>
    public static string InstallId => Device.UniqueId;

    public static string CustomerId { get; set; } = "";

    /// <summary>Every install here counts as nobody's merit, which the service tells one frame later.</summary>
    /// <param name="devKey">Names the owner to the service. It is written nowhere.</param>
    /// <param name="onConversionData">Gets a JSON object.</param>
    public static void Start(string devKey, Action<string> onConversionData)
    {
        if (devKey.Length > 0)
        {
            Answer(onConversionData).Forget();
        }
    }

    public static void Track(string eventName, IReadOnlyDictionary<string, string> values) => Analytics.Note("attribution", eventName, values);

    private static async GameTask Answer(Action<string> onConversionData)
    {
        await GameTask.NextFrame();
        onConversionData("""{"af_status":"Organic"}""");
    }
}
