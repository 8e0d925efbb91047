using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.DeviceInfo;

/// <summary>The player's graphics settings for one kind of scene, and the keys under which they are stored.</summary>
internal sealed class SceneSettings
{
    public required SceneEnum Scene { get; init; }

    public required string GraphicsKey { get; init; }

    public required string FrameRateKey { get; init; }

    public required string ShadowKey { get; init; }

    public required string TAAQualityKey { get; init; }

    public required string TAASharpnessKey { get; init; }

    public required string ResolutionKey { get; init; }

    public EGraphicsLevel GraphicsLevel { get; set; }

    public EFrameRateLevel FrameRateLevel { get; set; }

    public bool ShadowEnabled { get; set; }

    public TAAQualityLevel TAAQuality { get; set; }

    public TAASharpnessLevel TAASharpness { get; set; }

    public ResolutionLevel Resolution { get; set; }

    public static SceneSettings ForHall() => new()
    {
        Scene = SceneEnum.Home,
        GraphicsKey = SettingsKey.GraphicsHall,
        FrameRateKey = SettingsKey.HighFrameRateHall,
        ShadowKey = SettingsKey.ShadowsHall,
        TAAQualityKey = SettingsKey.TAAQualityHall,
        TAASharpnessKey = SettingsKey.TAASharpnessHall,
        ResolutionKey = SettingsKey.ResolutionLevelHall,
    };

    public static SceneSettings ForMatch() => new()
    {
        Scene = SceneEnum.Game,
        GraphicsKey = SettingsKey.Graphics,
        FrameRateKey = SettingsKey.HighFrameRate,
        ShadowKey = SettingsKey.Shadows,
        TAAQualityKey = SettingsKey.TAAQuality,
        TAASharpnessKey = SettingsKey.TAASharpness,
        ResolutionKey = SettingsKey.ResolutionLevel,
    };
}
