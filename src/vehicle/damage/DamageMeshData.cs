using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car;

/// <summary>A mesh that can be dented: as it was made, and as it is.</summary>
public sealed class DamageMeshData
{
    private readonly Vertex[] _initial;

    public DamageMeshData(Transform node, Mesh mesh, MeshCollider? collider)
    {
        (Node, Mesh, Collider) = (node, mesh, collider);
        _initial = mesh.Vertices.ToArray();
        Verts = [.. _initial.Select(static v => v.Position)];
    }

    public Transform Node { get; }

    public Mesh Mesh { get; }

    /// <summary>Kept in step with the mesh.</summary>
    public MeshCollider? Collider { get; }

    /// <summary>Vertices have moved since the last upload.</summary>
    public bool Damaged { get; set; }

    public Vector3[] Verts { get; }

    public bool IsAlive => Node && Mesh;

    public Vector3 InitialVert(int index) => _initial[index].Position;

    /// <summary>Brings what <see cref="Verts"/> say to the screen and into collisions.</summary>
    public void Upload(bool withNormals)
    {
        Span<Vertex> vertices = Mesh.Vertices;
        for (int i = 0; i < Verts.Length; i++)
        {
            vertices[i].Position = Verts[i];
        }

        if (withNormals)
        {
            Mesh.RecalculateNormals();
        }
        else
        {
            Mesh.MarkChanged();
        }

        RenewCollider();
    }

    /// <summary>As it was made, with the normals that its edges came with.</summary>
    public void Restore()
    {
        Damaged = false;
        if (!IsAlive)
        {
            return;
        }

        _initial.CopyTo(Mesh.Vertices);
        Mesh.MarkChanged();
        for (int i = 0; i < Verts.Length; i++)
        {
            Verts[i] = _initial[i].Position;
        }

        RenewCollider();
    }

    private void RenewCollider()
    {
        if (Collider)
        {
            Collider.Mesh = null;
            Collider.Mesh = Mesh;
        }
    }
}
