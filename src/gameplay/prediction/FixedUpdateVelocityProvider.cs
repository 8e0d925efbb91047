using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Works the speeds out from where the body was: one that is only put somewhere has none of its own.</summary>
public sealed class FixedUpdateVelocityProvider : VelocityProvider
{
    /// <summary>Radians per second that make this turn in that time.</summary>
    public static Vector3 GetAngularVelocity(Quaternion delta, float dt)
    {
        Vector3 axis = new(delta.X, delta.Y, delta.Z);
        float sine = axis.Length();
        return sine < 1e-6f ? default : axis / sine * (2 * MathF.Atan2(sine, delta.W) / dt);
    }

    protected override void OnPhysicsStep()
    {
        Vector3 last = _position;
        _position = _rigidbody.Position;
        PushVelocity((_position - last) / Clock.FixedStep, Clock.FixedStep, Clock.Time);
        Quaternion lastRotation = _rotation;
        _rotation = Rotations.Normalise(_rigidbody.Rotation);
        PushAngularVelocity(GetAngularVelocity(Quaternion.Conjugate(lastRotation) * _rotation, Clock.FixedStep), Clock.FixedStep);
    }
}
