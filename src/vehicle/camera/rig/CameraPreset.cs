using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>One of the views that a player may choose.</summary>
[ContentRecord]
public sealed class CameraPreset
{
    public string PresetName = "";

    /// <summary>Comes nearer to the car when something stands between them.</summary>
    public bool CheckObstacles;

    /// <summary>Per second that the rig follows the car; 0 holds on to it.</summary>
    public float LerpStepRatio;

    /// <summary>Looks from a place that the car tells, not from behind.</summary>
    public bool IsFirstPerson;

    public UseFirstPersonCamera FirstPersonCamera;
    public CameraData_Observer CameraData_Observer = new();
    public CameraData_ROZU CameraData_ROZU = new();
    public CameraData_Movie CameraData_Movie = new();

    /// <summary>Places for the smallest and for the largest car.</summary>
    public Transform? MinCameraLocalPosition;

    public Transform? MaxCameraLocalPosition;

    /// <summary>Metres of the smallest and the largest car.</summary>
    public float MinTargetVehicleSize = 5;

    public float MaxTargetVehicleSize = 40;

    /// <summary>Steps back while another car drives in formation behind this one.</summary>
    public bool EnableFollowSnakeOffset;

    public float FollowSnakeOffsetY;
    public float FollowSnakeOffsetZ;

    /// <summary>Metres that the rig runs ahead of a car at 100 m/s.</summary>
    public float VelocityMultiplier;

    public bool EnableGForceOffset;

    /// <summary>Metres back for each m/s that the car gains in a step.</summary>
    public float AccelerationGForceMultiplier = 20;

    public float BrakeGForceMultiplier = 10;

    /// <summary>In each physics step.</summary>
    public float GForceLerp = 0.01f;

    /// <summary>Turns with the car.</summary>
    public bool EnableRotation;

    /// <summary>Looks back while the car reverses.</summary>
    public bool EnableBackwardRotation;

    public bool EnableMouseRotation;
    public bool OnlyYRotation;

    // Per second.
    public float SurfaceLerpY = 5;
    public float SurfaceLerpX = 1;

    /// <summary>The share of a slide that the view turns by.</summary>
    public float AdditionalRotationMultiplier = 0.5f;

    // Degrees of the lens.
    public float FovLand = 60;
    public float FovBoost = 75;
    public float FovAir = 60;

    /// <summary>Seconds of flight after which the view is that of the air.</summary>
    public float VehAirTimeThre = 2;

    /// <summary>Degrees that the lens opens up to 100 m/s.</summary>
    public float FovSpeedOffset = 30;

    public float FovLerp = 5;

    /// <summary>For each degree that the car looks down.</summary>
    public float FovVerticalMultiple = 1;

    // Degrees that the view looks down.
    public float CamVerticalLand = 5;
    public float CamVerticalAir = 5;

    /// <summary>For each degree that the car looks down.</summary>
    public float CamVerticalAngleMultiple = 30;

    public float CamVerticalLerp = 5;
    public float MinVerticalAngle = -15;
    public float MaxVerticalAngle = 40;
    public float CamHorizonLerp = 5;

    // The player's own look about.
    public float CamHandHorRate = 50;
    public float CamHandVerRate = 50;
    public float CamHandWindowMultiple = 0.02f;
    public float CamHandMobileMultiple = 0.02f;
    public float CamHandHorLerp = 8;
    public float CamHandVerLerp = 8;

    /// <summary>Trembles while tyres burn.</summary>
    public bool EnableShake = true;

    /// <summary>Metres to each side and up.</summary>
    public Vector2 TireSlippingShakeCameraRadius = new(0.08f, 0.08f);

    // m/s.
    public float TireSlippingShakeSpeed = 1;
    public float ShakeSpeed = 1;
    public float MinSpeedForStartShake = 15;
    public float MaxSpeedForMaxShake = 60;

    /// <summary>Lets physics move the camera, through the channels below.</summary>
    public bool EnableCameraCurve = true;

    public bool IsOn_Cam_Suspention;
    public bool IsOn_Cam_HitWall;
    public bool IsOn_Cam_RaiseUpDown;
    public bool IsOn_Cam_FovAcc;
    public bool IsOn_Cam_ShakeHighSpeed;
    public bool IsOn_Cam_FovCloseUpOfAcrobatics;
    public bool IsOn_Cam_FovN2Acceleration;
    public bool IsOn_Cam_FovN2AcceFallGround;
    public bool IsOn_Cam_FovSlowThrottle;
    public bool IsOn_Cam_SlowThrottleShake;
    public bool IsOn_Cam_FootBrakeShake;
    public bool IsOn_Cam_RedDrift;

    public bool IsROZUCamera => IsFirstPerson && FirstPersonCamera is UseFirstPersonCamera.ROZUCameraPos_1 or UseFirstPersonCamera.ROZUCameraPos_2;

    public bool IsMovieCamera => IsFirstPerson && FirstPersonCamera is UseFirstPersonCamera.MovieMobileCameraPos or UseFirstPersonCamera.MovieFixedCameraPos;

    public bool IsObserverCamera => IsFirstPerson && FirstPersonCamera == UseFirstPersonCamera.ObserverCameraArray;

    /// <summary>What the view's place on the car wants to know.</summary>
    public CameraData? ViewData => IsROZUCamera ? CameraData_ROZU : IsMovieCamera ? CameraData_Movie : IsObserverCamera ? CameraData_Observer : null;

    /// <summary>Where the camera stands behind a car of this size, seen from the rig's centre.</summary>
    public Vector3 GetLocalPosition(float targetSize, bool isInFollowSnake) => IsFirstPerson
        ? Vector3.Zero
        : Vector3.Lerp(GetMinLocalPosition(), GetMaxLocalPosition(), ShareOfSize(targetSize)) + GetFollowSnakeOffset(isInFollowSnake);

    public Quaternion GetLocalRotation(float targetSize) =>
        IsFirstPerson ? Quaternion.Identity : Rotations.Lerp(GetMinLocalRotation(), GetMaxLocalRotation(), ShareOfSize(targetSize));

    public Vector3 GetFollowSnakeOffset(bool isInFollowSnake) =>
        EnableFollowSnakeOffset && isInFollowSnake ? new Vector3(0, FollowSnakeOffsetY, FollowSnakeOffsetZ) : default;

    public Vector3 GetMinLocalPosition() => MinCameraLocalPosition ? MinCameraLocalPosition.LocalPosition : default;

    public Vector3 GetMaxLocalPosition() => MaxCameraLocalPosition ? MaxCameraLocalPosition.LocalPosition : default;

    public Quaternion GetMinLocalRotation() => MinCameraLocalPosition ? MinCameraLocalPosition.LocalRotation : Quaternion.Identity;

    public Quaternion GetMaxLocalRotation() => MaxCameraLocalPosition ? MaxCameraLocalPosition.LocalRotation : Quaternion.Identity;

    private float ShareOfSize(float size) => MathEx.InverseLerp(MinTargetVehicleSize, MaxTargetVehicleSize, size);
}
