namespace Tovan.Vantorra.DeviceInfo;

/// <summary>Names of the device module.</summary>
public static class DeviceInfoConst
{
    public const string ModuleName = "DeviceInfo";

    /// <summary>What each grade may use and what each graphics level switches.</summary>
    public const string DevicePerformanceLevelConfigFilePath = "Assets/Vantorra/Configs/Device/GraphicsSettingsConfig.asset";
}
