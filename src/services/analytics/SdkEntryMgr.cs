/*
 * Wakes the outside services at program start and reports how loading goes. Init wakes them
 * through OnInit, at most once, and then reports the start to the attribution service. For the
 * load report, TrackLoadDurationStart notes the time, the TrackLoadDurationUpdate methods fill in
 * the properties as the facts become known, and TrackLoadDurationEnd sends them all as one event.
 * Single steps go out at once as LoadDetail events.
 */
using Tovan.Core.Single;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Sdk;

/// <summary>Reports the start of the game, long before there are modules: how far it came, and how long it took.</summary>
public sealed class SdkEntryMgr : Singleton<SdkEntryMgr>
{
    public const int GAMETYPE_ID = Const.GameType;

    private readonly AttributionEntry _attribution = new();
    private readonly AppMetricsEntry _appMetrics = new();
    private readonly FacebookEntry _facebook = new();
    private bool _isAwake;

    /// <summary>
    /// Private, so that other classes cannot make a second instance with its own _isAwake and wake
    /// the services twice.
    /// </summary>
    private SdkEntryMgr()
    {
    }

    /// <summary>Seconds of real time since the program's start.</summary>
    public float LoadDurationStartTime { get; private set; }

    public string PackageVersion { get; private set; } = "";

    /// <summary>Bytes a second.</summary>
    public int DownloadSpeed { get; private set; }

    /// <summary>0 for the very first launch of an install, 1 for any other.</summary>
    public int LaunchType { get; private set; }

    /// <summary>1 once the log-in is reached.</summary>
    public int LaunchResult { get; private set; }

    /// <summary>Wakes the services and reports the start. A restart inside the process only reports.</summary>
    public void Init()
    {
        OnInit();
        TrackAppStart();
    }

    public void OnInit()
    {
        // The singleton outlives a restart inside the process, so the flag is still set then and
        // the services are not started a second time.
        if (_isAwake)
        {
            return;
        }

        _isAwake = true;
        // Null leaves the choice of the distinct id to the service.
        ThinkingDataEntry.Init(null);
        _attribution.Init();
        _appMetrics.Init();
        _facebook.Init();
    }

    /// <summary>
    /// Goes to the attribution service only. The overload with a bool sends a different event to
    /// the measuring service, so adding an argument changes the receiver too.
    /// </summary>
    public void TrackAppStart() => _attribution.TrackAppStart();

    public void TrackEvent(string eventName, Dictionary<string, object?> properties) => ThinkingDataEntry.Track(eventName, properties);

    public void TrackAppStart(bool is_resume_from_background) => TrackEvent("ta_app_start", new() { ["resume_from_background"] = is_resume_from_background });

    /// <param name="duration">Seconds.</param>
    public void TrackAppEnd(int duration) => TrackEvent("ta_app_end", new() { ["duration"] = duration });

    public void TrackLoadDurationStart() => LoadDurationStartTime = (float)Clock.RealTime;

    public void TrackLoadDurationUpdatePackageVersion(string version) => PackageVersion = version;

    public void TrackLoadDurationUpdateDownloadSpeed(int speed) => DownloadSpeed = speed;

    public void TrackLoadDurationUpdateType(int type) => LaunchType = type;

    public void TrackLoadDurationUpdateResult(int result) => LaunchResult = result;

    /// <summary>
    /// Sends whatever the update methods have left; a property nobody set goes out as 0 or as empty
    /// text. The cast cuts off the fraction: a start at 2.5 and an end at 14.9 give 12.4 seconds,
    /// reported as 12. Without a call of TrackLoadDurationStart the time counts from 0.
    /// </summary>
    public void TrackLoadDurationEnd() =>
        TrackLoadDuration(LaunchType, LaunchResult, (int)((float)Clock.RealTime - LoadDurationStartTime), PackageVersion, DownloadSpeed);

    public void TrackLoadDuration(int type, int result, int event_duration, string package_version, int speed)
    {
        Dictionary<string, object?> properties = new()
        {
            ["game_type"] = Const.GameType,
            ["type"] = type,
            ["result"] = result,
            ["event_duration"] = event_duration,
            ["package_version"] = package_version,
            ["download_speed"] = speed,
        };
        TrackEvent("LoadDuration", properties);
        Kernel.Log.Debug("打点上报 LoadDuration {0}", Json.Write(properties));
    }

    /// <param name="eventDuration">Seconds.</param>
    public void TrackLoadDetail(string step, int eventDuration, int result) => TrackEvent("LoadDetail", Detail(step, eventDuration, result));

    /// <summary>
    /// Copies the common properties and adds one more key. Duration 0 and result 1 are fixed, as
    /// the step is only reported when it has succeeded.
    /// </summary>
    public void TrackLoadDetailLocalPackageVersion(string version) =>
        TrackEvent("LoadDetail", new(Detail("获取本地资源版本号成功", 0, 1)) { ["local_package_version"] = version });

    public void TrackLoadDetailNewPackageVersion(string version) =>
        TrackEvent("LoadDetail", new(Detail("获取最新资源版本号成功", 0, 1)) { ["new_package_version"] = version });

    public void TrackAppViewScreen(string screenName, string? source = null, Dictionary<string, object?>? properties = null) =>
        ThinkingDataImp.TrackAppViewScreen(screenName, source, properties);

    private static Dictionary<string, object?> Detail(string step, int duration, int result) => new()
    {
        ["game_type"] = Const.GameType,
        ["step"] = step,
        ["event_duration"] = duration,
        ["result"] = result,
    };
}
