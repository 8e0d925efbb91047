using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>Told when a car comes down, with the seconds that it flew.</summary>
public delegate void OnVehicleGroundedDelegate(float airTime);

/// <summary>A car that physics moves, still without an engine: it knows how fast it goes, which way, and whether it touches the ground.</summary>
public partial class VehicleController : SteppedVehicle, ICar
{
    public const float KPHMult = CarMotion.KPHMult;

    /// <summary>The display name.</summary>
    public string VehicleName = "";

    public string OverrideCameraPreset_FreeRoam = "";
    public string OverrideCameraPreset_Other = "";

    /// <summary>A marker whose place is the body's centre of mass.</summary>
    public Transform? COM;

    /// <summary>Named after their corners: FL, FR, BL or RL, BR or RR.</summary>
    public List<Wheel> Wheels = [];

    public float SizeMultiplier = 1;

    /// <summary>m/s² that a roof loses beyond its friction: it ploughs through the ground.</summary>
    private const float Ploughing = 5;

    private CarOutline? _outline;
    private IWheel[]? _iWheels;
    private ICarControl? _carControl;
    private VehicleSFX? _vehicleSFX;
    private VehicleDamageController? _damage;

    /// <summary>At the start of each physics step, with the state of the last one.</summary>
    public new event Action<VehicleController>? OnPhysicsStep;

    /// <summary>A wheel touches the ground again.</summary>
    public event Action? OnVehicleGrounded;

    public event OnVehicleGroundedDelegate? OnGrounded;

    /// <summary>The last wheel left the ground.</summary>
    public event Action? OnLeaveGround;

    /// <summary>The rewind has begun to move the car back.</summary>
    public Action? OnCarRewind { get; set; }

    /// <summary>With the new driver, or none; also when the same is set again.</summary>
    public Action<ICarControl?>? OnCarControlChanged { get; set; }

    public Wheel? FL_Wheel { get; protected set; }

    public Wheel? FR_Wheel { get; protected set; }

    public Wheel? BL_Wheel { get; protected set; }

    public Wheel? BR_Wheel { get; protected set; }

    /// <summary>The one mesh collider of the car.</summary>
    [Transient]
    public MeshCollider? BodyCollider { get; set; }

    /// <summary>The driver's throttle, steering and hand brake count for nothing.</summary>
    [Transient]
    public bool BlockControl { get => field || IsCarried; set; }

    /// <summary>It is being put back on the road. That never frees a car which others hold, nor holds one that they have freed meanwhile.</summary>
    [Transient]
    public bool IsCarried { get; set; }

    /// <summary>Holds all wheels in every step.</summary>
    [Transient]
    public bool ForceHandBrake { get; set; }

    // What the rest of the game sees.
    public bool IsSimulated => false;

    [Transient]
    public bool IsPlayerVehicle { get; set; }

    public string CameraPreset_FreeRoam => OverrideCameraPreset_FreeRoam;

    public string CameraPreset_Other => OverrideCameraPreset_Other;

    public float Size => Outline.Size * SizeMultiplier;

    [Transient]
    public float EngineLoad { get; set; }

    public float CurrentSpeed { get; private set; }

    public float SpeedInHour { get; private set; }

    public float VelocityAngle { get; private set; }

    /// <summary>Of the step before: the steering follows its change.</summary>
    public float PrevVelocityAngle { get; private set; }

    [Transient]
    public Vector3 Velocity { get; set; }

    /// <summary>In the car's axes.</summary>
    public Vector3 LocalVelocity { get; private set; }

    public Vector3 LocalAcceleration { get; private set; }

    public float LocalForwardAcceleration => LocalAcceleration.Z;

    public float LocalForwardVelocity => LocalVelocity.Z;

    /// <summary>Forward or backward, m/s.</summary>
    public float Speed => MathF.Abs(LocalVelocity.Z);

    /// <summary>Negative backward, m/s.</summary>
    public float SpeedSigned => LocalVelocity.Z;

    public float VelocityMagnitude => CurrentSpeed;

    /// <summary>rad/s, in the world's axes.</summary>
    public Vector3 AngularVelocity { get; private set; }

    public float AngularVelocityMagnitude => AngularVelocity.Length();

    [Transient]
    public float CurrentAcceleration { get; set; }

    public int VehicleDirection => CarMotion.Direction(CurrentSpeed, VelocityAngle);

    [Transient]
    public bool VehicleIsGrounded { get; set; }

    [Transient]
    public bool VehicleIsFullyGrounded { get; set; }

    [Transient]
    public bool VehicleIsDrifting { get; set; }

    [Transient]
    public bool InBoost { get; set; }

    public bool VehicleIsVisible => Outline.IsVisible;

    [Transient]
    public float VehicleIsGroundedTime { get; set; }

    /// <summary>Seconds in the air since the last touch-down.</summary>
    public float inAirTime { get; private set; }

    public virtual bool InHandBrake => false;

    [Transient]
    public bool IsBurningTire { get; set; }

    public bool Damaged
    {
        get
        {
            _damage = _damage ? _damage : GetComponent<VehicleDamageController>();
            return _damage && _damage.Damaged;
        }
    }

    [Transient]
    public virtual CarView? CarView { get; set; }

    public Action<CarView?, CarView?>? OnCarViewChanged { get; set; }

