using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <summary>Makes its object, with all colliders below it, one thing that moves by forces or is moved as a whole.</summary>
public sealed class Body : Component
{
    // The true pose of the object, and the one before the last step: frames show what lies between.
    private Vector3 _position;
    private Quaternion _rotation = Quaternion.Identity;
    private Vector3 _previousPosition;
    private Quaternion _previousRotation = Quaternion.Identity;

    // What the object's node was last seen or set to: anything else means that somebody moved it.
    private Vector3 _shownPosition;
    private Quaternion _shownRotation;

    private Vector3 _askedPosition;
    private Quaternion _askedRotation;

    private Vector3 _givenCentreOfMass;
    private Vector3 _velocity;
    private Vector3 _angularVelocity;
    private Vector3 _force;
    private Vector3 _torque;
    private Vector3 _acceleration;
    private Vector3 _angularAcceleration;
    private Vector3? _targetPosition;
    private Quaternion? _targetRotation;
    private JSymmetricMatrix _inertiaPerMass;
    private bool _hasWeight;
    private bool _isMassStale = true;
    private bool _areLoadsStale = true;

    /// <summary>Kilograms.</summary>
    public float Mass
    {
        get;
        set
        {
            if (field != value && !Refusal.Refuses(value, "mass", this))
            {
                field = MathF.Max(value, 0.001f);
                ApplyMass();
            }
        }
    }
    = 1;

    /// <summary>Share of the velocity lost per second.</summary>
    public float Drag { get; set => SetFinite(ref field, value); }

    /// <summary>Share of the spin lost per second.</summary>
    public float AngularDrag { get; set => SetFinite(ref field, value); } = 0.05f;

    public bool UseGravity { get; set; } = true;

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

    /// <summary>In the object's own axes, without its scale. Setting it switches <see cref="AutomaticCentreOfMass"/> off.</summary>
    public Vector3 CentreOfMass
    {
        get
        {
            RefreshMass();
            return Rigid is null ? _givenCentreOfMass : CentreOfMassInUse;
        }

        set
        {
            if (!Refusal.Refuses(value, "centre of mass", this))
            {
                AutomaticCentreOfMass = false;
                _givenCentreOfMass = value;
                ShiftTo(value);
            }
        }
    }

    /// <summary>Takes the centre of mass from the colliders. Declared after <see cref="CentreOfMass"/>, so that clones end up with the right one.</summary>
    public bool AutomaticCentreOfMass
    {
        get;
        set
        {
            field = value;
            MarkMassChanged();
        }
    }
    = true;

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

    /// <summary>m/s with which overlapping bodies part; kept as a setting.</summary>
    public float MaxDepenetrationVelocity { get; set; } = 10;

    /// <summary>m/s in the world.</summary>
    [Transient]
    public Vector3 Velocity
    {
        get => Rigid is null || IsKinematic ? _velocity : Rigid.Velocity.ToWorld();
        set
        {
            if (IsKinematic || Refusal.Refuses(value, "velocity", this))
            {
                return;
            }

            _velocity = value;
            if (Rigid is not null)
            {
                Rigid.Velocity = value.ToSolver();
            }
        }
    }

    /// <summary>rad/s about the world's axes.</summary>
    [Transient]
    public Vector3 AngularVelocity
    {
        get => Rigid is null || IsKinematic ? _angularVelocity : Rigid.AngularVelocity.ToWorld();
        set
        {
            if (IsKinematic || Refusal.Refuses(value, "angular velocity", this))
            {
                return;
            }

            _angularVelocity = value;
            if (Rigid is not null)
            {
                Rigid.AngularVelocity = value.ToSolver();
            }
        }
    }

    /// <summary>The true position of the object, not the one shown between steps. Setting it is a teleport: velocities stay.</summary>
    [Transient]
    public Vector3 Position
    {
        get
        {
            Simulation.Sync();
            return Rigid is null ? Transform.Position : _position;
        }

        set => SetPose(value, Rotation);
    }

    /// <summary>The true rotation, see <see cref="Position"/>.</summary>
    [Transient]
    public Quaternion Rotation
    {
        get
        {
            Simulation.Sync();
            return Rigid is null ? Transform.Rotation : _rotation;
        }

        set => SetPose(Position, value);
    }

