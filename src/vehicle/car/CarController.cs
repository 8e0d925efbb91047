using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>A car with an engine, a gearbox, brakes and a driver.</summary>
[CallbackOrder(Step = StepOrder.CarController)]
public partial class CarController : VehicleController
{
    public EngineConfig Engine = new();
    public SteerConfig Steer = new();
    public GearboxConfig Gearbox = new();
    public WheelConfig Wheel = new();

    /// <summary>Degrees that the steering wheel turns at full lock.</summary>
    public float SteerWheelMaxAngle;

    /// <summary>A steering wheel of the car's own; views bring theirs.</summary>
    public Transform? SteerWheel;

    /// <summary>Markers at both ends of the body.</summary>
    public BoxCollider? head;

    public BoxCollider? tail;

    public float SlippingThreshold = 0.01f;

    private bool? _isSelf;

    public event Action<Collider, CarController>? TriggerEnter;

    public event Action<Collider, CarController>? TriggerStay;

    public event Action<Collider, CarController>? TriggerExit;

    /// <summary>Told the steering wheel's turn in every step.</summary>
    public Action<Quaternion>? OnSteerWheelUpdate { get; set; }

    /// <summary>Degrees about its own x axis at rest.</summary>
    public float SteerWheelStartXAngle { get; private set; }

    // SPEED: lists as they are; through an interface every loop over them allocates.
    public List<Wheel> SteeringWheels { get; private set; } = [];

    public List<Wheel> DriveWheels { get; private set; } = [];

    /// <summary>False for computer drivers.</summary>
    public bool _IsSelf => _isSelf ??= GetType() != typeof(AICarController);

    public bool IsAnyTireSlipping
    {
        get
        {
            foreach (Wheel wheel in DriveWheels)
            {
                if (wheel.SlipNormalized > SlippingThreshold)
                {
                    return true;
                }
            }

            return false;
        }
    }

    /// <summary>The part of the car that a point lies nearest to.</summary>
    public ContactAreaEnum GetPositionArea(Vector3 point)
    {
        float toHead = Vector3.Distance(point, head!.Transform.Position);
        float toTail = Vector3.Distance(point, tail!.Transform.Position);
        float toBody = Vector3.Distance(point, Transform.Position);
        return toHead < toTail && toHead < toBody ? ContactAreaEnum.Head
            : toTail < toBody && toTail < toHead ? ContactAreaEnum.Tail
            : ContactAreaEnum.Normal;
    }

    public void SetSteerWheel(Transform? steerWheel)
    {
        SteerWheel = steerWheel;
        if (steerWheel)
        {
            SetSteerWheelAngle(steerWheel.LocalEulerAngles.X);
        }
    }

    public void SetSteerWheelAngle(float angle) => SteerWheelStartXAngle = angle;

    public override void ResettingVehicle(bool changeRotation = true, bool resetRigidbody = true)
    {
        base.ResettingVehicle(changeRotation, resetRigidbody);
        EngineRPM = EngineRPM.Clamp(MinRPM, MaxRPM);
        CurrentGear = CurrentGear.Clamp(-1, MaxGear);
    }

    protected override void SetUpVehicle()
    {
        base.SetUpVehicle();
        CarControl ??= GetComponent<ICarControl>();
        UpdateTransmission();
        SetUpEngine();
        UpdateSteering();
        UpdateWheel();
        SetSteerWheel(SteerWheel);
    }

    protected override void StepVehicleState()
    {
        base.StepVehicleState();
        StepEngine();
        StepTransmission();
        StepBrakeLogic();
        StepSteering();
        StepWheelFriction();
        TurnSteerWheel();
    }

    protected override void HandleTriggerEnter(Collider other)
    {
        base.HandleTriggerEnter(other);
        TriggerEnter?.Invoke(other, this);
    }

    protected override void HandleTriggerStay(Collider other)
    {
        base.HandleTriggerStay(other);
        TriggerStay?.Invoke(other, this);
    }

    protected override void HandleTriggerExit(Collider other)
    {
        base.HandleTriggerExit(other);
        TriggerExit?.Invoke(other, this);
    }

    // What follows from settings and wheels; worked out anew whenever those change.
    protected void UpdateSteering() => SteeringWheels = Wheels.FindAll(static w => w.IsSteeringWheel);

    protected void UpdateTransmission()
    {
        AllGearsRatio = [-Gearbox.ReversGearRatio * Gearbox.MainRatio, 0, .. Gearbox.GearsRatio.Select(ratio => ratio * Gearbox.MainRatio)];
        DriveWheels = Wheels.FindAll(static w => w.DriveWheel);
    }

    protected void UpdateWheel()
    {
        _corners = [FL_Wheel, FR_Wheel, BL_Wheel, BR_Wheel];
        for (int i = 0; i < _corners.Length; i++)
        {
            if (_corners[i] is { } wheel)
            {
                _referenceFriction[i] = new WheelFriction { Forward = wheel.TyreCollider.ForwardFriction, Sideways = wheel.TyreCollider.SidewaysFriction };
            }
        }
    }

    private void TurnSteerWheel()
    {
        if (!SteerWheel && OnSteerWheelUpdate is null)
        {
            return;
        }

        float turn = Steer.MaxSteerAngle == 0 ? 0 : CurrentSteerAngle / Steer.MaxSteerAngle * SteerWheelMaxAngle;
        Quaternion rotation = Rotations.AngleAxis(SteerWheelStartXAngle, Vector3.UnitX) * Rotations.AngleAxis(turn, -Vector3.UnitZ);
        if (SteerWheel)
        {
            SteerWheel.LocalRotation = rotation;
        }

        OnSteerWheelUpdate?.Invoke(rotation);
    }
}
