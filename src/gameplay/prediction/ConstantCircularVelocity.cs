using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Motion round a circle. Rates are degrees per second.</summary>
public static class ConstantCircularVelocity
{
    public static float Radius(Vector3 tangentialVelocity, float rotationRate) =>
        rotationRate == 0 ? 0 : MathF.Abs(tangentialVelocity.Length() / (rotationRate * MathEx.DegreesToRadians));

    public static Vector3 Center(Vector3 position, Vector3 tangentialVelocity, Vector3 circleAxis, float radius) =>
        position + (Vectors.Normalise(Vector3.Cross(circleAxis, Vectors.Normalise(tangentialVelocity))) * radius);

    /// <param name="velocityChangeDirection">To the side on which the circle lies.</param>
    public static Vector3 PositionOnCircle(
        Vector3 initialPosition, Vector3 tangentialVelocity, Vector3 velocityChangeDirection, float rotationRateDegrees, float deltaTime, out Vector3 velocity, out Quaternion rotationDelta)
    {
        Vector3 axis = Vectors.Normalise(Vector3.Cross(Vectors.Normalise(tangentialVelocity), Vectors.Normalise(velocityChangeDirection)));
        Vector3 centre = Center(initialPosition, tangentialVelocity, axis, Radius(tangentialVelocity, rotationRateDegrees));
        rotationDelta = Rotations.AngleAxis(rotationRateDegrees * deltaTime, axis);
        velocity = Vector3.Transform(tangentialVelocity, rotationDelta);
        return centre + Vector3.Transform(initialPosition - centre, rotationDelta);
    }

    /// <summary>Whether a motion turns without changing its speed.</summary>
    /// <param name="angle">Its rate.</param>
    /// <param name="maxVelocityDelta">Share of the speed that may change.</param>
    public static bool IsCircularMovement(Vector3 first, Vector3 second, float dt, out float angle, float angleThreshold, float maxVelocityDelta)
    {
        angle = Vectors.Angle(first, second) / dt;
        float speed = first.Length();
        return angle >= angleThreshold && speed >= 0.001f && MathF.Abs(speed - second.Length()) < speed * maxVelocityDelta;
    }
}
