/*
 * Finds the running platform by asking the operating system checks in turn and gives it a short
 * lower-case name.
 */
namespace Tovan.Core.Utils;

/// <summary>Names the running platform for files and downloads.</summary>
public static class PlatformUtil
{
    /// <summary>
    /// Whatever matches none of the checks counts as Windows.
    /// </summary>
    public static ERuntimePlatform GetRuntimePlatform() =>
        OperatingSystem.IsMacOS() ? ERuntimePlatform.OSX
        : OperatingSystem.IsIOS() ? ERuntimePlatform.iOS
        : OperatingSystem.IsAndroid() ? ERuntimePlatform.Android
        : OperatingSystem.IsLinux() ? ERuntimePlatform.Linux
        : ERuntimePlatform.Windows;

    /// <summary>
    /// Three platforms have names of their own; the rest use the enum name in lower case, so OSX
    /// gives "osx".
    /// </summary>
    public static string GetNameText(ERuntimePlatform platform) => platform switch
    {
        ERuntimePlatform.UniversalWindowsPlatform => "uwp",
        ERuntimePlatform.Linux => "gnu_linux_64",
        ERuntimePlatform.NSwitch => "switch",
        _ => platform.ToString().ToLowerInvariant(),
    };

    public static string GetRuntimePlatformName() => GetNameText(GetRuntimePlatform());
}
