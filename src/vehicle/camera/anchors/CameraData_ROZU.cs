using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>A view that trails the way of the car, not its nose.</summary>
[ContentRecord]
public sealed class CameraData_ROZU : CameraData
{
    /// <summary>Per second, towards the place behind the car.</summary>
    public float ROZUCameraLerpRatio = 0.5f;

    /// <summary>Metres above the ground.</summary>
    public float ROZUCameraMinAltitude = 1;

    /// <summary>From and to this speed, m/s, the centre rises …</summary>
    public Vector2 ROZUCameraCenterAltitudeSpeed;

    /// <summary>… from and to these metres.</summary>
    public Vector2 ROZUCameraCenterAltitudeMapping;

    /// <summary>In the car's axes.</summary>
    public Vector3 ROZUCameraSightLineOffset;

    public float ROZUCameraRollLerp = 1;

    /// <summary>Degrees, when the car slides square to its nose.</summary>
    public float ROZUCameraRollAngleMax = 30;

    /// <summary>km/h.</summary>
    public float ROZUCameraRollSpeedMin = 10;
}
