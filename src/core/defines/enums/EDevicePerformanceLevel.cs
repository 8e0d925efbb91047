namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>How much picture a device can carry; it decides what the settings offer.</summary>
public enum EDevicePerformanceLevel
{
    VeryLow = 0,
    Low = 1,
    Medium = 2,
    High = 3,
    VeryHigh = 4,
    Ultra = 5,
}
