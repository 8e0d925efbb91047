namespace Tovan.Vantorra.LogicDefines.Consts;

/// <summary>The keys under which settings are stored.</summary>
public static class SettingsKey
{
    public const string HizCullingSettingsKey = nameof(HizCullingSettingsKey);
    public const string ListenToOthersSoundEffectsSettingsKey = nameof(ListenToOthersSoundEffectsSettingsKey);
    public const string VoiceKbpsSettingsKey = nameof(VoiceKbpsSettingsKey);
    public const string Graphics = "GraphicsQualityLevel";
    public const string GraphicsHall = "GraphicsQualityLevelHall";
    public const string HighFrameRate = "FrameRateLevel";
    public const string HighFrameRateHall = nameof(HighFrameRateHall);
    public const string Shadows = "ShadowEnabled";
    public const string ShadowsHall = "ShadowEnabledHall";
    public const string VehicleVFX = "VehicleVFXSettingsKey";
    public const string RadialBlur = "RadialBlurSettingsKey";
    public const string DynamicCamera = "DynamicCameraSettingsKey";

    /// <summary>Stored the other way round: 0 is on, which it begins with, and 1 is off.</summary>
    public const string AirAttitudeAssist = "AirAttitudeAssistSettingsKey";

    public const string Language = "LanguageSettingsKey";
    public const string SelectedGameMode = nameof(SelectedGameMode);

    /// <summary>1 once the player has opened free roam's map: he knows where the games are.</summary>
    public const string KnowsRoamMap = nameof(KnowsRoamMap);
    public const string PoisonCircle = "PoisonCircleSettingsKey";
    public const string AutoGraphicsLevel = nameof(AutoGraphicsLevel);
    public const string TAAQuality = nameof(TAAQuality);
    public const string TAAQualityHall = "AntiAliasingLevelHall";
    public const string TAASharpness = "Sharpness";
    public const string TAASharpnessHall = nameof(TAASharpnessHall);
    public const string ResolutionLevel = nameof(ResolutionLevel);
    public const string ResolutionLevelHall = nameof(ResolutionLevelHall);
}
