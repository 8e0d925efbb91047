using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.DeviceInfo;

/// <summary>The player's graphics settings for one kind of scene, and the keys under which they are stored.</summary>
internal sealed record SceneSettings(
    SceneEnum Scene, string GraphicsKey, string FrameRateKey, string ShadowKey, string TAAQualityKey, string TAASharpnessKey, string ResolutionKey)
{
    public EGraphicsLevel GraphicsLevel { get; set; }

    /// <summary>How long frames have kept up at some level since the game began.</summary>
    public int FineSeconds { get; set; }

    public EFrameRateLevel FrameRateLevel { get; set; }

    public bool ShadowEnabled { get; set; }

    public TAAQualityLevel TAAQuality { get; set; }

    public TAASharpnessLevel TAASharpness { get; set; }

    public ResolutionLevel Resolution { get; set; }
}
