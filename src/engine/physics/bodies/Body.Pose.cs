using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Physics;

/// <content>Where a body truly is, where frames show it, and how it is put elsewhere.</content>
public sealed partial class Body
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

    // Where the next step is to carry the body.
    private Vector3? _targetPosition;
    private Quaternion? _targetRotation;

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

    internal Vector3 TruePosition => _position;

    internal Quaternion TrueRotation => _rotation;

    /// <summary>A kinematic body that the last step moved, so that its node has to follow.</summary>
    private bool IsCarried { get; set; }

    /// <summary>Puts the body and its object there at once: velocities stay, nothing is swept or smoothed.</summary>
    public void SetPose(Vector3 position, Quaternion rotation)
    {
        if (NumberGuard.Refuses(position, "position", this) || NumberGuard.Refuses(rotation, "rotation", this))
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
        if (!NumberGuard.Refuses(position, "position", this))
        {
            _targetPosition = position;
        }
    }

    /// <summary>The next step turns the body to this rotation.</summary>
    public void MoveRotation(Quaternion rotation)
    {
        if (!NumberGuard.Refuses(rotation, "rotation", this))
        {
            _targetRotation = Rotations.Normalise(rotation);
        }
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

        if (NumberGuard.Refuses(Transform.Position, "position", this) || NumberGuard.Refuses(Transform.Rotation, "rotation", this))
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

    /// <summary>The solver has carried the body to within a millimetre; placing it exactly would throw its contacts away.</summary>
    private void Arrive()
    {
        Rigid!.Velocity = Rigid.AngularVelocity = JVector.Zero;
        MoveTo(_targetPosition ?? _position, _targetRotation ?? _rotation);
    }

    /// <summary>Takes over where the solver has moved the body. False when that is no place at all: it then rests where it was.</summary>
    private bool TakeResult()
    {
        RigidBody rigid = Rigid!;
        Quaternion rotation = rigid.Orientation.ToWorld();
        Vector3 position = rigid.Position.ToWorld() - Vector3.Transform(CentreOfMassInUse, rotation);
        if (!NumberGuard.Refuses(position, "result", this) && !NumberGuard.Refuses(rotation, "result", this) && !NumberGuard.Refuses(Velocity, "result", this))
        {
            MoveTo(position, rotation);
            return true;
        }

        // The solver would carry these over into the next step, and the fault with them.
        rigid.Data.DeltaVelocity = rigid.Data.DeltaAngularVelocity = JVector.Zero;
        rigid.Velocity = rigid.AngularVelocity = JVector.Zero;
        PlaceRigid();
        return false;
    }

    private void PlaceRigid()
    {
        Rigid!.Orientation = _rotation.ToSolver();
        Rigid.Position = (_position + Vector3.Transform(CentreOfMassInUse, _rotation)).ToSolver();
        MoveTo(_position, _rotation);
    }

    private void MoveTo(Vector3 position, Quaternion rotation)
    {
        _position = position;
        _rotation = rotation;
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
}
