using System.Numerics;
using System.Runtime.CompilerServices;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Physics;

/// <summary>The triangles of a mesh in handfuls that lie together, sorted once for all that stand in its shape. Later dents do not change them.</summary>
internal sealed class MeshPatches
{
    private const int MostTriangles = 64;

    private static readonly ConditionalWeakTable<Mesh, MeshPatches> s_known = [];

    private readonly List<Patch> _patches = [];

    private MeshPatches(Mesh mesh)
    {
        Corners = new Vector3[mesh.VertexCount];
        int[] firstAt = new int[mesh.VertexCount];
        Dictionary<Vector3, int> places = new(mesh.VertexCount);
        for (int i = 0; i < Corners.Length; i++)
        {
            // Hard edges have their corners several times, yet cars slide over them as over one surface.
            Corners[i] = mesh.Vertices[i].Position;
            firstAt[i] = places.TryAdd(Corners[i], i) ? i : places[Corners[i]];
        }

        Triangle[] triangles = new Triangle[mesh.IndexCount / 3];
        int count = 0;
        for (int i = 0; i < triangles.Length; i++)
        {
            Triangle triangle = new(firstAt[mesh.Indices[i * 3]], firstAt[mesh.Indices[(i * 3) + 1]], firstAt[mesh.Indices[(i * 3) + 2]]);
            if (triangle.A != triangle.B && triangle.B != triangle.C && triangle.C != triangle.A)
            {
                triangles[count++] = triangle;
            }
        }

        if (count > 0)
        {
            Cut(triangles.AsSpan(0, count), new float[count]);
            FindNeighbours(count);
        }
    }

    public Vector3[] Corners { get; }

    public IReadOnlyList<Patch> Patches => _patches;

    public static MeshPatches Of(Mesh mesh) => s_known.GetValue(mesh, static m => new MeshPatches(m));

    /// <summary>Halves them along their longest side until few enough are left.</summary>
    private void Cut(Span<Triangle> triangles, Span<float> middles)
    {
        Vector3 low = new(float.MaxValue);
        Vector3 high = new(float.MinValue);
        foreach ((int a, int b, int c) in triangles)
        {
            low = Vector3.Min(low, Vector3.Min(Corners[a], Vector3.Min(Corners[b], Corners[c])));
            high = Vector3.Max(high, Vector3.Max(Corners[a], Vector3.Max(Corners[b], Corners[c])));
        }

        if (triangles.Length <= MostTriangles)
        {
            _patches.Add(new Patch(Bounds.FromMinMax(low, high), triangles.ToArray()));
            return;
        }

        Vector3 size = high - low;
        int axis = size.X >= size.Y && size.X >= size.Z ? 0 : size.Y >= size.Z ? 1 : 2;
        for (int i = 0; i < triangles.Length; i++)
        {
            (int a, int b, int c) = triangles[i];
            middles[i] = Corners[a][axis] + Corners[b][axis] + Corners[c][axis];
        }

        middles.Sort(triangles);
        int half = triangles.Length / 2;
        Cut(triangles[..half], middles[..half]);
        Cut(triangles[half..], middles[half..]);
    }

    private void FindNeighbours(int triangleCount)
    {
        Dictionary<long, (Patch Patch, Triangle Triangle)> edges = new(triangleCount * 3);
        foreach (Patch patch in _patches)
        {
            foreach (Triangle triangle in patch.Triangles)
            {
                edges[Edge(triangle.A, triangle.B)] = edges[Edge(triangle.B, triangle.C)] = edges[Edge(triangle.C, triangle.A)] = (patch, triangle);
            }
        }

        foreach (Patch patch in _patches)
        {
            foreach ((int a, int b, int c) in patch.Triangles)
            {
                AddBeyond(b, a);
                AddBeyond(c, b);
                AddBeyond(a, c);
            }

            void AddBeyond(int from, int to)
            {
                if (edges.TryGetValue(Edge(from, to), out (Patch Patch, Triangle Triangle) other) && !ReferenceEquals(other.Patch, patch))
                {
                    patch.Around.Add(other.Triangle);
                }
            }
        }
    }

    /// <summary>SPEED: neighbours get keys far apart. Side by side they would share their places in the table.</summary>
    private static long Edge(int from, int to) => (from * 2_654_435_761L) + to;

    /// <summary>Three corners, by their numbers.</summary>
    public readonly record struct Triangle(int A, int B, int C);

    public sealed record Patch(Bounds Box, Triangle[] Triangles)
    {
        /// <summary>Those beyond its border, which tell how the surface goes on there.</summary>
        public HashSet<Triangle> Around { get; } = [];
    }
}
