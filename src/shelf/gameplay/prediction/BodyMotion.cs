using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay;

/// <summary>How a body moves at one moment, enough to guess where it goes. Angular velocity in radians, the rate round a circle in degrees per second.</summary>
public record struct BodyMotion(
    Vector3 Position, Vector3 Velocity, Vector3 Acceleration, Quaternion Rotation, Vector3 AngularVelocityRadians, float CircleAngularVelocityDegrees)
{
    /// <summary>All values part of the way to another motion.</summary>
    public static BodyMotion Blend(in BodyMotion from, in BodyMotion to, float fraction)
    {
        float part = MathEx.Clamp01(fraction);
        return new BodyMotion(
            Vector3.Lerp(from.Position, to.Position, part),
            Vector3.Lerp(from.Velocity, to.Velocity, part),
            Vector3.Lerp(from.Acceleration, to.Acceleration, part),
            Rotations.Slerp(from.Rotation, to.Rotation, part),
            Vector3.Lerp(from.AngularVelocityRadians, to.AngularVelocityRadians, part),
            MathEx.Lerp(from.CircleAngularVelocityDegrees, to.CircleAngularVelocityDegrees, part));
    }

    /// <summary>Goes on as it was: round its circle when it turns faster than <paramref name="circleThreshold"/>, else with even acceleration.</summary>
    public readonly BodyMotion Predict(float circleThreshold, double elapsed)
    {
        float t = (float)elapsed;
        Vector3 velocity;
        Vector3 position;
        if (CircleAngularVelocityDegrees > circleThreshold)
        {
            position = ConstantCircularVelocity.PositionOnCircle(Position, Velocity, Acceleration, CircleAngularVelocityDegrees, t, out velocity, out _);
        }
        else
        {
            position = ConstantLinearAcceleration.Position(Position, Velocity, Acceleration, t);
            velocity = ConstantLinearAcceleration.Velocity(Velocity, Acceleration, t);
        }

        float spin = AngularVelocityRadians.Length();
        Quaternion rotation = Rotation.LengthSquared() > 0 ? Quaternion.Normalize(Rotation) : Quaternion.Identity;
        if (spin > 0)
        {
            rotation = Rotations.AngleAxis((float)(spin * elapsed) * MathEx.RadiansToDegrees, AngularVelocityRadians / spin) * rotation;
        }

        return this with { Position = position, Velocity = velocity, Rotation = rotation };
    }
}
