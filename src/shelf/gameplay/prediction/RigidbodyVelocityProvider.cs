/*
 * Each physics step hands the body's own linear and angular velocity to the base class, then
 * stores the pose with its rotation normalised.
 */
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Takes the speeds that the solver knows.</summary>
public sealed class RigidbodyVelocityProvider : VelocityProvider
{
    protected override void OnPhysicsStep()
    {
        PushVelocity(_rigidbody.Velocity, Clock.FixedStep, Clock.Time);
        _position = Transform.Position;
        PushAngularVelocity(_rigidbody.AngularVelocity, Clock.FixedStep);
        _rotation = Rotations.Normalise(Transform.Rotation);
    }
}
