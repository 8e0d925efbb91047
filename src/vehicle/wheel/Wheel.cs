using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>A wheel of a car with physics: takes its grip from the ground under it, ramps its brake and holds the body level.</summary>
[CallbackOrder(Step = StepOrder.Wheels)]
public sealed partial class Wheel : SteppedPart, IWheel
{
    private const float TemperatureChangeSpeed = 0.1f;

    /// <summary>Share of the missing brake torque that comes per second.</summary>
    private const float BrakeSpeed = 2;

    /// <summary>What a spinning or locked tyre has left for the sides.</summary>
    private const float LeastSideGrip = 0.3f;

    public WheelType WheelType;

    /// <summary>Share of the car's steering angle; 0 for a wheel that does not steer.</summary>
    public float SteerPercent;

    public bool DriveWheel;

    /// <summary>N·m.</summary>
    public float MaxBrakeTorque;

    /// <summary>Share of it that the hand brake applies.</summary>
    public float HandBrakeRatio;

    public bool HandBrakeWheel;

    public float AntiRollBar;
    public float AntiRollBarInAir;

    /// <summary>On the other side of the axle.</summary>
    public Wheel? AntiRollWheel;

    /// <summary>World height of the water around the wheel; 0 for none.</summary>
    public float waterHeight;

    public WheelParam WheelParamData;

    private WheelCollider? _tyre;
    private GroundConfig? _ground;
    private WheelType _groundFor;
    private float? _ownForwardStiffness;
    private float? _ownSidewaysStiffness;
    private WheelHit _hit;
    private float _brakeTorque;
    private float _antiRoll;

    /// <summary>At the end of each physics step.</summary>
    public new event Action? OnPhysicsStep;

    /// <summary>In each step on the ground.</summary>
    public event Action<WheelHit>? OnHit;

    public Action<GroundType, GroundType>? OnGroundTypeChanged { get; set; }

    public VehicleController Vehicle { get; private set; } = null!;

    /// <summary>Spring and tyre of the engine.</summary>
    public WheelCollider TyreCollider => _tyre ??= GetComponent<WheelCollider>()!;

    public Transform WheelTransform => Transform;

    public Vector3 Position { get; private set; }

    public Quaternion Rotation { get; private set; }

    /// <summary>The hub in the object's axes.</summary>
    public Vector3 LocalPosition { get; private set; }

    public Vector3 LocalPositionAtCreation { get; private set; }

    public bool IsSteeringWheel => !MathEx.NearlyEqual(SteerPercent, 0);

    [Transient]
    public GroundType GroundType
    {
        get;
        set
        {
            if (field != value)
            {
                GroundType old = field;
                field = value;
                OnGroundTypeChanged?.Invoke(old, value);
            }
        }
    }

    [Transient]
    public GroundType GroundTypeTemp { get; set; }

    [Transient]
    public float SizeMultiplier { get; set; }

    [Transient]
    public float SizeMultiplierTemp { get; set; }

    [Transient]
    public GroundConfig? GroundConfig { get; set; }

    [Transient]
    public GroundConfig? GroundConfigTemp { get; set; }

    public GroundConfig CurrentGroundConfig =>
        InWater ? GroundDetection.GetGroundConfig(GroundType.Water10) : _ground ?? GroundDetection.GetDefaultGroundConfig;

    public float RPM => TyreCollider.Rpm;

    public float Radius => TyreCollider.Radius;

    public float Diameter => 2 * Radius;

    public float CurrentForwardSlip { get; private set; }

    public float CurrentSidewaysSlip { get; private set; }

    public float ForwardSlipNormalized { get; private set; }

    public float SidewaysSlipNormalized { get; private set; }

    public float SlipNormalized { get; private set; }

    public float WheelTemperature { get; private set; }

    public bool HasForwardSlip => CurrentForwardSlip > TyreCollider.ForwardFriction.AsymptoteSlip;

    public bool HasSideSlip => CurrentSidewaysSlip > TyreCollider.SidewaysFriction.AsymptoteSlip;

    public WheelHit GetHit => _hit;

    public Vector3 HitPoint { get; private set; }

    /// <summary>At the last step.</summary>
    public bool Hitting { get; private set; }

    public bool IsGrounded => TyreCollider.IsGrounded;

