namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>What is played, as the servers number it. Any other number may come from them too.</summary>
public enum GameMode
{
    Tutorial = -1,
    Undefined = 0,
    Solo_Demo = 1,
    Team_Demo = 2,
    Solo_Desert = 3,
    Team_Desert = 4,
    RankTeam1v1Game = 21,
    RankTeam2v2Game = 22,
    RankTeam4v4Game = 23,
    SoloFast_Test = 101,
    FreeRoam = 102,
    FreeRoamWaitingRoom = 100003,
    RankTeam1v1WaitingRoom = 100021,
    RankTeam2v2WaitingRoom = 100022,
    RankTeam4v4WaitingRoom = 100023,
}
