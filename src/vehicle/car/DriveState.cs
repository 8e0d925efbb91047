namespace Tovan.Vantorra.Car;

/// <summary>How a car is doing; other players are told.</summary>
public enum DriveState
{
    Normal = 0,
    Crashed = 1,
    FlipOver = 2,
}
