/*
 * Holds a standing triangle mesh in the solver's tree as one proxy and turns its patches into
 * solver triangles on demand. Expect notes the patches near a body in a shared static list, and
 * ReadyWanted later has Ready build them and hang them on the stand. RayCast, Overlaps and
 * ClosestPoint read the patch data directly, so they answer the same whether or not a patch is
 * ready. Corners and patch boxes are kept unscaled; the scale is applied here, turn and place come
 * from the stand. When the stand has moved, FollowStand must run, or the world box and the tree
 * keep the old place.
 */
using System.Numerics;
using Jitter2.Collision;
using Jitter2.Collision.Shapes;
using Jitter2.Dynamics;
using Jitter2.LinearMath;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Physics;

/// <summary>A mesh that stands still, as one entry in the solver's tree. Only patches that a body comes near to are handed to the solver, so a mountain costs nothing until somebody drives at it.</summary>
internal sealed class MeshSolid : IDynamicTreeProxy, IRayCastable, ISolidShape
{
    /// <summary>Metres around a body, and seconds of its way, within which patches are made ready for it.</summary>
    private const float NearMetres = 1;
    private const float NearSeconds = 0.1f;

    /// <summary>Patches that bodies came near to in this step: the solver takes nothing new while it works.</summary>
    private static readonly List<(MeshSolid Mesh, int Patch)> s_wanted = [];

    private readonly MeshPatches _mesh;
    /// <summary>
    /// Its pose is the pose of the mesh, and the triangles made by Ready become shapes of this
    /// body.
    /// </summary>
    private readonly RigidBody _stand;
    private readonly Vector3 _scale;
    /// <summary>
    /// One entry per patch, in the order of the mesh's patches. Null means not built yet; once set,
    /// an entry is not built again.
    /// </summary>
    private readonly MeshTriangle[]?[] _ready;

    public MeshSolid(Collider collider, MeshPatches mesh, Vector3 scale, RigidBody stand)
    {
        (Collider, _mesh, _scale, _stand) = (collider, mesh, scale, stand);
        _ready = new MeshTriangle[]?[mesh.Patches.Count];
        // The box is still empty here, so it has to be measured before the tree takes this proxy
        // in.
        Measure();
        Simulation.World.DynamicTree.AddProxy(this, false);
    }

    public Collider Collider { get; }

    public int SetIndex { get; set; } = -1;

    public int NodePtr { get; set; }

    public JVector Velocity => default;

    public JBoundingBox WorldBoundingBox { get; private set; }

    /// <summary>
    /// An odd number of negative factors mirrors: (-1, 1, 1) does, (-1, -1, 1) is only a half turn.
    /// </summary>
    private bool IsMirrored => _scale.X * _scale.Y * _scale.Z < 0;

    /// <summary>Call it between the solver's steps.</summary>
    public static void ReadyWanted()
    {
        foreach ((MeshSolid mesh, int patch) in s_wanted)
        {
            // The same patch may be listed twice when two bodies came near in one step; the second
            // call finds it built and returns.
            mesh.Ready(patch);
        }

        s_wanted.Clear();
    }

    public void Remove()
    {
        // A wanted patch left in the list would still be built and registered for a mesh that is
        // gone.
        s_wanted.RemoveAll(wanted => ReferenceEquals(wanted.Mesh, this));
        Simulation.World.DynamicTree.RemoveProxy(this);
        foreach (MeshTriangle[]? triangles in _ready)
        {
            // Patches that were never made ready have no triangles and so no owner entries to
            // drop.
            foreach (MeshTriangle triangle in triangles ?? [])
            {
                Simulation.ShapeOwners.Remove(triangle.ShapeId);
            }
        }
    }

    public void FollowStand()
    {
        Measure();
        Simulation.World.DynamicTree.Update(this);
    }

    /// <summary>A body's shape has come into the mesh's box.</summary>
    public void Expect(RigidBodyShape shape)
    {
        JBoundingBox box = shape.WorldBoundingBox;
        // At 20 m/s this looks 2 m ahead.
        Vector3 way = shape.RigidBody.Velocity.ToWorld() * NearSeconds;
        // The box grows only towards where the body is going: a way of (2, 0, -1) moves the low
        // corner by (0, 0, -1) and the high one by (2, 0, 0). The margin then widens every side.
        Bounds near = ToMesh(Bounds.FromMinMax(box.Min.ToWorld() + Vector3.Min(way, default), box.Max.ToWorld() + Vector3.Max(way, default)), NearMetres);
        IReadOnlyList<MeshPatches.Patch> patches = _mesh.Patches;
        for (int i = 0; i < patches.Count; i++)
        {
            if (_ready[i] is null && patches[i].Box.Overlaps(near))
            {
                s_wanted.Add((this, i));
            }
        }
    }