    public Vector3 WorldCentreOfMass => Position + Vector3.Transform(CentreOfMass, Rotation);

    /// <summary>True while the body rests and costs nothing.</summary>
    public bool IsAsleep => Rigid is { IsActive: false };

    /// <summary>None while the object is inactive.</summary>
    internal RigidBody? Rigid { get; private set; }

    internal List<Collider> Colliders { get; } = [];

    internal List<WheelCollider> Wheels { get; } = [];

    /// <summary>The velocity before the last step, which contacts are told of: afterwards the bump is over.</summary>
    internal Vector3 VelocityBefore { get; private set; }

    internal Vector3 TruePosition => _position;

    internal Quaternion TrueRotation => _rotation;

    internal Vector3 CentreOfMassInUse { get; private set; }

    /// <summary>A kinematic body that the last step moved, so that its node has to follow.</summary>
    private bool IsCarried { get; set; }

    /// <summary>Puts the body and its object there at once: velocities stay, nothing is swept or smoothed.</summary>
    public void SetPose(Vector3 position, Quaternion rotation)
    {
        if (Refusal.Refuses(position, "position", this) || Refusal.Refuses(rotation, "rotation", this))
        {
            return;
        }

        Transform.SetPose(position, rotation);
        if (Rigid is not null)
        {
            ReadNode();
            _position = _previousPosition = position;
            _rotation = _previousRotation = _shownRotation;
            PlaceRigid();
        }
    }

    /// <summary>The next step carries the body there, pushing what stands in the way.</summary>
    public void MovePosition(Vector3 position)
    {
        if (!Refusal.Refuses(position, "position", this))
        {
            _targetPosition = position;
        }
    }

    /// <summary>The next step turns the body to this rotation.</summary>
    public void MoveRotation(Quaternion rotation)
    {
        if (!Refusal.Refuses(rotation, "rotation", this))
        {
            _targetRotation = Quaternion.Normalize(rotation);
        }
    }

    /// <summary>Pushes at the centre of mass.</summary>
    public void AddForce(Vector3 force, ForceMode mode = ForceMode.Force)
    {
        if (!IsPushed(force))
        {
            return;
        }

        switch (mode)
        {
            case ForceMode.Force:
                _force += force;
                break;
            case ForceMode.Acceleration:
                _acceleration += force;
                break;
            case ForceMode.Impulse:
                Velocity += force / Mass;
                break;
            default:
                Velocity += force;
                break;
        }
    }

    /// <summary>Pushes at a point of the world, which also turns the body.</summary>
    public void AddForceAtPosition(Vector3 force, Vector3 position, ForceMode mode = ForceMode.Force)
    {
        if (!IsPushed(force) || Refusal.Refuses(position, "position", this))
        {
            return;
        }

        Vector3 push = mode is ForceMode.Acceleration or ForceMode.VelocityChange ? force * Mass : force;
        Vector3 torque = Vector3.Cross(position - WorldCentreOfMass, push);
        bool isLasting = mode is ForceMode.Force or ForceMode.Acceleration;
        AddForce(push, isLasting ? ForceMode.Force : ForceMode.Impulse);
        AddTorque(torque, isLasting ? ForceMode.Force : ForceMode.Impulse);
    }

    /// <summary>Turns the body about the world's axes.</summary>
    public void AddTorque(Vector3 torque, ForceMode mode = ForceMode.Force)
    {
        if (!IsPushed(torque))
        {
            return;
        }

        switch (mode)
        {
            case ForceMode.Force:
                _torque += torque;
                break;
            case ForceMode.Acceleration:
                _angularAcceleration += torque;
                break;
            case ForceMode.Impulse:
                RefreshMass();
                AngularVelocity += JVector.Transform(torque.ToSolver(), Rigid!.Data.InverseInertiaWorld).ToWorld();
                break;
            default:
                AngularVelocity += torque;
                break;
        }
    }

    /// <summary>The velocity of the body's material at a point of the world.</summary>
    public Vector3 PointVelocity(Vector3 point) => Velocity + Vector3.Cross(AngularVelocity, point - WorldCentreOfMass);

