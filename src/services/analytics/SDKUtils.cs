using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Sdk;

/// <summary>What the game asks of the system around it.</summary>
public static class SDKUtils
{
    private const double PanelsCloseSeconds = 0.01;

    /// <summary>Starts the program anew, so that every text is loaded in the language just chosen.</summary>
    public static void RestartApp() => App.Restart();

    /// <summary>Begins the game anew within the running program: all modules are shut, then the first scene loads.</summary>
    public static void CommonRestart() => BeginAnew().Forget();

    /// <summary>Whether another app is there. Nobody asked for is always there; a desktop has no packages to look through.</summary>
    public static bool IsInstallApp(string? packageAndroidName, string? packageIOSName = null) => string.IsNullOrEmpty(packageAndroidName);

    private static async GameTask BeginAnew()
    {
        if (Kernel.Inst.UI is { } panels)
        {
            for (EPanelLayer layer = EPanelLayer.Top; layer < EPanelLayer.Count; layer++)
            {
                panels.CloseLayerPanel(layer);
            }
        }

        // Real time: a game that stands still must come out of it too.
        await GameTask.DelayReal(PanelsCloseSeconds);
        Kernel.Inst.CloseForRestart();
        Clock.TimeScale = 1;
        Assets.DefaultPackage.ForceUnloadAllAssets();
        await Scenes.Load(SceneName.ScenePatch);
    }
}
