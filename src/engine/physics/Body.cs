using System.Numerics;

namespace Tovan.Engine.Physics;

/// <summary>Makes its object, with all colliders below it, one thing that moves by forces or is moved as a whole.</summary>
public sealed partial class Body : Component
{
    /// <summary>Kilograms.</summary>
    public float Mass { get; set; } = 1;

    /// <summary>Share of the velocity lost per second.</summary>
    public float Drag { get; set; }

    /// <summary>Share of the spin lost per second.</summary>
    public float AngularDrag { get; set; } = 0.05f;

    public bool UseGravity { get; set; } = true;

    /// <summary>Moved by its owner only: pushes others, is pushed by nothing.</summary>
    public bool IsKinematic { get; set; }

    /// <summary>Takes the centre of mass from the colliders.</summary>
    public bool AutomaticCentreOfMass { get; set; } = true;

    /// <summary>In the object's own axes, without its scale. Setting it switches <see cref="AutomaticCentreOfMass"/> off.</summary>
    public Vector3 CentreOfMass { get; set; }

    /// <summary>A bit for each layer this body passes through.</summary>
    public int ExcludedLayers { get; set; }

    /// <summary>Kinematic bodies report no contacts with static colliders; with this set they report enter and exit.</summary>
    public bool ReportsStaticContacts { get; set; }

    public CollisionDetection CollisionDetection { get; set; }

    public BodyInterpolation Interpolation { get; set; }

    /// <summary>m/s with which overlapping bodies part; kept as a setting.</summary>
    public float MaxDepenetrationVelocity { get; set; } = 10;

    /// <summary>m/s in the world.</summary>
    [Transient]
    public Vector3 Velocity { get; set; }

    /// <summary>rad/s about the world's axes.</summary>
    [Transient]
    public Vector3 AngularVelocity { get; set; }

    /// <summary>The true position of the object, not the one shown between steps. Setting it is a teleport: velocities stay.</summary>
    [Transient]
    public Vector3 Position { get; set; }

    [Transient]
    public Quaternion Rotation { get; set; }

    public Vector3 WorldCentreOfMass => Position + Vector3.Transform(CentreOfMass, Rotation);

    /// <summary>True while the body rests and costs nothing.</summary>
    public bool IsAsleep => false;

    /// <summary>Puts the body and its object there at once: velocities stay, nothing is swept or smoothed.</summary>
    public void SetPose(Vector3 position, Quaternion rotation)
    {
    }

    /// <summary>The next step carries the body there, pushing what stands in the way.</summary>
    public void MovePosition(Vector3 position)
    {
    }

    /// <summary>The next step turns the body to this rotation.</summary>
    public void MoveRotation(Quaternion rotation)
    {
    }

    /// <summary>Pushes at the centre of mass.</summary>
    public void AddForce(Vector3 force, ForceMode mode = ForceMode.Force)
    {
    }

    /// <summary>Pushes at a point of the world, which also turns the body.</summary>
    public void AddForceAtPosition(Vector3 force, Vector3 position, ForceMode mode = ForceMode.Force)
    {
    }

    /// <summary>Turns the body about the world's axes.</summary>
    public void AddTorque(Vector3 torque, ForceMode mode = ForceMode.Force)
    {
    }

    /// <summary>The velocity of the body's material at a point of the world.</summary>
    public Vector3 PointVelocity(Vector3 point) => Velocity + Vector3.Cross(AngularVelocity, point - WorldCentreOfMass);

    /// <summary>Takes the inertia from the colliders as they are now.</summary>
    public void ResetInertia()
    {
    }

    public void Sleep()
    {
    }

    public void Wake()
    {
    }
}