    /// <summary>Takes inertia, and an automatic centre of mass, from the colliders that are on now. Colliders added later change neither.</summary>
    public void ResetInertia()
    {
        Simulation.Sync();
        _hasWeight = false;
        foreach (Collider collider in Colliders)
        {
            collider.HasWeight = !collider.IsTrigger;
            _hasWeight |= collider.HasWeight;
        }

        _isMassStale = true;
        RefreshMass();
    }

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
        CentreOfMassInUse = default;
        if (!AutomaticCentreOfMass)
        {
            ShiftTo(_givenCentreOfMass);
        }

        ApplyMass();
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

    /// <summary>Its node moved: by the last step, or by somebody who wants the body there.</summary>
    internal void FollowNode()
    {
        bool isMoved = Transform.Position != _shownPosition;
        bool isTurned = Transform.Rotation != _shownRotation;
        if (!isMoved && !isTurned)
        {
            return;
        }

        if (Refusal.Refuses(Transform.Position, "position", this) || Refusal.Refuses(Transform.Rotation, "rotation", this))
        {
            Show(_position, _rotation);
            return;
        }

        ReadNode();

        // One that is only turned between steps must not fall back to where it is drawn.
        if (isMoved)
        {
            _position = _previousPosition = _shownPosition;
        }

        if (isTurned)
        {
            _rotation = _previousRotation = _shownRotation;
        }

        PlaceRigid();
    }

    /// <summary>Frames see the body between its last two poses.</summary>
    internal void ShowBetweenSteps(float blend)
    {
        if (_previousPosition == _position && _previousRotation == _rotation)
        {
            // A blend of two equal poses is a hair off.
            ShowTruth();
        }
        else if (!IsKinematic || IsCarried)
        {
            Show(Vector3.Lerp(_previousPosition, _position, blend), Quaternion.Slerp(_previousRotation, _rotation, blend));
        }
    }

    internal void ShowTruth()
    {
        if (!IsKinematic || IsCarried)
        {
            Show(_position, _rotation);
        }
    }

