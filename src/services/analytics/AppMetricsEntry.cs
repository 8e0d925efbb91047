using Tovan.Engine;

namespace Tovan.Vantorra.Sdk;

/// <summary>Wakes the second measuring service.</summary>
public sealed class AppMetricsEntry
{
    /// <summary>False until the service has found all it needs; its events are dropped meanwhile.</summary>
    public static bool IsOK { get; private set; }

    public void Init() => Check().Forget();

    public void TrackAppOpen()
    {
        if (IsOK)
        {
            AppMetrics.Track(AppMetrics.AppOpen);
        }
    }

    private async GameTask Check()
    {
        IsOK = await AppMetrics.CheckDependencies();
        if (!IsOK)
        {
            Log.Error("The second measuring service lacks something it needs.");
            return;
        }

        TrackAppOpen();
    }
}
