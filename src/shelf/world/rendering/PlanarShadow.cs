/*
 * Bakes a soft shadow picture on the CPU and hands it to the floor's material. Bake brings each
 * target's meshes into this object's local space, Draw slides their corners along the light onto
 * the local plane Y = 0, and Fill blackens the covered pixels in a buffer of one byte per pixel.
 * Soften blurs that buffer, which then goes into the texture as opaque grey. Drawing must be
 * complete before softening, because Fill writes hard black over whatever is there. The texture
 * belongs to this object, is reused by later bakes and is destroyed with it.
 */
using System.Numerics;
using Tovan.Core.Single;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.PlanarShadow;

/// <summary>Paints the shadow that the cars of a hall throw on its floor into a texture, once, when they change.</summary>
public sealed class PlanarShadow : MonoSceneSingleton<PlanarShadow>
{
    private static readonly int ID_ShadowTextureForTerrain = Material.PropertyId("_ShadowTexture");

    /// <summary>What stands for a whole car from afar and would throw a block's shadow.</summary>
    private const string IgnoredMesh = "Cube";

    /// <summary>Parts of the picture's side over which the edges are softened.</summary>
    private const float Softness = 0.012f;

    private Texture? _bakedShadow;

    /// <summary>All meshes below them throw a shadow.</summary>
    public List<SceneObject> m_Targets { get; } = [];

    /// <summary>Its forward direction is the light's.</summary>
    public Transform? m_Light { get; set; }

    /// <summary>The picture covers what lies within 1 of this object, divided by this.</summary>
    public Vector3 m_ShadowScale { get; set; } = Vector3.One;

    /// <summary>
    /// Softens the already softened picture once more with three times the radius; no occlusion is
    /// worked out from the meshes.
    /// </summary>
    public bool m_UseAO { get; set; }

    public int m_TextureResolution { get; set; } = 1024;

    /// <summary>Of the floor.</summary>
    public Material? m_TerrainMaterial { get; set; }

    /// <summary>White where light falls.</summary>
    public Texture? BakedShadow => _bakedShadow;

    public void Bake()
    {
        if (!_bakedShadow)
        {
            CreateShadowTexture();
        }

        byte[] light = new byte[m_TextureResolution * m_TextureResolution];
        Array.Fill(light, byte.MaxValue);
        // The light's direction is given in the world, so it is turned into the same local space
        // as the corners. Without a light it falls along the world's -Y.
        Vector3 direction = Vector3.TransformNormal(m_Light ? m_Light.Forward : -Vector3.UnitY, ToLocal());
        foreach (SceneObject target in m_Targets)
        {
            foreach (MeshRenderer renderer in target.GetComponentsInChildren<MeshRenderer>())
            {
                if (renderer.Mesh is { } mesh && mesh.Name != IgnoredMesh)
                {
                    // The left matrix acts first: from the mesh to the world, then into this
                    // object's space.
                    Draw(mesh, renderer.Transform.LocalToWorld * ToLocal(), direction, light);
                }
            }
        }

        // At 1024 pixels this is 12.288 cut to 12, so each mean spans 25 pixels; the lower bound
        // of 1 keeps small pictures soft as well.
        int radius = Math.Max(1, (int)(m_TextureResolution * Softness));
        Soften(light, radius);
        if (m_UseAO)
        {
            Soften(light, radius * 3);
        }

        byte[] pixels = new byte[light.Length * 4];
        for (int i = 0; i < light.Length; i++)
        {
            pixels.AsSpan(i * 4, 3).Fill(light[i]);
            pixels[(i * 4) + 3] = byte.MaxValue;
        }

        _bakedShadow!.SetPixels(pixels);
    }

    public void CreateShadowTexture()
    {
        _bakedShadow = new Texture(m_TextureResolution, m_TextureResolution) { Name = "BakedShadowTexture" };
        m_TerrainMaterial?.SetTexture(ID_ShadowTextureForTerrain, _bakedShadow);
    }

    public void DestroyShadowTexture()
    {
        // The material can outlive the texture, so it lets go of it before the texture is
        // destroyed.
        m_TerrainMaterial?.SetTexture(ID_ShadowTextureForTerrain, null);
        Destroy(_bakedShadow);
        _bakedShadow = null;
    }

    protected override void OnDestroyed()
    {
        DestroyShadowTexture();
        base.OnDestroyed();
    }