    [Transient]
    public VehicleSFX? VehicleSFX
    {
        get => _vehicleSFX ? _vehicleSFX : _vehicleSFX = SceneObject.GetComponentInChildren<VehicleSFX>();
        set => _vehicleSFX = value;
    }

    public SceneObject CarObject => SceneObject;

    public Transform VisualTransform => CarView is { } view && view ? view.Transform : Transform;

    public Transform LogicTransform => Transform;

    [Transient]
    public Body RB { get; set; } = null!;

    public Bounds Bounds => Outline.Bounds;

    public Bounds LocalBounds => Outline.LocalBounds;

    public CarCameraPoses CarCameraPoses { get; set; } = new();

    [Transient]
    public ICarControl? CarControl
    {
        get => _carControl;
        set
        {
            _carControl = value;
            OnCarControlChanged?.Invoke(value);
        }
    }

    public virtual DamageableObject? EngineDamageableObject { get => null; set { } }

    public Action<float>? OnStartEngineAction { get; set; }

    public Action? BackFireAction { get; set; }

    public IReadOnlyList<IWheel> IWheels => _iWheels ??= [.. Wheels];

    public Action<Bounds>? OnColliderBoundsUpdate { get; set; }

    public Action? OnCarParameterAppliedCompleted { get; set; }

    public Func<bool> IsFollowedByFormationCar { get; set; } = static () => false;

    public Func<bool> IsFollowedFromFormationCar { get; set; } = static () => false;

    [Transient]
    public virtual CarParameter? CarParameter { get; set; }

    public virtual CarWheelModify CarWheelModify { get; } = new();

    private protected CarOutline Outline => _outline ??= new CarOutline(Transform);

    public bool IsFullyGrounded() => VehicleIsFullyGrounded;

    public virtual bool InRGear() => false;

    public virtual bool InNGear() => false;

    public virtual void StopEngine()
    {
    }

    public virtual void ApplyCarParameter(CarParameter? parameter)
    {
    }

    public virtual void ApplyWheelModify(CarWheelModify? modify)
    {
    }

    public virtual void ApplyWheelModifyByString(string? modifyData)
    {
    }

    public virtual void ApplyWheelModifyImmediate(CarWheelModify? modify)
    {
    }

    public virtual void ApplyWheelModifyByStringImmediate(string? modifyData)
    {
    }

    protected sealed override void OnCreated() => SetUpVehicle();

    /// <summary>Once, when the car is made.</summary>
    protected virtual void SetUpVehicle()
    {
        CarCameraPoses.SetCar(this);
        BodyCollider = SceneObject.GetComponentInChildren<MeshCollider>(includeInactive: true);
        RefreshCenterOfMass();
        Corners<Wheel> corners = new(Wheels);
        (FL_Wheel, FR_Wheel, BL_Wheel, BR_Wheel) = (corners.FrontLeft, corners.FrontRight, corners.BackLeft, corners.BackRight);
        Outline.Measure(SceneObject.GetComponentsInChildren<Engine.Picture.MeshRenderer>());
    }

    protected void RefreshCenterOfMass()
    {
        RB = GetComponent<Body>()!;
        if (COM)
        {
            RB.CentreOfMass = COM.LocalPosition;
        }
    }

    protected override void StepVehicleState()
    {
        OnPhysicsStep?.Invoke(this);
        Estimate();
        StepWheelFlags();
        if (!VehicleIsGrounded && ColliderIsGrounded && Transform.Up.Y < 0)
        {
            RB.Velocity = Vectors.MoveTowards(RB.Velocity, default, Ploughing * Clock.FixedStep);
        }

        if (ForceHandBrake)
        {
            foreach (Wheel wheel in Wheels)
            {
                wheel.ForceHandBrake();
            }
        }

        CarMotion.TellCamera(CarCameraPoses, Velocity, VisualTransform);
    }

    private void Estimate()
    {
        Vector3 velocity = RB.Velocity;
        Vector3 before = LocalVelocity;
        PrevVelocityAngle = VelocityAngle;
        Velocity = velocity;
        CurrentSpeed = velocity.Length();
        SpeedInHour = CurrentSpeed * KPHMult;
        LocalVelocity = Vector3.Transform(velocity, Quaternion.Conjugate(Transform.Rotation));
        LocalAcceleration = (LocalVelocity - before) / Clock.FixedStep;
        AngularVelocity = RB.AngularVelocity;
        VelocityAngle = CarMotion.VelocityAngle(LocalVelocity);
    }

    private void StepWheelFlags()
    {
        bool wasGrounded = VehicleIsGrounded;
        bool isGrounded = false;
        VehicleIsDrifting = false;
        VehicleIsFullyGrounded = true;
        foreach (Wheel wheel in Wheels)
        {
            isGrounded |= wheel.IsGrounded;
            VehicleIsFullyGrounded &= wheel.IsGrounded;
            VehicleIsDrifting |= wheel.HasSideSlip;
        }

        VehicleIsGrounded = isGrounded;
        VehicleIsGroundedTime = isGrounded ? 0 : VehicleIsGroundedTime + Clock.FixedStep;
        if (isGrounded && !wasGrounded)
        {
            OnVehicleGrounded?.Invoke();
            OnGrounded?.Invoke(inAirTime);
            inAirTime = 0;
        }
        else if (!isGrounded)
        {
            inAirTime += Clock.FixedStep;
            if (wasGrounded)
            {
                OnLeaveGround?.Invoke();
            }
        }
    }
}
