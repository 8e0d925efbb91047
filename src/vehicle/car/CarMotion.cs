using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>What physical and remote cars work out alike from their motion.</summary>
internal static class CarMotion
{
    public const float KPHMult = 3.6f;

    /// <summary>Degrees from the nose to a velocity in the car's axes, positive to the right; 0 when the car hardly moves.</summary>
    public static float VelocityAngle(Vector3 local)
    {
        if (!((local.X * local.X) + (local.Z * local.Z) > 0.01f))
        {
            return 0;
        }

        return local is { X: 0, Z: < 0 } ? -180 : MathF.Atan2(local.X, local.Z) * MathEx.RadiansToDegrees;
    }

    public static int Direction(float speed, float velocityAngle) => speed < 1 ? 0 : MathF.Abs(velocityAngle) < 90 ? 1 : -1;

    /// <summary>The way that the camera is to look along; never without a direction, also for a car at rest.</summary>
    public static void TellCamera(CarCameraPoses poses, Vector3 velocity, Transform visual)
    {
        bool isMoving = Vectors.Flat(velocity).Length() > 0.1f || velocity.Y > 0.5f;
        poses.ROZU_RB_Velocity = isMoving ? velocity with { Y = velocity.Y.IsO(0.5f) } : Vectors.Flat(visual.Forward);
        poses.Movie_RB_Velocity = poses.ROZU_RB_Velocity;
    }
}
