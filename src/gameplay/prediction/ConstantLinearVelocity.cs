using System.Numerics;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Motion that keeps its speed and its way.</summary>
public static class ConstantLinearVelocity
{
    /// <summary>Eight times the smallest positive float: less is none.</summary>
    private const float Nothing = 1.1210388e-44f;

    public static Vector3 Distance(Vector3 velocity, float t) => velocity * t;

    public static Vector3 Position(Vector3 position, Vector3 velocity, float t) => position + (velocity * t);

    public static Vector3 StartPosition(Vector3 position, Vector3 velocity, float elapsed) => position - (velocity * elapsed);

    public static Vector3 VelocityFromDistance(Vector3 distance, float t) => t == 0 ? default : distance / t;

    public static Vector3 Velocity(Vector3 start, Vector3 end, float t) => VelocityFromDistance(end - start, t);

    /// <summary>Seconds from start to end, negative when that lies behind.</summary>
    public static float DeltaTime(Vector3 start, Vector3 end, Vector3 velocity)
    {
        Vector3 way = end - start;
        for (int i = 0; i < 3; i++)
        {
            if (MathF.Abs(velocity[i]) >= Nothing)
            {
                return MathF.CopySign(way.Length() / velocity.Length(), way[i] / velocity[i] >= 0 ? 1 : -1);
            }
        }

        return 0;
    }
}
