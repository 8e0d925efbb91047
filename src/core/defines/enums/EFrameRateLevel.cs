namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>The player's choice between a cool device and smooth motion.</summary>
public enum EFrameRateLevel
{
    Low = 0,
    High = 1,
}