    /// <summary>
    /// A matrix without an inverse, as with a scale of 0, leaves the corners in world space.
    /// </summary>
    private Matrix4x4 ToLocal() => Matrix4x4.Invert(Transform.LocalToWorld, out Matrix4x4 local) ? local : Matrix4x4.Identity;

    private void Draw(Mesh mesh, in Matrix4x4 pose, Vector3 direction, byte[] light)
    {
        Vector2[] corners = new Vector2[mesh.VertexCount];
        for (int i = 0; i < corners.Length; i++)
        {
            Vector3 point = Vector3.Transform(mesh.Vertices[i].Position, pose);
            // Follows the light to Y = 0: with direction (1, -1, 0) the point (0, 2, 0) lands on
            // (2, 0, 0). Light that is level or rises would divide by about zero or run backwards,
            // so the point then keeps its own X and Z.
            Vector3 onFloor = direction.Y < -1e-3f ? point - (direction * (point.Y / direction.Y)) : point;
            // Maps -1 to 1 onto 0 to the resolution: at 1024 pixels and a scale of 0.1, X = 5
            // gives 0.5 and so pixel 768.
            corners[i] = (new Vector2(onFloor.X * m_ShadowScale.X, onFloor.Z * m_ShadowScale.Z) + Vector2.One) / 2 * m_TextureResolution;
        }

        ReadOnlySpan<uint> indices = mesh.Indices;
        for (int i = 0; i + 2 < indices.Length; i += 3)
        {
            Fill(corners[indices[i]], corners[indices[i + 1]], corners[indices[i + 2]], light);
        }
    }

    private void Fill(Vector2 a, Vector2 b, Vector2 c, byte[] light)
    {
        // Clamping the box to the picture keeps every index into the buffer in range, even for
        // triangles that lie partly outside.
        Vector2 low = Vector2.Clamp(Vector2.Min(a, Vector2.Min(b, c)), Vector2.Zero, new Vector2(m_TextureResolution));
        Vector2 high = Vector2.Clamp(Vector2.Max(a, Vector2.Max(b, c)), Vector2.Zero, new Vector2(m_TextureResolution));
        for (int y = (int)low.Y; y < (int)MathF.Ceiling(high.Y); y++)
        {
            for (int x = (int)low.X; x < (int)MathF.Ceiling(high.X); x++)
            {
                Vector2 at = new(x + 0.5f, y + 0.5f);
                float ab = Side(a, b, at);
                float bc = Side(b, c, at);
                float ca = Side(c, a, at);
                // Either all signs are accepted, so triangles count whichever way they are wound;
                // a centre on an edge counts too, which leaves no seam between neighbours.
                if ((ab >= 0 && bc >= 0 && ca >= 0) || (ab <= 0 && bc <= 0 && ca <= 0))
                {
                    light[(y * m_TextureResolution) + x] = 0;
                }
            }
        }
    }

    private static float Side(Vector2 a, Vector2 b, Vector2 point) => ((b.X - a.X) * (point.Y - a.Y)) - ((b.Y - a.Y) * (point.X - a.X));

    /// <summary>The mean over a square, first along the rows, then along the columns.</summary>
    private void Soften(byte[] light, int radius)
    {
        int side = m_TextureResolution;
        byte[] row = new byte[side];
        foreach ((int step, int next) in ((int, int)[])[(1, side), (side, 1)])
        {
            for (int line = 0; line < side; line++)
            {
                int start = line * next;
                int sum = 0;
                for (int i = -radius; i < side; i++)
                {
                    // The window slides along the line, so the cost does not grow with the radius.
                    // It starts at -radius to be filled before the first pixel is written, and
                    // places beyond the far end count as white.
                    sum += i + radius < side ? light[start + ((i + radius) * step)] : byte.MaxValue;
                    sum -= i - radius > 0 ? light[start + ((i - radius - 1) * step)] : 0;
                    if (i >= 0)
                    {
                        // Near the start the window is shorter, and the divisor with it: for
                        // radius 1 and the values 0, 255, 255, 255 the first pixel is 255 / 2 =
                        // 127 and the second 510 / 3 = 170.
                        row[i] = (byte)Math.Min(byte.MaxValue, sum / (Math.Min(i, radius) + radius + 1));
                    }
                }

                // Written back only now, since the window still subtracts old values from behind
                // the current pixel.
                for (int i = 0; i < side; i++)
                {
                    light[start + (i * step)] = row[i];
                }
            }
        }
    }
}
