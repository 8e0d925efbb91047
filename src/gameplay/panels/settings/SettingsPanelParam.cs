namespace Tovan.Vantorra.GamePlay;

/// <summary>How the settings are opened.</summary>
public sealed class SettingsPanelParam
{
    public ESettingStage CurStage;
}
