using System.Runtime.CompilerServices;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Physics;

/// <summary>The convex hulls of meshes, made once for each: dents do not change them.</summary>
internal static class MeshHulls
{
    /// <summary>42 corners: a few centimetres short of a car's true hull, which no driver notices.</summary>
    private const int MovingDetail = 2;

    /// <summary>162 corners: rocks are larger, and a car that is half in one is seen.</summary>
    private const int StandingDetail = 3;

    private static readonly ConditionalWeakTable<Mesh, ConvexHullShape> s_moving = [];
    private static readonly ConditionalWeakTable<Mesh, ConvexHullShape> s_standing = [];

    /// <summary>Null for a mesh without a volume.</summary>
    public static ConvexHullShape? Hull(Mesh mesh, bool isMoving) =>
        mesh.VertexCount <= 3 ? null
        : isMoving ? s_moving.GetValue(mesh, static m => Wrap(m, MovingDetail))
        : s_standing.GetValue(mesh, static m => Wrap(m, StandingDetail));

    private static ConvexHullShape Wrap(Mesh mesh, int detail) => new(ShapeHelper.Tessellate(Corners(mesh), detail));

    private static JVector[] Corners(Mesh mesh)
    {
        JVector[] corners = new JVector[mesh.VertexCount];
        for (int i = 0; i < corners.Length; i++)
        {
            corners[i] = mesh.Vertices[i].Position.ToSolver();
        }

        return corners;
    }
}