    [Transient]
    public bool IsHandBrakeWheel
    {
        get => HandBrakeWheel;
        set => HandBrakeWheel = value;
    }

    [Transient]
    public bool InWater { get; set; }

    public Func<Vector3>? WheelViewPosGetter { get; set; }

    /// <summary>0 fully extended, 1 fully compressed.</summary>
    public float SuspensionPos { get; private set; }

    public float PrevSuspensionPos { get; private set; }

    public float SuspensionPosDiff { get; private set; }

    /// <summary>The grip of this tyre on the ground below.</summary>
    public SurfaceParam SurfaceParamData { get; private set; }

    public CarDownParm CarDownParmData { get; private set; }

    public Vector2 VirationPower { get; private set; }

    public Vector2 VirationDensity { get; private set; }

    public bool IsViration { get; private set; }

    /// <summary>Metres by which the spring is pressed beyond its rest.</summary>
    public float GetSuspensionCompress =>
        (TyreCollider.SuspensionSpring.TargetPosition * TyreCollider.SuspensionDistance) - TyreCollider.Centre.Y - LocalPosition.Y;

    /// <summary>World height of the tyre's lowest point.</summary>
    public float GetPosY
    {
        get
        {
            // Of a wheel that lies on its side nothing hangs below the hub.
            float lean = Transform.Right.Y;
            float upright = MathF.Sqrt(MathF.Max(0, 1 - (lean * lean)));
            return Transform.TransformPoint(LocalPosition).Y - (upright * (Radius + GetSuspensionCompress));
        }
    }

    /// <summary>The solver needs no sub-steps; the values are kept for those who read them.</summary>
    public static void ConfigureVehicleSubsteps(WheelCollider collider) => collider.ConfigureSubsteps(40, 100, 20);

    /// <summary>N·m, for driven wheels unless forced.</summary>
    public void SetMotorTorque(float motorTorque, bool forceSetTorque = false)
    {
        if (forceSetTorque || DriveWheel)
        {
            TyreCollider.MotorTorque = motorTorque;
        }
    }

    /// <summary>Degrees of the car; the wheel takes its share.</summary>
    public void SetSteerAngle(float steerAngle)
    {
        if (IsSteeringWheel)
        {
            TyreCollider.SteerAngle = SteerPercent * steerAngle;
        }
    }

    /// <summary>Share of the full brake, 0 to 1.</summary>
    public void SetBrakeTorque(float brakeTorque) => _brakeTorque = MaxBrakeTorque * brakeTorque;

    public void SetHandBrake(bool handBrake) => _brakeTorque = HandBrakeWheel && handBrake ? MaxBrakeTorque * HandBrakeRatio : 0;

    /// <summary>The full brake at once.</summary>
    public void ForceHandBrake() => TyreCollider.BrakeTorque = MaxBrakeTorque;

    /// <summary>The tyre got other curves: their own stiffness counts from now on.</summary>
    internal void ForgetStiffness() => _ownForwardStiffness = _ownSidewaysStiffness = null;

    protected override void OnCreated()
    {
        if (SceneObject.GetComponentInParent<VehicleController>(includeInactive: true) is not { } vehicle)
        {
            Kernel.Log.Error("[Wheel] Parents without CarController");
            Destroy(this);
            return;
        }

        Vehicle = vehicle;
        base.OnCreated();
        ConfigureVehicleSubsteps(TyreCollider);
        LocalPositionAtCreation = Transform.LocalPosition;
        InitDamageObject();
        SetWheelView(WheelView);
        vehicle.AfterResetVehicleAction += ForgetSlips;
    }

    protected override void OnDestroyed()
    {
        if (Vehicle is { } vehicle)
        {
            vehicle.AfterResetVehicleAction -= ForgetSlips;
        }
    }

