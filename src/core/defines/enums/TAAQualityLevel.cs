namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>How carefully edges are smoothed over several frames.</summary>
public enum TAAQualityLevel
{
    VeryLow = 0,
    Low = 1,
    Medium = 2,
    High = 3,
    VeryHigh = 4,
}
