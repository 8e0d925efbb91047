namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>How much the smoothed picture is sharpened again.</summary>
public enum TAASharpnessLevel
{
    None = 0,
    Low = 1,
    Medium = 2,
    High = 3,
    VeryHigh = 4,
}
