using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <summary>Makes its object, with all colliders below it, one thing that moves by forces or is moved as a whole.</summary>
public sealed partial class Body : Component
{
    private bool _areLoadsStale = true;

    /// <summary>Moved by its owner only: pushes others, is pushed by nothing. Switching it on stops the body.</summary>
    public bool IsKinematic
    {
        get;
        set
        {
            if (field == value)
            {
                return;
            }

            field = value;
            _velocity = _angularVelocity = default;
            ClearForces();
            if (Rigid is null)
            {
                return;
            }

            // Before the first frame after the switch the node may still lag behind the truth.
            IsCarried = true;
            if (value)
            {
                Rigid.Velocity = Rigid.AngularVelocity = JVector.Zero;
            }

            Rigid.MotionType = value ? MotionType.Kinematic : MotionType.Dynamic;
        }
    }

    /// <summary>A bit for each layer this body passes through.</summary>
    public int ExcludedLayers
    {
        get;
        set
        {
            if (field != value)
            {
                field = value;
                LayerTable.MarkChanged();
            }
        }
    }

    /// <summary>Kinematic bodies report no contacts with static colliders; with this set they report enter and exit.</summary>
    public bool ReportsStaticContacts { get; set; }

    public CollisionDetection CollisionDetection { get; set; }

    public BodyInterpolation Interpolation { get; set; }

    /// <summary>How hard the hull clings to what it scrapes along. The rougher of the two decides.</summary>
    public float Friction
    {
        get;
        set
        {
            field = value;
            Rigid?.Friction = value;
        }
    } = Simulation.Friction;

    /// <summary>Two such bodies push each other sideways only. Noses of cars are wedges: without it a hard hit throws one over the other.</summary>
    public bool PushesSideways { get; set; }

    /// <summary>m/s with which overlapping bodies part; kept as a setting.</summary>
    public float MaxDepenetrationVelocity { get; set; } = 10;

    /// <summary>True while the body rests and costs nothing.</summary>
    public bool IsAsleep => Rigid is { IsActive: false };

    /// <summary>None while the object is inactive.</summary>
    internal RigidBody? Rigid { get; private set; }

    internal List<Collider> Colliders { get; } = [];

    internal List<WheelCollider> Wheels { get; } = [];

    public void Sleep()
    {
        if (Rigid is not null && !IsKinematic)
        {
            Velocity = AngularVelocity = default;
            Rigid.SetActivationState(false);
        }
    }

    public void Wake() => Rigid?.SetActivationState(true);

    protected override void OnEnabled()
    {
        PhysicsNode.Of(SceneObject).Body = this;
        ReadNode();
        if (!_shownPosition.IsFinite())
        {
            _shownPosition = default;
        }

        _position = _previousPosition = _shownPosition;
        _rotation = _previousRotation = _shownRotation;
        Rigid = Simulation.CreateRigid(IsKinematic ? MotionType.Kinematic : MotionType.Dynamic, _position, _rotation);
        Rigid.EnableCcd = true;
        Rigid.Friction = Friction;
        CentreOfMassInUse = default;
        if (!AutomaticCentreOfMass)
        {
            ShiftTo(_givenCentreOfMass);
        }

        ApplyMass();
        MarkMassChanged();
        if (!IsKinematic)
        {
            Rigid.Velocity = _velocity.ToSolver();
            Rigid.AngularVelocity = _angularVelocity.ToSolver();
        }

        Simulation.Bodies.Add(this);
        QueueParts(SceneObject);
    }

    protected override void OnDisabled()
    {
        PhysicsNode.Of(SceneObject).Body = null;
        while (Colliders.Count > 0)
        {
            Collider collider = Colliders[^1];
            collider.TakeOut();
            collider.QueuePlacement();
        }

        while (Wheels.Count > 0)
        {
            WheelCollider wheel = Wheels[^1];
            wheel.TakeOut();
            wheel.QueuePlacement();
        }

        Simulation.Bodies.Remove(this);
        Simulation.RemoveRigid(Rigid!);
        Rigid = null;
        _velocity = _angularVelocity = default;
        _targetPosition = null;
        _targetRotation = null;
        ClearForces();
    }

    internal void BeginStep(float seconds)
    {
        SettleWeight();
        _previousPosition = _position;
        _previousRotation = _rotation;
        RigidBody rigid = Rigid!;
        if (IsKinematic)
        {
            Carry(seconds);
        }
        else
        {
            if (_targetPosition is not null || _targetRotation is not null)
            {
                _position = _targetPosition ?? _position;
                _rotation = _targetRotation ?? _rotation;
                PlaceRigid();
            }

            (float, float) damping = (Math.Clamp(Drag * seconds, 0, 1), Math.Clamp(AngularDrag * seconds, 0, 1));
            if (rigid.Damping != damping)
            {
                rigid.Damping = damping;
            }

            if (_force != default || _torque != default || _acceleration != default || _angularAcceleration != default)
            {
                rigid.SetActivationState(true);
            }
        }

        VelocityBefore = Velocity;
        if (_areLoadsStale && Wheels.Count > 0)
        {
            WheelLoads.Share(this);
            _areLoadsStale = false;
        }

        foreach (WheelCollider wheel in Wheels)
        {
            wheel.BeginStep(seconds);
        }
    }

    internal void EndStep(float seconds)
    {
        if (IsKinematic)
        {
            if (IsCarried)
            {
                Arrive();
            }
        }
        else if (Rigid!.IsActive)
        {
            bool isSound = TakeResult();
            foreach (WheelCollider wheel in Wheels)
            {
                if (isSound)
                {
                    wheel.EndStep(seconds);
                }
                else
                {
                    wheel.Stop();
                }
            }
        }

        _targetPosition = null;
        _targetRotation = null;
    }

    internal void AddWheel(WheelCollider wheel)
    {
        Wheels.Add(wheel);
        _areLoadsStale = true;

        // The solver would let a parked car sleep and then ignore its wheels.
        Rigid!.DeactivationTime = TimeSpan.MaxValue;
        Rigid.SetActivationState(true);
    }

    internal void RemoveWheel(WheelCollider wheel)
    {
        Wheels.Remove(wheel);
        _areLoadsStale = true;
        if (Wheels.Count == 0 && Rigid is not null)
        {
            Rigid.DeactivationTime = TimeSpan.FromSeconds(1);
        }
    }

    /// <summary>Colliders and wheels below may have belonged to a body further up, or to none.</summary>
    private static void QueueParts(SceneObject at)
    {
        foreach (Component component in at.Components)
        {
            if (component is BodyPart part)
            {
                part.QueuePlacement();
            }
        }

        for (int i = 0; i < at.Transform.ChildCount; i++)
        {
            QueueParts(at.Transform.GetChild(i).SceneObject);
        }
    }
}
