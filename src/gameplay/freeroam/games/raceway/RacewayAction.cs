namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>What a line across the raceway does.</summary>
public enum RacewayAction
{
    ShowUI,
    StartPlay,
    EndPlay,
    CirclePlay,
}
