using Tovan.Engine;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.Patch;

/// <summary>Measures how long the way to the login screen takes, and whether this is the first start on this device.</summary>
public sealed class SDKLogEventMono : Component
{
    private const string HasLaunchApp = "HasLaunchApp";
    private const string LoadingScreen = "LoadingPage";
    private const int FirstLaunch = 0;
    private const int LaterLaunch = 1;
    private const int ReachedLogin = 1;

    public void Init()
    {
        KeepAcrossScenes(SceneObject);
        SdkEntryMgr entry = SdkEntryMgr.Inst;
        entry.Init();
        entry.TrackLoadDurationStart();
        ReportAppViewScreen().Forget();

        bool isFirst = Kernel.LocalSave.GetInt(HasLaunchApp, 0) != 1;
        Kernel.LocalSave.SetInt(HasLaunchApp, 1);
        entry.TrackLoadDurationUpdateType(isFirst ? FirstLaunch : LaterLaunch);
    }

    protected override void OnCreated() => Kernel.Restarting += Leave;

    protected override void OnDestroyed() => Kernel.Restarting -= Leave;

    protected override void OnAppQuit()
    {
        if (SdkEntryMgr.Inst.LaunchResult != ReachedLogin)
        {
            SdkEntryMgr.Inst.TrackLoadDurationUpdateResult(0);
        }

        SdkEntryMgr.Inst.TrackLoadDurationEnd();
    }

    /// <summary>The first scene brings another.</summary>
    private void Leave() => Destroy(SceneObject);

    private static async GameTask ReportAppViewScreen()
    {
        await GameTask.Delay(1);
        SdkEntryMgr.Inst.TrackAppViewScreen(LoadingScreen, "", null);
    }
}
