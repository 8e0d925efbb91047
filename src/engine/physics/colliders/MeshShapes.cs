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
            bool isMirrored = scale.X * scale.Y * scale.Z < 0;
            entry.Triangles = new TriangleMesh(Corners(mesh, scale), isMirrored ? TurnedRound(mesh.Indices) : mesh.Indices, ignoreDegenerated: true);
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

    /// <summary>Triangles are solid from one side only, which a mirror would swap.</summary>
    private static uint[] TurnedRound(ReadOnlySpan<uint> indices)
    {
        uint[] turned = indices.ToArray();
        for (int i = 0; i + 2 < turned.Length; i += 3)
        {
            (turned[i], turned[i + 1]) = (turned[i + 1], turned[i]);
        }

        return turned;
    }

    private sealed class Entry
    {
        public ConvexHullShape? Hull;
        public TriangleMesh? Triangles;
        public Vector3 Scale;
    }
}
