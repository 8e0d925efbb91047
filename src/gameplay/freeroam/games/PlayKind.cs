namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>What can be played in free roam. Its texts are called Play.Bowling, Play.Bowling.How and Play.Bowling.Win.</summary>
public enum PlayKind
{
    Bowling,
    Football,
    Parking,
    Raceway,
    Loop,
    Loops,
    Ramp,
    SpeedTrap,
    Gate,
}