    protected override void StepPart()
    {
        WheelCollider tyre = TyreCollider;
        tyre.GetWorldPose(out Vector3 position, out Quaternion rotation);
        (Position, Rotation) = (position, rotation);
        LocalPosition = Transform.InverseTransformPoint(position);
        Hitting = tyre.GetGroundHit(out _hit);
        if (Hitting)
        {
            ReadGround(tyre);
        }
        else
        {
            CurrentForwardSlip = CurrentSidewaysSlip = ForwardSlipNormalized = SidewaysSlipNormalized = SlipNormalized = 0;
            SuspensionPos = PrevSuspensionPos = SuspensionPosDiff = 0;
            UseGround(GroundDetection.GetDefaultGroundConfig);
        }

        float heat = Hitting && (HasForwardSlip || HasSideSlip) ? 1 : 0;
        WheelTemperature = MathEx.MoveTowards(WheelTemperature, heat, TemperatureChangeSpeed * Clock.FixedStep);
        SetStiffness(tyre);
        float brake = tyre.BrakeTorque;
        tyre.BrakeTorque = _brakeTorque > brake ? brake + ((_brakeTorque - brake) * (BrakeSpeed * Clock.FixedStep).Clamp()) : _brakeTorque;
        HoldLevel();
        OnPhysicsStep?.Invoke();
    }

    private void ReadGround(WheelCollider tyre)
    {
        OnHit?.Invoke(_hit);
        HitPoint = _hit.Point;
        CurrentForwardSlip = (CurrentForwardSlip + MathF.Abs(_hit.ForwardSlip)) / 2;
        CurrentSidewaysSlip = (CurrentSidewaysSlip + MathF.Abs(_hit.SidewaysSlip)) / 2;
        ForwardSlipNormalized = CurrentForwardSlip / tyre.ForwardFriction.ExtremumSlip;
        SidewaysSlipNormalized = CurrentSidewaysSlip / tyre.SidewaysFriction.ExtremumSlip;
        SlipNormalized = MathF.Max(ForwardSlipNormalized, SidewaysSlipNormalized);
        IGroundEntity? entity = GroundDetection.GetGroundEntity(_hit.Collider!.SceneObject);
        UseGround(entity ? entity.GetGroundConfig(_hit.Point) : GroundDetection.GetDefaultGroundConfig);
        PrevSuspensionPos = SuspensionPos;
        float travel = tyre.SuspensionDistance;
        SuspensionPos = travel == 0 ? 0 : (1 - ((tyre.Centre.Y - LocalPosition.Y) / travel)).Clamp();
        SuspensionPosDiff = SuspensionPos - PrevSuspensionPos;
    }

    private void UseGround(GroundConfig ground)
    {
        if (ReferenceEquals(ground, _ground) && _groundFor == WheelType)
        {
            return;
        }

        (_ground, _groundFor) = (ground, WheelType);
        ground.TryGetWheelStiffnessData(WheelType, out GroundConfig.StiffnessPair found, out CarDownParm down);
        SurfaceParamData = found.SurfaceParamData;
        CarDownParmData = down;
        (VirationPower, VirationDensity, IsViration) = (found.VirationPower, found.VirationDensity, found.IsViration);
    }

    private void SetStiffness(WheelCollider tyre)
    {
        Vector2YX grip = waterHeight > 0 ? SurfaceParamData.WaterStiffness : SurfaceParamData.Stiffness;
        FrictionCurve forward = tyre.ForwardFriction;
        _ownForwardStiffness ??= forward.Stiffness;
        forward.Stiffness = _ownForwardStiffness.Value * grip.forward;
        tyre.ForwardFriction = forward;

        FrictionCurve sideways = tyre.SidewaysFriction;
        _ownSidewaysStiffness ??= sideways.Stiffness;
        float left = LeastSideGrip + ((1 - LeastSideGrip) * (2 - ForwardSlipNormalized).Clamp());
        sideways.Stiffness = _ownSidewaysStiffness.Value * grip.sideways * left;
        tyre.SidewaysFriction = sideways;
    }

    /// <summary>The side that is pressed down more is pushed up, the other pulled down by its own wheel.</summary>
    private void HoldLevel()
    {
        if (AntiRollWheel is not { } partner || !partner)
        {
            return;
        }

        _antiRoll = SuspensionPos - partner.SuspensionPos;
        float force = (Hitting ? AntiRollBar : AntiRollBarInAir) * _antiRoll * 3 * Vehicle.RB.Mass;
        if (force != 0)
        {
            Vehicle.RB.AddForceAtPosition(Transform.Up * force, Transform.Position);
        }
    }

    private void ForgetSlips()
    {
        CurrentForwardSlip = CurrentSidewaysSlip = SlipNormalized = 0;
        UseGround(GroundDetection.GetDefaultGroundConfig);
    }
}
