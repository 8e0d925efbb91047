namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>The size of the 3D picture against the window's, from half to whole.</summary>
public enum ResolutionLevel
{
    VeryLow = 0,
    Low = 1,
    Medium = 2,
    High = 3,
    VeryHigh = 4,
}
