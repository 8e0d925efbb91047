using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.DeviceInfo;

/// <summary>The frame rates that a grade may use at one graphics level.</summary>
public sealed class GraphicsLevelConfig
{
    public EFrameRateLevel MaxFrameRateLevel { get; set; }

    public EFrameRateLevel DefaultFrameRateLevel { get; set; }

    /// <summary>Nobody may start with more than the most.</summary>
    public bool CheckDefaultFrameRateLevel() => MaxFrameRateLevel >= DefaultFrameRateLevel;
}
