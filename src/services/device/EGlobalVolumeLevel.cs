namespace Tovan.Vantorra.DeviceInfo;

/// <summary>Whether a graphics level grades its picture.</summary>
public enum EGlobalVolumeLevel
{
    Disable = 0,
    Enable = 1,
}
