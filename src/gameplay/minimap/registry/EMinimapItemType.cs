namespace Tovan.Vantorra.GamePlay.Enums;

/// <summary>What stands on the maps. Each kind has a controller of its own.</summary>
public enum EMinimapItemType
{
    SelfPlayer = 0,
    EnemyPlayer = 1,
    TeammatePlayer = 2,
    PkDest = 3,
    Airdrop = 4,
    Shop = 5,
    MarkPoint = 6,
    TeammatePkEndPoint = 7,
    TeammateMarkPoint = 8,
    EnemyPkCircle = 9,
    TeammatePkCircle = 10,
    FreeRoamPlayer = 11,
}
