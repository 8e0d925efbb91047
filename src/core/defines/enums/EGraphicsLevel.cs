namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>The graphics levels that players choose from; the number is also the engine's quality level.</summary>
public enum EGraphicsLevel
{
    Smooth = 0,
    Balanced = 1,
    HD = 2,
    HDR = 3,
    UltraHDR = 4,
    ExtremeHDR = 5,
}
