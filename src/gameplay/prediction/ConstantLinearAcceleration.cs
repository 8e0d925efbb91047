using System.Numerics;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Motion that changes its speed evenly.</summary>
public static class ConstantLinearAcceleration
{
    public static Vector3 Position(Vector3 position, Vector3 velocity, Vector3 acceleration, float t) => position + (velocity * t) + Gained(acceleration, t);

    public static Vector3 StartPosition(Vector3 position, Vector3 velocity, Vector3 acceleration, float t) => position - Gained(acceleration, t) - (velocity * t);

    public static Vector3 Velocity(Vector3 velocity, Vector3 acceleration, float t) => velocity + (acceleration * t);

    public static Vector3 StartVelocity2(Vector3 velocity, Vector3 acceleration, float t) => velocity - (acceleration * t);

    public static Vector3 StartVelocity(Vector3 start, Vector3 end, Vector3 acceleration, float t) => t == 0 ? default : (end - start - Gained(acceleration, t)) / t;

    public static Vector3 Acceleration(Vector3 startPosition, Vector3 endPosition, Vector3 startVelocity, float t) =>
        t == 0 ? default : (endPosition - startPosition - (startVelocity * t)) / (t * t) * 2;

    public static Vector3 Acceleration2(Vector3 startVelocity, Vector3 endVelocity, float t) => t == 0 ? default : (endVelocity - startVelocity) / t;

    public static float DeltaTime(Vector3 startVelocity, Vector3 endVelocity, Vector3 acceleration) =>
        ConstantLinearVelocity.DeltaTime(startVelocity, endVelocity, acceleration);

    public static void CalculateAccelerationAndVelocity(Vector3 firstPosition, Vector3 secondPosition, Vector3 initialVelocity, float t, out Vector3 acceleration, out Vector3 velocity)
    {
        acceleration = Acceleration(firstPosition, secondPosition, initialVelocity, t);
        velocity = Velocity(initialVelocity, acceleration, t);
    }

    /// <summary>The body's speed with half a step of the last acceleration, which the solver leaves out.</summary>
    public static Vector3 VelocityCorrect(Body body, Vector3 previousAcceleration, float previousDeltaTime) =>
        body.Velocity + (previousAcceleration * (previousDeltaTime * 0.5f));

    public static void AccelerateCorrect(Body body, ref Vector3 previousAcceleration, Vector3 acceleration, float previousDeltaTime, float deltaTime)
    {
        Vector3 velocity = VelocityCorrect(body, previousAcceleration, previousDeltaTime);
        if (deltaTime != 0)
        {
            body.Velocity = (Gained(acceleration, deltaTime) + (velocity * deltaTime)) / deltaTime;
        }

        previousAcceleration = acceleration;
    }

    private static Vector3 Gained(Vector3 acceleration, float t) => acceleration * (t * 0.5f * t);
}
