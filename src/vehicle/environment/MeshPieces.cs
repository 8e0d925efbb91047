using System.Numerics;
using System.Runtime.InteropServices;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>Takes a mesh apart where it was put together: boards, posts and cloths fall off as wholes.</summary>
internal static class MeshPieces
{
    private const int MostPieces = 7;
    private const int FewestPieces = 3;

    /// <summary>Each piece lies around its own middle; the middle comes with it.</summary>
    public static List<(Mesh Mesh, Vector3 Middle)> Cut(Mesh whole)
    {
        int[] pieceOf = Group(whole, out List<Vector3> middles);
        List<(Mesh, Vector3)> pieces = [];
        for (int piece = 0; piece < middles.Count; piece++)
        {
            if (Extract(whole, pieceOf, piece) is { } made)
            {
                pieces.Add(made);
            }
        }

        return pieces;
    }

    /// <summary>Gives every triangle the number of its piece.</summary>
    private static int[] Group(Mesh mesh, out List<Vector3> middles)
    {
        ReadOnlySpan<uint> indices = mesh.Indices;
        int count = indices.Length / 3;

        // Corners at one place hold their triangles together, whatever their normals.
        Dictionary<Vector3, int> first = [];
        int[] parent = [.. Enumerable.Range(0, count)];
        for (int i = 0; i < indices.Length; i++)
        {
            Vector3 p = mesh.Vertices[(int)indices[i]].Position;
            Vector3 corner = new(MathF.Round(p.X, 3), MathF.Round(p.Y, 3), MathF.Round(p.Z, 3));
            if (!first.TryAdd(corner, i / 3))
            {
                parent[Root(i / 3)] = Root(first[corner]);
            }
        }

        int Root(int triangle)
        {
            while (parent[triangle] != triangle)
            {
                triangle = parent[triangle] = parent[parent[triangle]];
            }

            return triangle;
        }

        (int Root, int Count, Vector3 Middle)[] parts =
        [
            .. Enumerable.Range(0, count).GroupBy(Root).Select(part => (part.Key, part.Count(), part.Aggregate(Vector3.Zero, (sum, t) => sum + MiddleOf(mesh, t)) / part.Count()))
                .OrderByDescending(static part => part.Item2),
        ];
        if (parts.Length < FewestPieces)
        {
            return Slice(mesh, count, out middles);
        }

        // Small things stay with the large one that they are nearest to.
        List<Vector3> seeds = [.. parts.Take(MostPieces).Select(static part => part.Middle)];
        middles = seeds;
        Dictionary<int, int> seedOf = parts.ToDictionary(static part => part.Root, part => seeds.IndexOf(seeds.MinBy(seed => Vector3.DistanceSquared(seed, part.Middle))));
        return [.. Enumerable.Range(0, count).Select(triangle => seedOf[Root(triangle)])];
    }

    /// <summary>What is all one, such as a post, breaks across.</summary>
    private static int[] Slice(Mesh mesh, int count, out List<Vector3> middles)
    {
        Bounds box = mesh.Bounds;
        Vector3 along = box.Size.Y >= MathF.Max(box.Size.X, box.Size.Z) ? Vector3.UnitY : box.Size.X > box.Size.Z ? Vector3.UnitX : Vector3.UnitZ;
        float length = Vector3.Dot(box.Size, along);
        middles = [.. Enumerable.Range(0, FewestPieces).Select(i => box.Min + (along * length * (i + 0.5f) / FewestPieces))];
        return [.. Enumerable.Range(0, count).Select(t => Math.Clamp((int)(Vector3.Dot(MiddleOf(mesh, t) - box.Min, along) / length * FewestPieces), 0, FewestPieces - 1))];
    }

    private static Vector3 MiddleOf(Mesh mesh, int triangle) =>
        (mesh.Vertices[(int)mesh.Indices[triangle * 3]].Position + mesh.Vertices[(int)mesh.Indices[(triangle * 3) + 1]].Position + mesh.Vertices[(int)mesh.Indices[(triangle * 3) + 2]].Position) / 3;

    private static (Mesh Mesh, Vector3 Middle)? Extract(Mesh whole, int[] pieceOf, int piece)
    {
        List<Vertex> vertices = [];
        List<uint> indices = [];
        for (int triangle = 0; triangle < pieceOf.Length; triangle++)
        {
            for (int corner = 0; corner < 3 && pieceOf[triangle] == piece; corner++)
            {
                indices.Add((uint)vertices.Count);
                vertices.Add(whole.Vertices[(int)whole.Indices[(triangle * 3) + corner]]);
            }
        }

        if (vertices.Count == 0)
        {
            return null;
        }

        Vector3 low = vertices.Aggregate(vertices[0].Position, static (min, v) => Vector3.Min(min, v.Position));
        Vector3 high = vertices.Aggregate(vertices[0].Position, static (max, v) => Vector3.Max(max, v.Position));
        Vector3 middle = (low + high) / 2;
        foreach (ref Vertex vertex in CollectionsMarshal.AsSpan(vertices))
        {
            vertex.Position -= middle;
        }

        return (new Mesh(CollectionsMarshal.AsSpan(vertices), CollectionsMarshal.AsSpan(indices)), middle);
    }
}
