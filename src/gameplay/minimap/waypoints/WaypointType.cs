namespace Tovan.Vantorra.GamePlay;

/// <summary>What a waypoint leads to.</summary>
public enum WaypointType
{
    CarPack = 0,
    Shop = 1,
    AirDrop = 2,
    Destination = 3,
    PlayerID = 4,
    Custom = 5,
}