    /// <summary>Only from outside: whoever is in a rock looks out freely.</summary>
    public bool RayCast(in JVector origin, in JVector direction, out JVector normal, out float lambda)
    {
        // The ray is taken into the mesh's own measure rather than each triangle into the world.
        // The direction is not normalized afterwards, so lambda means the same in both.
        Quaternion back = Quaternion.Conjugate(_stand.Orientation.ToWorld());
        Vector3 from = Vector3.Transform((origin - _stand.Position).ToWorld(), back) / _scale;
        Vector3 way = Vector3.Transform(direction.ToWorld(), back) / _scale;
        // Gathers the face normal of the nearest hit in the mesh's measure. Dividing it by the
        // scale at the end keeps it square to a stretched face, and facing the ray even under a
        // mirroring scale.
        Vector3 up = default;
        lambda = float.MaxValue;
        foreach (MeshPatches.Patch patch in _mesh.Patches)
        {
            // A patch that the ray enters beyond the best hit so far cannot hold a nearer one.
            if (!patch.Box.IsHitByRay(from, way, out float enter) || enter > lambda)
            {
                continue;
            }

            foreach (MeshPatches.Triangle triangle in patch.Triangles)
            {
                Cross(triangle, from, way, ref up, ref lambda);
            }
        }

        // Lengths differ in the mesh's own measure, the place along the ray does not.
        normal = lambda < float.MaxValue ? Vector3.Transform(Vector3.Normalize(up / _scale), _stand.Orientation.ToWorld()).ToSolver() : default;
        return lambda < float.MaxValue;
    }

    /// <summary>
    /// Sifts patches by the box, then tests triangle by triangle and stops at the first overlap.
    /// The box must enclose the shape at the given pose, or patches it touches are passed over.
    /// </summary>
    public bool Overlaps<T>(in T shape, in JQuaternion rotation, in JVector position, in JBoundingBox box) where T : ISupportMappable
    {
        Bounds near = ToMesh(Bounds.FromMinMax(box.Min.ToWorld(), box.Max.ToWorld()), 0);
        foreach (MeshPatches.Patch patch in _mesh.Patches)
        {
            if (!patch.Box.Overlaps(near))
            {
                continue;
            }

            foreach (MeshPatches.Triangle triangle in patch.Triangles)
            {
                if (NarrowPhase.Overlap(FlatOf(triangle), shape, _stand.Orientation, rotation, _stand.Position, position))
                {
                    return true;
                }
            }
        }

        return false;
    }

    public Vector3 ClosestPoint(Vector3 point)
    {
        // The point itself is the answer if no triangle yields a distance.
        Vector3 nearest = point;
        float least = float.PositiveInfinity;
        SupportPrimitives.Point probe = SupportPrimitives.CreatePoint();
        // No patch is passed over by its box, so the cost grows with all triangles of the mesh.
        foreach (MeshPatches.Patch patch in _mesh.Patches)
        {
            foreach (MeshPatches.Triangle triangle in patch.Triangles)
            {
                if (NarrowPhase.Distance(probe, FlatOf(triangle), JQuaternion.Identity, _stand.Orientation, point.ToSolver(), _stand.Position,
                    out _, out JVector onMesh, out _, out float distance) && distance < least)
                {
                    (least, nearest) = (distance, onMesh.ToWorld());
                }
            }
        }

        return nearest;
    }

    private void Measure()
    {
        Matrix4 pose = Matrix4.Trs(_stand.Position.ToWorld(), _stand.Orientation.ToWorld(), _scale);
        // Starting from a real box keeps the union from reaching out to the origin. The mesh needs
        // at least one patch for this.
        Bounds all = _mesh.Patches[0].Box.Transformed(pose);
        foreach (MeshPatches.Patch patch in _mesh.Patches)
        {
            all = Bounds.Union(all, patch.Box.Transformed(pose));
        }

        WorldBoundingBox = new JBoundingBox(all.Min.ToSolver(), all.Max.ToSolver());
    }

    /// <summary>The box in the mesh's own measure around one in the world.</summary>
    private Bounds ToMesh(Bounds box, float margin)
    {
        Quaternion back = Quaternion.Conjugate(_stand.Orientation.ToWorld());
        // The margin is added in world metres before the scale is divided out: unturned and at
        // scale 4, a margin of 1 becomes 0.25 in the mesh's measure.
        Bounds turned = new Bounds(box.Centre - _stand.Position.ToWorld(), box.Extents + new Vector3(margin)).Transformed(Matrix4.Trs(default, back, Vector3.One));
        // A mirroring scale flips the centre, but extents must stay positive.
        return new Bounds(turned.Centre / _scale, turned.Extents / Vector3.Abs(_scale));
    }

