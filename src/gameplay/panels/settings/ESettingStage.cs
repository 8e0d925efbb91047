namespace Tovan.Vantorra.GamePlay;

/// <summary>From where the settings were opened. It decides what "leave" means.</summary>
public enum ESettingStage
{
    Hall = 0,
    InGame = 1,
    InGuide = 2,
}
