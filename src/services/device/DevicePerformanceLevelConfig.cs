using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.DeviceInfo;

/// <summary>What devices of one grade may use, and what they start with.</summary>
public sealed class DevicePerformanceLevelConfig
{
    public EGraphicsLevel MaxGraphicsLevel { get; set; }

    /// <summary>For matches, until the player chooses.</summary>
    public EGraphicsLevel DefaultGraphicsLevel { get; set; }

    public GraphicsLevelConfig Smooth { get; set; } = new();

    public GraphicsLevelConfig Balanced { get; set; } = new();

    public GraphicsLevelConfig HD { get; set; } = new();

    public GraphicsLevelConfig HDR { get; set; } = new();

    public GraphicsLevelConfig UltraHDR { get; set; } = new();

    public GraphicsLevelConfig ExtremeHDR { get; set; } = new();

    public GraphicsLevelConfig Of(EGraphicsLevel level) => level switch
    {
        EGraphicsLevel.Smooth => Smooth,
        EGraphicsLevel.Balanced => Balanced,
        EGraphicsLevel.HD => HD,
        EGraphicsLevel.HDR => HDR,
        EGraphicsLevel.UltraHDR => UltraHDR,
        EGraphicsLevel.ExtremeHDR => ExtremeHDR,
        _ => throw new ArgumentOutOfRangeException(nameof(level)),
    };
}
