namespace Tovan.Vantorra.GamePlay.AI;

/// <summary>What a computer driver is in a hurry for.</summary>
public enum EVehicleSpeedMode
{
    Patrol = 1,
    Escape = 2,
    Chase = 3,
    PK = 4,
}
