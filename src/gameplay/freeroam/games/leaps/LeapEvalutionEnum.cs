namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>What a leap is worth.</summary>
public enum LeapEvalutionEnum
{
    None = -1,
    Nice = 0,
    Good = 1,
    Considerable = 2,
    Perfect = 3,
    Excellent = 4,
}
