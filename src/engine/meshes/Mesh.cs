using System.Numerics;
using Tovan.Engine.Maths;

namespace Tovan.Engine.Picture;

/// <summary>Triangles in one piece. Seen from outside, cross(b - a, c - a) points towards the viewer.</summary>
public sealed class Mesh : EngineObject
{
    private Vertex[] _vertices = [];
    private uint[] _indices = [];
    private SubMesh[] _subMeshes = [];

    public Mesh()
    {
    }

    public Mesh(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<uint> indices) => SetGeometry(vertices, indices);

    public int VertexCount { get; private set; }

    public int IndexCount { get; private set; }

    /// <summary>May be written to; call <see cref="MarkChanged"/> afterwards.</summary>
    public Span<Vertex> Vertices => _vertices.AsSpan(0, VertexCount);

    public ReadOnlySpan<uint> Indices => _indices.AsSpan(0, IndexCount);

    /// <summary>One for each material slot.</summary>
    public IReadOnlyList<SubMesh> SubMeshes => _subMeshes;

    public int SubMeshCount => _subMeshes.Length;

    /// <summary>The box around all vertices.</summary>
    public Bounds Bounds { get; private set; }

    public float Radius => Bounds.Extents.Length();

    /// <summary>Coarser stand-ins for a distance, the finest first.</summary>
    public Mesh[] Coarser { get; init; } = [];

    /// <summary>Rises with each change, so that the copy on the graphics card follows.</summary>
    public int Version { get; private set; }

    /// <summary>The copy on the graphics card, kept by whoever draws; goes with the mesh.</summary>
    public IDisposable? DrawnCopy { get; set; }

    /// <summary>Replaces all triangles; arrays are kept and grow only when they must.</summary>
    public void SetGeometry(ReadOnlySpan<Vertex> vertices, ReadOnlySpan<uint> indices)
    {
        if (_vertices.Length < vertices.Length)
        {
            // What grows once will grow again: a track gets a point at a time.
            _vertices = new Vertex[Math.Max(vertices.Length, _vertices.Length * 2)];
        }

        if (_indices.Length < indices.Length)
        {
            _indices = new uint[Math.Max(indices.Length, _indices.Length * 2)];
        }

        vertices.CopyTo(_vertices);
        indices.CopyTo(_indices);
        VertexCount = vertices.Length;
        IndexCount = indices.Length;
        if (_subMeshes.Length != 1)
        {
            _subMeshes = new SubMesh[1];
        }

        _subMeshes[0] = new SubMesh(0, IndexCount);

        MarkChanged();
    }

    /// <summary>Cuts the indices into runs, one for each material slot.</summary>
    public void SetSubMeshes(params ReadOnlySpan<SubMesh> subMeshes) => _subMeshes = subMeshes.ToArray();

    /// <summary>Call after writing to <see cref="Vertices"/>.</summary>
    public void MarkChanged()
    {
        Version++;
        RecalculateBounds();
    }

    public void RecalculateBounds()
    {
        if (VertexCount == 0)
        {
            Bounds = default;
            return;
        }

        Vector3 low = _vertices[0].Position;
        Vector3 high = low;
        foreach (ref readonly Vertex vertex in Vertices)
        {
            low = Vector3.Min(low, vertex.Position);
            high = Vector3.Max(high, vertex.Position);
        }

        Bounds = Bounds.FromMinMax(low, high);
    }

    /// <summary>Smooth normals from the triangles, weighted by their area.</summary>
    public void RecalculateNormals()
    {
        Span<Vertex> vertices = Vertices;
        foreach (ref Vertex vertex in vertices)
        {
            vertex.Normal = default;
        }

        for (int i = 0; i + 2 < IndexCount; i += 3)
        {
            ref Vertex a = ref vertices[(int)_indices[i]];
            ref Vertex b = ref vertices[(int)_indices[i + 1]];
            ref Vertex c = ref vertices[(int)_indices[i + 2]];
            Vector3 normal = Vector3.Cross(b.Position - a.Position, c.Position - a.Position);
            a.Normal += normal;
            b.Normal += normal;
            c.Normal += normal;
        }

        foreach (ref Vertex vertex in vertices)
        {
            vertex.Normal = vertex.Normal.LengthSquared() > 1e-20f ? Vector3.Normalize(vertex.Normal) : Vector3.UnitY;
        }

        MarkChanged();
    }

    /// <summary>A copy with arrays of its own.</summary>
    public Mesh Copy()
    {
        Mesh copy = new(Vertices, Indices) { Name = Name, Coarser = Coarser };
        copy.SetSubMeshes(_subMeshes);
        return copy;
    }

    protected override void OnReleased() => DrawnCopy?.Dispose();
}
