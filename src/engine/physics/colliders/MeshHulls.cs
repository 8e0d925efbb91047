using System.Numerics;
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

    /// <summary>Metres.</summary>
    private const float Thinnest = 0.03f;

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
        Vector3 normal = LargestNormal(mesh);
        float least = float.MaxValue, most = float.MinValue;
        foreach (ref readonly Vertex vertex in mesh.Vertices)
        {
            float height = Vector3.Dot(vertex.Position, normal);
            (least, most) = (MathF.Min(least, height), MathF.Max(most, height));
        }

        // Cloths have no volume of their own.
        Vector3 side = most - least < Thinnest ? normal * Thinnest : default;
        JVector[] corners = new JVector[mesh.VertexCount * 2];
        for (int i = 0; i < mesh.VertexCount; i++)
        {
            corners[i * 2] = (mesh.Vertices[i].Position - side).ToSolver();
            corners[(i * 2) + 1] = (mesh.Vertices[i].Position + side).ToSolver();
        }

        return corners;
    }

    private static Vector3 LargestNormal(Mesh mesh)
    {
        Vector3 largest = Vector3.UnitY * 1e-9f;
        for (int i = 0; i + 2 < mesh.IndexCount; i += 3)
        {
            Vector3 a = mesh.Vertices[(int)mesh.Indices[i]].Position;
            Vector3 normal = Vector3.Cross(mesh.Vertices[(int)mesh.Indices[i + 1]].Position - a, mesh.Vertices[(int)mesh.Indices[i + 2]].Position - a);
            largest = normal.LengthSquared() > largest.LengthSquared() ? normal : largest;
        }

        return Vector3.Normalize(largest);
    }
}
