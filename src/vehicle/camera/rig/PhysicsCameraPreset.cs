using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>What the physical camera does in one of the rig's views.</summary>
[ContentRecord]
public sealed class PhysicsCameraPreset
{
    /// <summary>The name of the rig's preset.</summary>
    public string CameraName = "";

    /// <summary>What the view turns about, in the car's axes.</summary>
    public Vector3 localCenterOffset;

    /// <summary>By how much the camera looks beside that, in its own axes.</summary>
    public Vector3 lookAtOffset;

    /// <summary>Metres that the camera stands higher.</summary>
    public float cameraUpOffset = 0.66f;

    /// <summary>Seconds between two landings that are felt.</summary>
    public float FallGroundCurve_AngleVertical_LockTime;

    /// <summary>Degrees that a hit rolls the view at most.</summary>
    public float HitWallLateralCurve_RotateHorizontal_Limit;

    public float HitWallLateralCurve_RotateHorizontal_LockTime;

    public Joggle JoggleHighSpeed = new();
    public Joggle JoggleSlowThrottle = new();
    public Joggle JoggleFootBrake = new();
    public Joggle JoggleRedDrift = new();

    /// <summary>From and to these degrees of slide …</summary>
    public Vector2 JoggleRedDrift_AngleRange;

    /// <summary>… the drift joggles by this share.</summary>
    public Vector2 JoggleRedDrift_JoggleMult;

    /// <summary>From and to this acceleration, m/s² …</summary>
    public Vector2 JoggleRedDrift_AcceJoggleMapping;

    /// <summary>… it swings by this share.</summary>
    public Vector2 JoggleRedDrift_AcceJoggleTarget;

    /// <summary>Shows the fixed values below instead of what physics say.</summary>
    public bool isShortCircuit;

    public float shortCircuit_FallGroundCurve_AngleVertical;
    public float shortCircuit_HitWallLateralCurve_RotateHorizontal;
    public float shortCircuit_CamRaiseUpDownValue;
    public float shortCircuit_FovRaiseValue;
    public float shortCircuit_JoggleCameraY;
    public float shortCircuit_FovCloseUpOfAcrobatics;
    public float shortCircuit_FovN2Acceleration;
    public float shortCircuit_FovN2AcceFallGround;
    public float shortCircuit_FovSlowThrottle;
}
