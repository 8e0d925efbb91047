namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>Which controller runs a match.</summary>
public enum GameControllerType
{
    Solo = 0,
    Team = 1,
    SoloFast = 2,
    FreeRoam = 3,
}
