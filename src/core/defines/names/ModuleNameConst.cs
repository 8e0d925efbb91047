/*
 * Keeps module names as constants in two styles: literals that may differ from the identifier, and
 * nameof values that equal it. Renaming a constant changes the name itself in the second style.
 */
namespace Tovan.CoreDefines.Consts;

/// <summary>The display names of modules that do not go by their namespace.</summary>
public static class ModuleNameConst
{
    public const string AssetsModuleName = "AssetsManager";
    public const string AudioModuleName = "AudioManager";
    public const string UIModuleName = "UIManager";
    public const string ConfigModuleName = "Config";
    public const string VoiceModuleName = "VoiceManager";
    public const string GamingPeripheralSystem = nameof(GamingPeripheralSystem);
    public const string DataTrackModuleName = "DataTrackManager";
    /// <summary>
    /// The value is "TranslateModuleName" in full, suffix included, whereas AudioModuleName above
    /// gives "AudioManager".
    /// </summary>
    public const string TranslateModuleName = nameof(TranslateModuleName);
    public const string InteractiveEnvironmentModuleName = "InteractiveEnvironment";
    public const string AccountModuleName = nameof(AccountModuleName);
    public const string SettingsModuleName = nameof(SettingsModuleName);
    public const string SdkModuleName = nameof(SdkModuleName);
}
