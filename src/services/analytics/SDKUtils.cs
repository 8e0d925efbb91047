using Tovan.Engine;

namespace Tovan.Vantorra.Sdk;

/// <summary>What the game asks of the system around it.</summary>
public static class SDKUtils
{
    /// <summary>Starts the program anew, so that every text is loaded in the language just chosen.</summary>
    public static void RestartApp() => App.Restart();

    /// <summary>Whether another app is there. Nobody asked for is always there; a desktop has no packages to look through.</summary>
    public static bool IsInstallApp(string? packageAndroidName, string? packageIOSName = null) => string.IsNullOrEmpty(packageAndroidName);
}
