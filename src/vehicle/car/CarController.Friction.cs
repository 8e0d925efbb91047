using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <content>A steered pull at the hand brake makes the tyres slick, until the slide is over.</content>
public partial class CarController
{
    private readonly WheelFriction[] _referenceFriction = new WheelFriction[4];

    /// <summary>Front left, front right, back left, back right.</summary>
    private Wheel?[] _corners = [];

    private bool _wasHandBrake;
    private bool _isWaitingForGrip;
    private float _waitedForGrip;
    private bool _isGripReturning;
    private float _returnTimer;

    /// <summary>The tyres are slick or on their way back.</summary>
    public bool IsFrictionChanged { get; private set; }

    /// <summary>Gives the tyres their grip back over the tuned time.</summary>
    public void StartRegression() => (_isGripReturning, _returnTimer) = (true, 0);

    public void FinishRegression() => (_isGripReturning, _returnTimer) = (false, 0);

    protected virtual void StepWheelFriction()
    {
        bool isPulled = InHandBrake;
        if (isPulled && VehicleIsGrounded && CurrentSpeed >= Wheel.WheelFrictionChangeSpeed && MathF.Abs(HorizontalControl) > 0.01f)
        {
            ChangeFriction(0, Wheel.FL_ChangedFriction);
            ChangeFriction(1, Wheel.FR_ChangedFriction);
            ChangeFriction(2, Wheel.BL_ChangedFriction);
            ChangeFriction(3, Wheel.BR_ChangedFriction);
            IsFrictionChanged = true;
            _isWaitingForGrip = false;
            _waitedForGrip = 0;
            FinishRegression();
        }

        _isWaitingForGrip |= _wasHandBrake && !isPulled;
        _wasHandBrake = isPulled;
        _waitedForGrip += _isWaitingForGrip ? Clock.FixedStep : 0;
        if (_waitedForGrip > Wheel.HandBrakeIntervalTime
            && BR_Wheel!.SidewaysSlipNormalized < Wheel.RR_SidewaysSlidingValue && BL_Wheel!.SidewaysSlipNormalized < Wheel.RL_SidewaysSlidingValue)
        {
            _isWaitingForGrip = false;
            _waitedForGrip = 0;
            StartRegression();
        }

        if (_isGripReturning)
        {
            ReturnFriction();
        }
    }

    private void ChangeFriction(int corner, in WheelFriction change)
    {
        WheelCollider tyre = _corners[corner]!.TyreCollider;
        tyre.ForwardFriction = FrictionCurve.Return(tyre.ForwardFriction, change.Forward);
        tyre.SidewaysFriction = FrictionCurve.Return(tyre.SidewaysFriction, change.Sideways);
    }

    private void ReturnFriction()
    {
        float before = _returnTimer;
        _returnTimer += Clock.DeltaTime;
        for (int i = 0; i < _corners.Length; i++)
        {
            WheelCollider tyre = _corners[i]!.TyreCollider;
            tyre.ForwardFriction = Back(tyre.ForwardFriction, _referenceFriction[i].Forward);
            tyre.SidewaysFriction = Back(tyre.SidewaysFriction, _referenceFriction[i].Sideways);
        }

        if (_returnTimer >= Wheel.TotalRegressionTime)
        {
            FinishRegression();
            IsFrictionChanged = false;
        }

        // The stiffness belongs to the ground, which the wheel reads anew in every step.
        FrictionCurve Back(in FrictionCurve now, in FrictionCurve reference) =>
            FrictionCurve.Return(now, reference, Wheel.TotalRegressionTime, _returnTimer, before) with { Stiffness = now.Stiffness };
    }
}
