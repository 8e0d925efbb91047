namespace Tovan.Vantorra.GamePlay;

/// <summary>What a car can drive into.</summary>
public enum EInteractItem
{
    CarPack = 0,
    Shop = 1,
    Airdrop = 2,
    Destination = 3,
    Neutral = 4,
    Teleport = 5,
    GhostArea = 6,
    SpeedCheckPoint = 7,
    LeapCheckPoint = 8,
    MarkerPoint = 9,
}
