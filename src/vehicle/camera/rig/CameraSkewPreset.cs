using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>How strongly one of the rig's views feels landings, hits, pedals and nitro. Angles are degrees.</summary>
[ContentRecord]
public sealed class CameraSkewPreset
{
    /// <summary>The name of the rig's preset.</summary>
    public string CameraName = "";

    // A landing on the wheels: the camera bobs as the springs do.
    public float CamDamperMult;
    public float CamKMult;
    public float FallGroundVMult_Suspend;
    public float FallGroundAngleLimit_Suspend;

    // A strike of the body on the ground: a hard nod and a roll.
    public float FallGroundCamCrushRotateV2WMult;
    public float FallGroundCamCrushRotatePeakMult;
    public float FallGroundVMult_CarBody;
    public float FallGroundPeakMult_CarBody;
    public float FallGroundAngleLimit_CarBody;

    /// <summary>Degrees that the car leans to a side from which on its body, not its wheels, lands.</summary>
    public float carBodyKnockGround_LateralAngle = 60;

    // Up with the throttle, down with the brake: for each m/s².
    public float CamRaisePlusMult;
    public float CamRaiseNegMult;
    public float CamRaiseTargetMin;
    public float CamRaiseTargetMax;
    public float CamRaiseLerp;

    // The lens, in the same way.
    public float FovRaisePlusMult;
    public float FovRaiseNegMult;
    public float FovRaiseTargetMin;
    public float FovRaiseTargetMax;
    public float FovRaiseLerp;

    // A hit against a wall, for each m/s that it takes.
    public float CamCrushRotateV2WMult;
    public float CamCrushRotatePeakMult;

    // The larger, the longer a kick rings out; 0 for its plain curve.
    public float FastCurveShrinkageCoefficient_Offset;
    public float FastCurveShrinkageCoefficient_Oscillation;

    /// <summary>Takes back a dip while the player looks from above, for each degree.</summary>
    public float CameraTiltUpAngleCompensationRatio;

    // The lens on strong slides and high jumps.
    public float FovCloseUpLerpToMax;
    public float FovCloseUpLerpTo0;

    /// <summary>From and to these metres between camera and car …</summary>
    public Vector2 FovCloseUpDisRange;

    /// <summary>… the lens changes by this.</summary>
    public Vector2 FovCloseUpLerpTarget;

    public float FovCloseUpMinDis;

    /// <summary>km/h.</summary>
    public float FovCloseUpMinSpeed;

    public float FovCloseUpMinAngle;
    public float FovCloseUpMinHeight;
    public float FovCloseUpMinTime;

    // The lens under nitro.
    public float FOV_N2Acce_Target;
    public float FOV_N2Acce_AddLerp;
    public float FOV_N2Acce_NegLerp;
    public float FOV_N2AcceFallGround_Target;
    public float FOV_N2AcceFallGround_AddLerp;
    public float FOV_N2AcceFallGround_NegLerp;

    /// <summary>The kick of the lens when somebody steps on the throttle at low speed: seconds and height of its swing.</summary>
    public Vector2 FovSlowThrottle_Extremum = new(0.5f, 20);

    public float FovSlowThrottle_IntersectionSlope = 1;

    /// <summary>From and to this speed, m/s …</summary>
    public Vector2 FovSlowThrottle_Range;

    /// <summary>… this part of the kick is felt.</summary>
    public Vector2 FovSlowThrottle_Target;

    /// <summary>km/h.</summary>
    public float FovSlowThrottle_VelocityMax;
}
