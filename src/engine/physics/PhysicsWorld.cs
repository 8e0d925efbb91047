using System.Numerics;

namespace Tovan.Engine.Physics;

/// <summary>Asks the world what is where, and holds what all bodies share.</summary>
public static partial class PhysicsWorld
{
    /// <summary>All layers but "Ignore Raycast".</summary>
    public const int DefaultMask = ~(1 << Layers.IgnoreRaycast);

    /// <summary>m/s².</summary>
    public static Vector3 Gravity { get; set; } = new(0, -9.81f, 0);

    /// <summary>The nearest solid collider along a ray.</summary>
    public static bool Raycast(Vector3 origin, Vector3 direction, out RayHit hit, float maxDistance = float.PositiveInfinity, int layerMask = DefaultMask, bool withTriggers = false)
    {
        hit = default;
        return false;
    }

    /// <summary>All colliders along a ray, the nearest first. Returns how many fit into the buffer.</summary>
    public static int RaycastAll(Vector3 origin, Vector3 direction, Span<RayHit> into, float maxDistance = float.PositiveInfinity, int layerMask = DefaultMask, bool withTriggers = false) => 0;

    /// <summary>The first solid collider between two points.</summary>
    public static bool Linecast(Vector3 from, Vector3 to, out RayHit hit, int layerMask = DefaultMask, bool withTriggers = false) =>
        Raycast(from, to - from, out hit, Vector3.Distance(from, to), layerMask, withTriggers);

    /// <summary>Colliders that a sphere touches, in no order. Returns how many fit into the buffer.</summary>
    public static int OverlapSphere(Vector3 centre, float radius, Span<Collider> into, int layerMask = DefaultMask, bool withTriggers = false) => 0;

    /// <summary>Whether colliders of two layers meet, unless they say otherwise themselves.</summary>
    public static bool DoLayersMeet(int a, int b) => true;

    public static void SetLayersMeet(int a, int b, bool meet)
    {
    }
}
