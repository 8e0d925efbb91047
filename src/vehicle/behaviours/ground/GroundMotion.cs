using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>Speed along the ground and into it, which landings treat differently.</summary>
internal static class GroundMotion
{
    public static readonly int GroundMask = 1 << Layers.Ground;

    /// <summary>Ground and what stands on it.</summary>
    public static readonly int SolidMask = (1 << Layers.Ground) | (1 << Layers.Building);

    /// <summary>Keeps a share of the speed along the ground and all of the speed into it.</summary>
    public static Vector3 Slow(Vector3 velocity, Vector3 normal, float keptShare)
    {
        Vector3 into = normal * Vector3.Dot(velocity, normal);
        return into + ((velocity - into) * keptShare);
    }

    /// <summary>Of the ground under three points, upward; straight up where they span no plane.</summary>
    public static Vector3 NormalUnder(Vector3 a, Vector3 b, Vector3 c, out bool isComplete)
    {
        isComplete = Drop(ref a) & Drop(ref b) & Drop(ref c);
        Vector3 normal = Vectors.Normalise(Vector3.Cross(a - b, a - c));
        return normal == default ? Vector3.UnitY : normal.Y < 0 ? -normal : normal;
    }

    /// <summary>Whether a car that leaps is high enough for a flight. Its origin lies at the tyres' lowest point, often a little below the ground.</summary>
    public static bool IsHigh(Vector3 car, int mask) => !PhysicsWorld.Raycast(car + Vector3.UnitY, -Vector3.UnitY, out _, CarStaticData.Instance.flySkyEffectiveDis + 1, mask);

    private static bool Drop(ref Vector3 point)
    {
        bool isFound = PhysicsWorld.Raycast(point + new Vector3(0, 2, 0), -Vector3.UnitY, out RayHit hit, layerMask: GroundMask);
        point = isFound ? hit.Point : point;
        return isFound;
    }
}
