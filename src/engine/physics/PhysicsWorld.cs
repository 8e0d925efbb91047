/*
 * Answers rays and sphere overlaps from two trees: the solver's own, with solid shapes and the
 * ground, and on request the one with triggers. A ray goes through Aim, which checks it, syncs the
 * simulation and stores mask, origin and unit direction in static fields; Cast or CastAll then
 * search, while the filters and CreateHit read those fields. A sphere first collects proxies by
 * its box, then tests their shapes. Queries share these fields and buffers, so one must end before
 * the next begins, on whatever thread.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;

namespace Tovan.Engine.Physics;

/// <summary>Asks the world what is where, and holds what all bodies share.</summary>
public static class PhysicsWorld
{
    /// <summary>All layers but "Ignore Raycast".</summary>
    public const int DefaultMask = ~(1 << Layers.IgnoreRaycast);

    /// <summary>Metres; an endless ray goes this far.</summary>
    private const float Farthest = 100_000;

    private static readonly DynamicTree.RayCastFilterPre s_isSought = IsSought;
    /// <summary>
    /// A zero normal marks a ray that starts inside the shape; refusing it lets the search go on to
    /// what lies beyond.
    /// </summary>
    private static readonly DynamicTree.RayCastFilterPost s_isOutside = static hit => hit.Normal != JVector.Zero;
    private static readonly DynamicTree.RayCastFilterPost s_gather = Gather;
    private static readonly List<IDynamicTreeProxy> s_near = new(64);
    private static readonly Collider[] s_tiles = new Collider[4];
    private static RayHit[] s_hits = new RayHit[64];
    private static int s_hitCount;
    private static int s_mask;
    private static Vector3 s_origin;
    private static Vector3 s_direction;

    /// <summary>m/s².</summary>
    public static Vector3 Gravity { get; } = new(0, -9.81f, 0);

    /// <summary>Makes solid what was made or moved since, as every query and step does by itself: for those who spread that work.</summary>
    public static void TakeOver() => Simulation.Sync();

    /// <summary>The nearest solid collider along a ray. A collider that the ray starts in is not met.</summary>
    public static bool Raycast(Vector3 origin, Vector3 direction, out RayHit hit, float maxDistance = float.PositiveInfinity, int layerMask = DefaultMask, bool withTriggers = false)
    {
        hit = default;
        if (!Aim(origin, direction, layerMask, ref maxDistance))
        {
            return false;
        }

        bool isHit = Cast(Simulation.World.DynamicTree, ref maxDistance, ref hit);
        // The trigger cast stands before isHit so that the short circuit can't skip it. By then
        // maxDistance has shrunk to the solid hit, so a trigger replaces that only when nearer:
        // with a wall at 8 m, a trigger at 5 m wins and one at 9 m is out of reach.
        return (withTriggers && Cast(Simulation.Triggers, ref maxDistance, ref hit)) || isHit;
    }

    /// <summary>All colliders along a ray, the nearest first. Returns how many there are, at most as many as the buffer holds.</summary>
    public static int RaycastAll(Vector3 origin, Vector3 direction, Span<RayHit> into, float maxDistance = float.PositiveInfinity, int layerMask = DefaultMask, bool withTriggers = false)
    {
        if (!Aim(origin, direction, layerMask, ref maxDistance))
        {
            return 0;
        }

        s_hitCount = 0;
        CastAll(Simulation.World.DynamicTree, maxDistance);
        if (withTriggers)
        {
            CastAll(Simulation.Triggers, maxDistance);
        }

        // All hits were gathered and sorted first, so a short buffer still gets the nearest: 10
        // hits into 4 places give the nearest 4.
        int count = Math.Min(s_hitCount, into.Length);
        s_hits.AsSpan(0, count).CopyTo(into);
        // The static buffer would otherwise keep the colliders from being collected.
        Array.Clear(s_hits, 0, s_hitCount);
        return count;
    }

    /// <summary>The first solid collider between two points.</summary>
    public static bool Linecast(Vector3 from, Vector3 to, out RayHit hit, int layerMask = DefaultMask, bool withTriggers = false) =>
        Raycast(from, to - from, out hit, Vector3.Distance(from, to), layerMask, withTriggers);

    /// <summary>Colliders that a sphere touches, in no order. Returns how many there are, at most as many as the buffer holds.</summary>
    public static int OverlapSphere(Vector3 centre, float radius, Span<Collider> into, int layerMask = DefaultMask, bool withTriggers = false)
    {
        if (NumberGuard.Refuses(centre, "sphere", null) || NumberGuard.Refuses(radius, "sphere", null) || into.Length == 0)
        {
            return 0;
        }

        Simulation.Sync();
        s_mask = layerMask;
        JVector extent = new(MathF.Abs(radius));
        JVector position = centre.ToSolver();
        JBoundingBox box = new(position - extent, position + extent);
        // A negative radius counts as positive, and a radius of 0 is tested as 0.1 mm, while the
        // box keeps the extent as given.
        SupportPrimitives.Sphere sphere = SupportPrimitives.CreateSphere(MathF.Max(MathF.Abs(radius), 1e-4f));
        int count = 0;
        ProxySink sink = new(s_near);
        s_near.Clear();
        Simulation.World.DynamicTree.Query(ref sink, box);
        if (withTriggers)
        {
            Simulation.Triggers.Query(ref sink, box);
        }

        foreach (IDynamicTreeProxy proxy in s_near)
        {
            if (proxy is GroundField ground)
            {
                // The ground is one proxy for many tiles, so it takes the mask itself and names
                // the tiles it found.
                int tiles = ground.FindOverlaps(sphere, JQuaternion.Identity, position, box, null, layerMask, s_tiles);
                for (int i = 0; i < tiles && count < into.Length; i++)
                {
                    into[count++] = s_tiles[i];
                }
            }
            else if (IsSought(proxy) && OwnerOf(proxy) is var collider && !IsIn(into[..count], collider)
                && (proxy is MeshSolid mesh
                    ? mesh.Overlaps(sphere, JQuaternion.Identity, position, box)
                    : NarrowPhase.Overlap(ShapeOf(proxy), sphere, collider.SolverRotation, JQuaternion.Identity, collider.SolverPosition, position)))
            {
                into[count++] = collider;
            }

            if (count == into.Length)
            {
                break;
            }
        }

        s_near.Clear();
        return count;
    }

    /// <summary>
    /// Prepares a ray for the casts; false means there is nothing to search. A direction without
    /// length would divide by zero, and the negated comparison turns away a NaN distance along with
    /// 0 and less. Direction (0, 0, 4) becomes (0, 0, 1), so distances come out in metres whatever
    /// its length.
    /// </summary>
    private static bool Aim(Vector3 origin, Vector3 direction, int layerMask, ref float maxDistance)
    {
        float length = direction.Length();
        if (NumberGuard.Refuses(origin, "ray", null) || NumberGuard.Refuses(length, "ray", null) || length < 1e-12f || !(maxDistance > 0))
        {
            return false;
        }

        Simulation.Sync();
        s_mask = layerMask;
        s_origin = origin;
        s_direction = direction / length;
        maxDistance = MathF.Min(maxDistance, Farthest);
        return true;
    }

    private static bool Cast(DynamicTree tree, ref float maxDistance, ref RayHit hit)
    {
        // IsSought lets the ground through without a look at its layer, so the ground needs the
        // mask before the cast.
        Simulation.Ground.LayerMask = s_mask;
        bool isHit = tree.RayCast(s_origin.ToSolver(), s_direction.ToSolver(), maxDistance, s_isSought, s_isOutside,
            out IDynamicTreeProxy? proxy, out JVector normal, out float distance);
        if (isHit)
        {
            hit = CreateHit(proxy!, normal, distance);
            maxDistance = distance;
        }

        return isHit;
    }

    private static void CastAll(DynamicTree tree, float maxDistance)
    {
        Simulation.Ground.LayerMask = s_mask;
        tree.RayCast(s_origin.ToSolver(), s_direction.ToSolver(), maxDistance, s_isSought, s_gather, out _, out _, out _);
    }

    /// <summary>Keeps the hit in its place by distance and goes on looking. Meshes of many triangles count once.</summary>
    private static bool Gather(DynamicTree.RayCastResult result)
    {
        if (result.Normal == JVector.Zero)
        {
            return false;
        }

        RayHit hit = CreateHit(result.Entity!, result.Normal, result.Lambda);
        int at = s_hitCount;
        for (int i = 0; i < s_hitCount; i++)
        {
            if (ReferenceEquals(s_hits[i].Collider, hit.Collider))
            {
                if (s_hits[i].Distance <= hit.Distance)
                {
                    return false;
                }

                // The nearer hit takes over the collider's old slot, so the count stays and the
                // shift below only has to move what stands before it.
                at = i;
                break;
            }
        }

        if (at == s_hitCount)
        {
            s_hitCount++;
            if (s_hitCount > s_hits.Length)
            {
                Array.Resize(ref s_hits, s_hits.Length * 2);
            }
        }

        // With hits at 5 and 9 m, a new one at 7 m starts in the third place, moves 9 up and lands
        // between them.
        while (at > 0 && s_hits[at - 1].Distance > hit.Distance)
        {
            s_hits[at] = s_hits[at - 1];
            at--;
        }

        s_hits[at] = hit;
        // Even a kept hit is refused, as an accepted one would shorten the ray and hide what lies
        // farther.
        return false;
    }

    /// <summary>
    /// Works out the point from the stored ray, so it must run before another Aim overwrites that.
    /// </summary>
    private static RayHit CreateHit(IDynamicTreeProxy proxy, in JVector normal, float distance)
    {
        Vector3 point = s_origin + (s_direction * distance);
        return new RayHit
        {
            Point = point,
            Normal = normal.ToWorld(),
            Distance = distance,
            Collider = proxy is GroundField ground ? ground.HitTile : OwnerOf(proxy),
        };
    }

    /// <summary>
    /// The ground goes first because OwnerOf can't name an owner for it. A skirt is a second shape
    /// of its collider and stays out of queries. Mask 5 has bits 0 and 2 set, so layer 2 passes and
    /// layer 1 doesn't.
    /// </summary>
    private static bool IsSought(IDynamicTreeProxy proxy) => proxy is GroundField || (proxy is not ColliderShape { IsSkirt: true } && (s_mask >> OwnerOf(proxy).SceneObject.Layer & 1) != 0);

    private static Collider OwnerOf(IDynamicTreeProxy proxy) => proxy is TriggerProxy trigger ? trigger.Collider : ((ISolidShape)proxy).Collider;

    /// <summary>
    /// Ground and solid meshes never get here: OverlapSphere lets them test themselves.
    /// </summary>
    private static RigidBodyShape ShapeOf(IDynamicTreeProxy proxy) => proxy is TriggerProxy trigger ? trigger.Shape : (RigidBodyShape)proxy;

    /// <summary>
    /// A collider may come up with more than one shape but is listed once; asking this first also
    /// saves the costlier shape test.
    /// </summary>
    private static bool IsIn(ReadOnlySpan<Collider> found, Collider sought)
    {
        foreach (Collider collider in found)
        {
            if (ReferenceEquals(collider, sought))
            {
                return true;
            }
        }

        return false;
    }
}
