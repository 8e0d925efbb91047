using System.Reflection;
using Tovan.Core;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Vantorra.LogicDefines.Interfaces;
using Tovan.Vantorra.Patch;
using Tovan.Vantorra.Sdk;

namespace Tovan.Vantorra.Entry;

/// <summary>The log-in as long as it has no screen: the loading window makes way for a car in the desert.</summary>
public sealed class LoginModule : ISubModule
{
    /// <summary>The program may offer a scene of this name.</summary>
    public const string TestDrive = "TestDrive";

    private static readonly GameTask<TvException?> s_success = GameTask.FromResult<TvException?>(null);

    public string GetModuleName() => nameof(LoginModule);

    public GameTask<TvException?> Initialize(ICore core) => s_success;

    public void AfterInitialize(ICore core)
    {
    }

    public void SetPrevModule(ISubModule? subModule)
    {
    }

    public GameTask<TvException?> Start(ICore core) => s_success;

    public void AfterStart(ICore core)
    {
    }

    public void Shut(ICore core)
    {
    }

    public void OnEnter() => Show().Forget();

    public void OnExit()
    {
    }

    public void OnPopState(ISubModule? sourceModule)
    {
    }

    /// <summary>Acts for the lobby, which would enter this state.</summary>
    internal static bool EnterInstead(MethodInfo call)
    {
        bool isLogin = call.Name == nameof(IGamingPeripheralSystem.EnterState) && call.IsGenericMethod && call.GetGenericArguments()[0] == typeof(LoginModule);
        if (isLogin)
        {
            new LoginModule().OnEnter();
        }

        return isLogin;
    }

    private static async GameTask Show()
    {
        Log.Info($"Log-in reached after {Clock.RealTime:0.00} s.");
        Window.IsInHurry = false;
        SdkEntryMgr start = SdkEntryMgr.Inst;
        start.TrackLoadDurationUpdatePackageVersion(Core.Core.Inst.Assets!.GetDefaultPackageVersion());
        start.TrackLoadDurationUpdateResult(1);
        start.TrackLoadDurationEnd();
        if (SceneSources.Exists(TestDrive))
        {
            // The first picture of the land takes a while. The window stays in front until then, and says why.
            Core.Core.Event.Invoke(CoreEvent.STATIC_LOADING_MESSGE, BaseTranslater.GetTRANS("BaseLoading_3"));
            await GameTask.NextFrame();
            await Scenes.Load(TestDrive);
            await GameTask.AfterDrawing();
        }

        Log.Info($"The way is clear after {Clock.RealTime:0.00} s.");
        Core.Core.Event.Invoke(CoreEvent.STATIC_LOADING_CLOSE_PANEL);
    }
}
