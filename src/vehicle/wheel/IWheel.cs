using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>A wheel as effects, sounds and rules see it, on cars with physics and without.</summary>
public interface IWheel
{
    Transform WheelTransform { get; }

    /// <summary>What the effects take the ground for; they write it, a change is told.</summary>
    GroundType GroundType { get; set; }

    GroundType GroundTypeTemp { get; set; }

    /// <summary>Old ground, new ground.</summary>
    Action<GroundType, GroundType>? OnGroundTypeChanged { get; set; }

    float SizeMultiplier { get; set; }

    float SizeMultiplierTemp { get; set; }

    GroundConfig? GroundConfig { get; set; }

    GroundConfig? GroundConfigTemp { get; set; }

    /// <summary>What really lies under the wheel.</summary>
    GroundConfig CurrentGroundConfig { get; }

    float RPM { get; }

    float Radius { get; }

    float CurrentForwardSlip { get; }

    float CurrentSidewaysSlip { get; }

    /// <summary>1 at the slip with the most grip.</summary>
    float ForwardSlipNormalized { get; }

    float SidewaysSlipNormalized { get; }

    float SlipNormalized { get; }

    /// <summary>0 to 1; rises in ten seconds of slipping.</summary>
    float WheelTemperature { get; }

    /// <summary>It spins or is locked.</summary>
    bool HasForwardSlip { get; }

    bool HasSideSlip { get; }

    WheelHit GetHit { get; }

    /// <summary>The last place on the ground, also in the air.</summary>
    Vector3 HitPoint { get; }

    bool IsGrounded { get; }

    bool IsHandBrakeWheel { get; set; }

    bool InWater { get; set; }

    Transform? WheelViewTrans { get; }

    /// <summary>The tyre of the view that the car wears.</summary>
    Func<Transform?>? WheelViewGetter { get; }

    /// <summary>Beside an untuned tyre.</summary>
    float SeenWidth => (WheelViewTrans.OrNone() ?? WheelViewGetter?.Invoke().OrNone()) is { } view ? MathF.Abs(view.LossyScale.X) : 1;

    /// <summary>Where the tyre is seen.</summary>
    Func<Vector3>? WheelViewPosGetter { get; set; }
}
