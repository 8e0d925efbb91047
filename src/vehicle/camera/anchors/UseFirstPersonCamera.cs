namespace Tovan.Vantorra.Car;

/// <summary>The place on or about a car from which a view looks.</summary>
public enum UseFirstPersonCamera
{
    FirstPersonCameraPos = 0,
    RearSideCameraPos = 1,
    HoodCameraPos = 2,
    ROZUCameraPos_1 = 3,
    MovieMobileCameraPos = 4,
    MovieFixedCameraPos = 5,
    ObserverCameraArray = 6,
    ROZUCameraPos_2 = 7,
    WheelConfigCameraType_RightBoth = 8,
    WheelConfigCameraType_RightFront = 9,
    WheelConfigCameraType_RightRear = 10,
    WheelConfigCameraType_LeftBoth = 11,
    WheelConfigCameraType_LeftFront = 12,
    WheelConfigCameraType_LeftRear = 13,
}
