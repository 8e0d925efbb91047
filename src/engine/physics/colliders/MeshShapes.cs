using System.Numerics;
using System.Runtime.CompilerServices;
using Jitter2.Collision.Shapes;
using Jitter2.LinearMath;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Physics;

/// <summary>What the solver makes of meshes, made once for each: dents do not change it.</summary>
internal static class MeshShapes
{
    /// <summary>42 corners: a few centimetres short of the true hull, which no driver notices.</summary>
    private const int HullDetail = 2;

    private static readonly ConditionalWeakTable<Mesh, Entry> s_known = [];

    /// <summary>Null for a mesh without triangles.</summary>
    public static ConvexHullShape? Hull(Mesh mesh)
    {
        Entry entry = s_known.GetOrCreateValue(mesh);
        if (entry.Hull is null && mesh.VertexCount > 3)
        {
            entry.Hull = new ConvexHullShape(ShapeHelper.Tessellate(Corners(mesh, Vector3.One), HullDetail));
        }

        return entry.Hull;
    }

    public static TriangleMesh? Triangles(Mesh mesh, Vector3 scale)
    {
        Entry entry = s_known.GetOrCreateValue(mesh);
        if ((entry.Triangles is null || entry.Scale != scale) && mesh.IndexCount > 2)
        {
            entry.Triangles = new TriangleMesh(Corners(mesh, scale), mesh.Indices, ignoreDegenerated: true);
            entry.Scale = scale;
        }

        return entry.Triangles;
    }

    private static JVector[] Corners(Mesh mesh, Vector3 scale)
    {
        JVector[] corners = new JVector[mesh.VertexCount];
        for (int i = 0; i < corners.Length; i++)
        {
            corners[i] = (mesh.Vertices[i].Position * scale).ToSolver();
        }

        return corners;
    }

    private sealed class Entry
    {
        public ConvexHullShape? Hull;
        public TriangleMesh? Triangles;
        public Vector3 Scale;
    }
}
