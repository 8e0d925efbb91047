using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;
using Tovan.Vantorra.World;

namespace Tovan.Terrain;

/// <summary>One patch of the terrain as it is seen.</summary>
public sealed class PatchInstanceNew : Component
{
    private static readonly int s_page = Material.PropertyId("_PhysicalTexture_0");
    private static readonly int s_normals = Material.PropertyId("_PhysicalTexture_1");
    private static readonly int s_pagePlace = Material.PropertyId("_PhysicalTextureST");

    private readonly Mesh _mesh = new();
    private Vector2[]? _corners;

    public Material Material { get; } = new("patch") { Name = "Patch" };

    /// <summary>Parts of the page for a metre along x and z, and the page's corner in the world.</summary>
    public Vector4 PhysicalTextureST { get; set; }

    public Texture? PhysicalTexture_0 { get; set; }

    /// <summary>Normals of the ground, finer than the grid's.</summary>
    public Texture? PhysicalTexture_1 { get; set; }

    /// <summary>Takes the place of a square of the terrain, below its owner.</summary>
    public void Stand(Transform owner, int x, int y, int size, (int X, int Y) origin, Vector2 scale)
    {
        SceneObject.Name = $"Patch_{size}_({x}, {y})";
        Transform.SetParent(owner, keepWorldPose: false);
        Transform.LocalPosition = new Vector3((x - origin.X) * scale.X, 0, (y - origin.Y) * scale.Y);
        Transform.LocalScale = new Vector3(scale.X * size, 1, scale.Y * size);
    }

    /// <summary>Lays the grid on the land; nothing happens while it is the same grid.</summary>
    public void UpdateHeightMap(Vector2[]? corners, int resolution, bool isNew)
    {
        if (corners is null || (!isNew && ReferenceEquals(corners, _corners)))
        {
            return;
        }

        _corners = corners;
        Land land = WorldLand.Land;
        Vertex[] vertices = new Vertex[corners.Length];
        Vector3 origin = Transform.Position;
        Vector3 size = Transform.LocalScale;
        float reach = size.X / resolution;
        Parallel.For(0, corners.Length, i =>
        {
            Vector2 at = new(origin.X + (corners[i].X * size.X), origin.Z + (corners[i].Y * size.Z));
            vertices[i] = new Vertex { Position = new Vector3(corners[i].X, land.HeightAt(at.X, at.Y) - origin.Y, corners[i].Y), Normal = land.NormalAt(at.X, at.Y, reach), Colour = uint.MaxValue };
        });
        List<uint> indices = [];
        uint side = (uint)resolution + 1;
        for (uint row = 0; row < resolution; row++)
        {
            for (uint column = 0; column < resolution; column++)
            {
                uint a = (row * side) + column;
                indices.AddRange([a, a + side, a + 1, a + 1, a + side, a + side + 1]);
            }
        }

        _mesh.SetGeometry(vertices, indices.ToArray());
        GetComponent<MeshRenderer>()!.Mesh = _mesh;
    }

    public void UpdateMaterial()
    {
        Material.SetTexture(s_page, PhysicalTexture_0);
        Material.SetTexture(s_normals, PhysicalTexture_1);
        Material.SetVector(s_pagePlace, PhysicalTextureST);
    }

    protected override void OnDestroyed() => DestroyNow(_mesh);
}
