using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <content>How fast a body moves and turns, and what pushes it.</content>
public sealed partial class Body
{
    private Vector3 _velocity;
    private Vector3 _angularVelocity;

    // Summed up for the next step.
    private Vector3 _force;
    private Vector3 _torque;
    private Vector3 _acceleration;
    private Vector3 _angularAcceleration;

    /// <summary>Share of the velocity lost per second.</summary>
    public float Drag { get; set => SetFinite(ref field, value); }

    /// <summary>Share of the spin lost per second.</summary>
    public float AngularDrag { get; set => SetFinite(ref field, value); } = 0.05f;

    public bool UseGravity { get; set; } = true;

    /// <summary>m/s in the world.</summary>
    [Transient]
    public Vector3 Velocity
    {
        get => Rigid is null || IsKinematic ? _velocity : Rigid.Velocity.ToWorld();
        set
        {
            if (IsKinematic || NumberGuard.Refuses(value, "velocity", this))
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
            if (IsKinematic || NumberGuard.Refuses(value, "angular velocity", this))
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

    /// <summary>The velocity before the last step, which contacts are told of: afterwards the bump is over.</summary>
    internal Vector3 VelocityBefore { get; private set; }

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
        if (!IsPushed(force) || NumberGuard.Refuses(position, "position", this))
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
                Simulation.Sync();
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

    internal void ClearForces() => _force = _torque = _acceleration = _angularAcceleration = default;

    private bool IsPushed(Vector3 force) => Rigid is not null && !IsKinematic && !NumberGuard.Refuses(force, "force", this);

    private void SetFinite(ref float field, float value)
    {
        if (!NumberGuard.Refuses(value, "drag", this))
        {
            field = value;
        }
    }
}
