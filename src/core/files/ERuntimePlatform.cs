namespace Tovan.Core.Utils;

/// <summary>The platforms that file names and download paths tell apart.</summary>
public enum ERuntimePlatform
{
    Windows = 0,
    UniversalWindowsPlatform = 1,
    Linux = 2,
    OSX = 3,
    iOS = 4,
    Android = 5,
    XBox = 6,
    PS4 = 7,
    NSwitch = 8,
}