    /// <summary>
    /// Keeps the nearest front hit in up and lambda, which the caller hands on from triangle to
    /// triangle.
    /// </summary>
    private void Cross(MeshPatches.Triangle triangle, Vector3 from, Vector3 way, ref Vector3 up, ref float lambda)
    {
        Vector3 a = _mesh.Corners[triangle.A];
        Vector3 ab = _mesh.Corners[triangle.B] - a;
        Vector3 ac = _mesh.Corners[triangle.C] - a;
        Vector3 face = Vector3.Cross(ab, ac);
        float approach = Vector3.Dot(face, way);
        // The ray runs along the face or comes from behind. Triangles without area also end here,
        // before the divisions by approach.
        if (approach >= 0)
        {
            return;
        }

        Vector3 away = from - a;
        float distance = -Vector3.Dot(face, away) / approach;
        Vector3 aside = Vector3.Cross(way, away);
        // Shares of ab and ac at the hit. With a = (0, 0, 0), b = (0, 0, 1), c = (1, 0, 0) and a
        // ray from (0.25, 2, 0.5) along (0, -1, 0), approach is -1, distance 2, alongB 0.5 and
        // alongC 0.25.
        float alongB = Vector3.Dot(ac, aside) / approach;
        float alongC = -Vector3.Dot(ab, aside) / approach;

        // A hair too wide rather than a gap between two triangles.
        const float Seam = -1e-5f;
        if (distance >= 0 && distance < lambda && alongB >= Seam && alongC >= Seam && alongB + alongC <= 1 - Seam)
        {
            (up, lambda) = (face, distance);
        }
    }

    private void Ready(int index)
    {
        if (_ready[index] is not null)
        {
            return;
        }

        MeshPatches.Patch patch = _mesh.Patches[index];
        // The patch's own triangles come first, so counting from zero reaches them before those
        // around, which are there as neighbours across the patch's rim.
        JTriangle[] soup = [.. patch.Triangles.Concat(patch.Around).Select(CornersOf)];
        TriangleMesh mesh = new(soup, ignoreDegenerated: true);
        // Degenerate triangles are dropped from the mesh, so it may hold fewer than the soup; the
        // smaller count keeps each index in range.
        MeshTriangle[] triangles = new MeshTriangle[Math.Min(patch.Triangles.Length, mesh.Indices.Length)];
        for (int i = 0; i < triangles.Length; i++)
        {
            triangles[i] = new MeshTriangle(Collider, mesh, i);
            // Leads from a solver shape back to its collider; Remove takes the entry out again.
            Simulation.ShapeOwners[triangles[i].ShapeId] = Collider;
        }

        _ready[index] = triangles;
        // Preserve leaves the stand's mass and inertia alone instead of working them out from the
        // triangles.
        _stand.AddShapes(triangles, MassInertiaUpdateMode.Preserve);
    }

    /// <summary>Triangles are solid from one side only, which a mirror would swap.</summary>
    private JTriangle CornersOf(MeshPatches.Triangle triangle)
    {
        // Only the scale goes in here. Turn and place belong to the stand, so whoever uses these
        // corners must pass its pose along.
        JVector a = (_mesh.Corners[triangle.A] * _scale).ToSolver();
        JVector b = (_mesh.Corners[triangle.B] * _scale).ToSolver();
        JVector c = (_mesh.Corners[triangle.C] * _scale).ToSolver();
        // Swapping two corners reverses the winding and so undoes the flip of the mirror.
        return IsMirrored ? new JTriangle(b, a, c) : new JTriangle(a, b, c);
    }

    private Flat FlatOf(MeshPatches.Triangle triangle)
    {
        JTriangle corners = CornersOf(triangle);
        return new Flat(corners.V0, corners.V1, corners.V2);
    }

    /// <summary>A triangle for queries, which need no shape of the solver.</summary>
    private readonly struct Flat(JVector a, JVector b, JVector c) : ISupportMappable
    {
        public void SupportMap(in JVector direction, out JVector result)
        {
            float alongA = JVector.Dot(a, direction);
            float alongB = JVector.Dot(b, direction);
            float alongC = JVector.Dot(c, direction);
            // The corner farthest along the direction; on a tie a goes before b and b before c.
            result = alongA >= alongB ? (alongA >= alongC ? a : c) : (alongB >= alongC ? b : c);
        }

        public void GetCenter(out JVector point) => point = (a + b + c) * (1f / 3);
    }
}
