using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>What a steered turn with the hand brake does to the tyres.</summary>
[ContentRecord]
public sealed class WheelConfig
{
    /// <summary>m/s from which on it does anything.</summary>
    public float WheelFrictionChangeSpeed = 9999;

    public WheelFriction FL_ChangedFriction;
    public WheelFriction FR_ChangedFriction;
    public WheelFriction BL_ChangedFriction;
    public WheelFriction BR_ChangedFriction;

    /// <summary>For files, where both wheels of the rear axle are written once.</summary>
    public WheelFriction Back_ChangedFriction
    {
        set => BL_ChangedFriction = BR_ChangedFriction = value;
    }

    /// <summary>Seconds without the hand brake before the grip may return.</summary>
    public float HandBrakeIntervalTime = 0.3f;

    /// <summary>The grip returns once the rear wheels slide less than this share of their best slip.</summary>
    public float RR_SidewaysSlidingValue = 1;

    public float RL_SidewaysSlidingValue = 1;

    /// <summary>Seconds that the return takes.</summary>
    public float TotalRegressionTime;

    public void Copy(WheelConfig c) => ConfigCopy.Into(this, c);
}