    internal void BeginStep(float seconds)
    {
        RefreshMass();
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

    /// <summary>Inside the solver, so that forces and gravity act in the very step, even when the body just turned dynamic.</summary>
    internal void ApplyForces(float seconds)
    {
        if (IsKinematic || !Rigid!.IsActive)
        {
            return;
        }

        ref RigidBodyData data = ref Rigid.Data;
        Vector3 acceleration = _acceleration + (_force / Mass) + (UseGravity ? PhysicsWorld.Gravity : default);
        data.Velocity += (acceleration * seconds).ToSolver();
        data.AngularVelocity += (JVector.Transform(_torque.ToSolver(), data.InverseInertiaWorld) + _angularAcceleration.ToSolver()) * seconds;
    }

    internal void EndStep(float seconds)
    {
        ClearForces();
        RigidBody rigid = Rigid!;
        if (IsKinematic)
        {
            if (IsCarried)
            {
                // The solver arrives within a millimetre; placing it exactly would throw its contacts away.
                rigid.Velocity = rigid.AngularVelocity = JVector.Zero;
                _position = _targetPosition ?? _position;
                _rotation = _targetRotation ?? _rotation;
                foreach (Collider collider in Colliders)
                {
                    collider.FollowBody();
                }
            }
        }
        else if (rigid.IsActive)
        {
            Quaternion rotation = rigid.Orientation.ToWorld();
            Vector3 position = rigid.Position.ToWorld() - Vector3.Transform(CentreOfMassInUse, rotation);
            if (Refusal.Refuses(position, "result", this) || Refusal.Refuses(rotation, "result", this) || !Velocity.IsFinite())
            {
                rigid.Velocity = rigid.AngularVelocity = JVector.Zero;
                PlaceRigid();
            }
            else
            {
                _position = position;
                _rotation = rotation;
                foreach (Collider collider in Colliders)
                {
                    collider.FollowBody();
                }
            }

            foreach (WheelCollider wheel in Wheels)
            {
                wheel.EndStep(seconds);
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

    /// <summary>The first solid colliders give the body its weight; later ones ride along.</summary>
    internal void OnWeightAdded(Collider collider)
    {
        if (!_hasWeight)
        {
            collider.HasWeight = true;
            _isMassStale = true;
        }
    }

    internal void MarkMassChanged() => _isMassStale = true;

    private void RefreshMass()
    {
        if (!_isMassStale || Rigid is null)
        {
            return;
        }

        _isMassStale = false;
        JSymmetricMatrix inertia = default;
        JVector centre = default;
        float mass = 0;
        foreach (Collider collider in Colliders)
        {
            if (collider is { HasWeight: true, Shape: { } shape })
            {
                shape.CalculateMassInertia(out JSymmetricMatrix part, out JVector partCentre, out float partMass);
                inertia += part;
                centre += partCentre * partMass;
                mass += partMass;
            }
        }

        if (mass <= 0)
        {
            // Nothing to go by yet: a ball of half a metre.
            const float ball = 0.1f;
            _inertiaPerMass = new JSymmetricMatrix(ball, 0, 0, ball, 0, ball);
            ApplyMass();
            return;
        }

        _hasWeight = true;
        centre *= 1 / mass;
        JVector c = centre;

        // Shapes tell their inertia about the solver's origin; the body turns about the centre of its material.
        JSymmetricMatrix shift = new((c.Y * c.Y) + (c.Z * c.Z), -c.X * c.Y, -c.X * c.Z, (c.X * c.X) + (c.Z * c.Z), -c.Y * c.Z, (c.X * c.X) + (c.Y * c.Y));
        _inertiaPerMass = (inertia * (1 / mass)) - shift;
        ApplyMass();
        if (AutomaticCentreOfMass)
        {
            ShiftTo(CentreOfMassInUse + centre.ToWorld());
        }
    }

    private void ApplyMass()
    {
        _areLoadsStale = true;
        if (Rigid is not null && _inertiaPerMass.M11 > 0)
        {
            Rigid.SetMassInertia(_inertiaPerMass * Mass, Mass, false);
        }
    }

    private void ShiftTo(Vector3 centreOfMass)
    {
        _areLoadsStale = true;
        if (Rigid is null || centreOfMass == CentreOfMassInUse)
        {
            return;
        }

        CentreOfMassInUse = centreOfMass;
        foreach (Collider collider in Colliders)
        {
            collider.Shape?.ShiftBy(centreOfMass);
        }

        PlaceRigid();
    }

    private void Carry(float seconds)
    {
        IsCarried = _targetPosition is not null || _targetRotation is not null;
        _velocity = _angularVelocity = default;
        if (!IsCarried)
        {
            return;
        }

        Quaternion rotation = _targetRotation ?? _rotation;
        Vector3 centre = (_targetPosition ?? _position) + Vector3.Transform(CentreOfMassInUse, rotation);
        _velocity = (centre - Rigid!.Position.ToWorld()) / seconds;
        Quaternion turn = rotation * Quaternion.Conjugate(Rigid.Orientation.ToWorld());
        turn = turn.W < 0 ? -turn : turn;
        Vector3 axis = new(turn.X, turn.Y, turn.Z);
        float sine = axis.Length();
        _angularVelocity = sine < 1e-6f ? default : axis * (2 * MathF.Atan2(sine, turn.W) / sine / seconds);
        Rigid.Velocity = _velocity.ToSolver();
        Rigid.AngularVelocity = _angularVelocity.ToSolver();
    }

    private void PlaceRigid()
    {
        Rigid!.Orientation = _rotation.ToSolver();
        Rigid.Position = (_position + Vector3.Transform(CentreOfMassInUse, _rotation)).ToSolver();
        foreach (Collider collider in Colliders)
        {
            collider.FollowBody();
        }
    }

    private void Show(Vector3 position, Quaternion rotation)
    {
        // A body at rest must not seem to move: whoever follows the node would work for nothing.
        if (position != _askedPosition || rotation != _askedRotation || Transform.Position != _shownPosition || Transform.Rotation != _shownRotation)
        {
            Transform.SetPose(position, rotation);
            ReadNode();
            _askedPosition = position;
            _askedRotation = rotation;
        }
    }

    private void ReadNode()
    {
        _shownPosition = Transform.Position;
        _shownRotation = Transform.Rotation;
    }

    private void ClearForces() => _force = _torque = _acceleration = _angularAcceleration = default;

    private bool IsPushed(Vector3 force) => Rigid is not null && !IsKinematic && !Refusal.Refuses(force, "force", this);

    private void SetFinite(ref float field, float value)
    {
        if (!Refusal.Refuses(value, "drag", this))
        {
            field = value;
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
