namespace Tovan.Vantorra.Car;

/// <summary>Which wheels the camera shows while they are tuned.</summary>
public enum WheelConfigCameraType
{
    LeftRear = -3,
    LeftFront = -2,
    LeftBoth = -1,
    Nil = 0,
    RightBoth = 1,
    RightFront = 2,
    RightRear = 3,
}
