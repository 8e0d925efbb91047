using System.Numerics;
using Jitter2.Dynamics;
using Jitter2.Dynamics.Constraints;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Physics;

/// <summary>Hangs its object's body on another one, so that it can only swing about one axis, until somebody tears it off.</summary>
public sealed class HingeJoint : Component
{
    private BallSocket? _socket;
    private HingeAngle? _angle;
    private RigidBody? _own;
    private RigidBody? _other;

    /// <summary>What the object hangs on; set it, and the place, before the next physics step.</summary>
    public Body? ConnectedBody { get; set; }

    /// <summary>In the object's own space.</summary>
    public Vector3 Anchor { get; set; }

    public Vector3 Axis { get; set; } = Vector3.UnitX;

    /// <summary>Degrees from where it hangs at first; both 0 for no limits.</summary>
    public Vector2 Limits { get; set; }

    /// <summary>N·m for each degree away from <see cref="SpringTarget"/>.</summary>
    public float Spring { get; set; }

    /// <summary>N·m for each degree a second.</summary>
    public float Damper { get; set; }

    /// <summary>Degrees.</summary>
    public float SpringTarget { get; set; }

    /// <summary>N; a stronger pull breaks the hinge.</summary>
    public float BreakForce { get; set; } = float.PositiveInfinity;

    /// <summary>It broke. The joint is gone after this.</summary>
    public event Action? Broken;

    /// <summary>Degrees that it has swung.</summary>
    public float Angle => _angle is { } angle ? (float)angle.Angle * MathEx.RadiansToDegrees : 0;

    protected override void OnPhysicsStep()
    {
        Body? body = GetComponent<Body>();
        if (body?.Rigid is not { } own || ConnectedBody is not { } connected || !connected || connected.Rigid is not { } other)
        {
            Release();
            return;
        }

        if (!ReferenceEquals(own, _own) || !ReferenceEquals(other, _other))
        {
            Release();
            Hang(own, other);
        }

        // Two substeps share a step's impulse.
        float pull = _socket!.Impulse.ToWorld().Length() * Simulation.Substeps / Clock.FixedStep;
        if (pull > BreakForce)
        {
            Broken?.Invoke();
            Destroy(this);
            return;
        }

        if (Spring != 0 || Damper != 0)
        {
            Vector3 axis = Transform.TransformDirection(Vector3.Normalize(Axis));
            float speed = Vector3.Dot(body.AngularVelocity - connected.AngularVelocity, axis) * MathEx.RadiansToDegrees;
            body.AddTorque(axis * (((SpringTarget - Angle) * Spring) - (speed * Damper)));
        }
    }

    protected override void OnDisabled() => Release();

    private void Hang(RigidBody own, RigidBody other)
    {
        (_own, _other) = (own, other);
        _socket = Simulation.World.CreateConstraint<BallSocket>(other, own);
        _socket.Initialize(Transform.TransformPoint(Anchor).ToSolver());
        _angle = Simulation.World.CreateConstraint<HingeAngle>(other, own);
        _angle.Initialize(Transform.TransformDirection(Vector3.Normalize(Axis)).ToSolver(), Limits == default ? AngularLimit.Full : AngularLimit.FromDegree(Limits.X, Limits.Y));
    }

    private void Release()
    {
        // A body that went away has taken its constraints along.
        if (_socket is { IsValid: true })
        {
            Simulation.World.Remove(_socket);
        }

        if (_angle is { IsValid: true })
        {
            Simulation.World.Remove(_angle);
        }

        _socket = null;
        _angle = null;
        _own = _other = null;
    }
}
