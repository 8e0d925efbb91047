using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;
using Tovan.Vantorra.World;

namespace Tovan.Terrain;

/// <summary>A fixed number of pages, each with the ground's colours in one square of the terrain. Pages that are given back are kept for a while.</summary>
public sealed class RuntimeVirtualTexture : Component
{
    private static readonly Vector3 s_sand = new(0.93f, 0.73f, 0.57f);

    private readonly Queue<int> AvailableTextureIndices = new();
    private readonly SortedDictionary<long, int> Cache = [];

    public static RuntimeVirtualTexture? Instance { get; private set; }

    public int TextureResolution { get; set; } = 256;

    public int TextureCount { get; set; } = 96;

    /// <summary>The sample that colours count from.</summary>
    public (int X, int Y) Origin { get; set; }

    public bool Log { get; set; } = true;

    public List<Texture> PhysicalTextures_0 { get; } = [];

    /// <summary>Pages that had to be painted.</summary>
    internal int BakeCount { get; private set; }

    /// <summary>Gives the node a page. False when none is left: it asks again later.</summary>
    public bool AllocatePhysicalTexture(int terrainSize, Node node)
    {
        if (Cache.Remove(node.Hash, out int page))
        {
            node.PhysicalTextureIndex = page;
            return true;
        }

        node.PhysicalTextureIndex = AllocatePhysicalTextureIndex();
        if (node.PhysicalTextureIndex == Node.UnallocatedIndex)
        {
            return false;
        }

        BakePhysicalTexture(node);
        return true;
    }

    public void CollectPhysicalTexture(Node node)
    {
        if (!Cache.TryAdd(node.Hash, node.PhysicalTextureIndex))
        {
            // The same square is there already: this page is free for another.
            AvailableTextureIndices.Enqueue(node.PhysicalTextureIndex);
        }

        node.PhysicalTextureIndex = Node.UnallocatedIndex;
    }

    protected override void OnCreated()
    {
        Instance = this;
        for (int i = 0; i < TextureCount; i++)
        {
            AvailableTextureIndices.Enqueue(i);
            PhysicalTextures_0.Add(new Texture(TextureResolution, TextureResolution) { Name = $"RgbsPhysicalTexture_{i}" });
        }
    }

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(Instance, this))
        {
            Instance = null;
        }

        PhysicalTextures_0.ForEach(DestroyNow);
        PhysicalTextures_0.Clear();
    }

    private int AllocatePhysicalTextureIndex()
    {
        if (AvailableTextureIndices.TryDequeue(out int free))
        {
            return free;
        }

        if (Cache.Count == 0)
        {
            if (Log)
            {
                Engine.Log.Warning("No available physical texture");
            }

            return Node.UnallocatedIndex;
        }

        // The smallest squares come first, and are soonest painted again.
        KeyValuePair<long, int> oldest = Cache.First();
        Cache.Remove(oldest.Key);
        return oldest.Value;
    }

    private void BakePhysicalTexture(Node node)
    {
        BakeCount++;
        int side = TextureResolution;
        byte[] pixels = new byte[side * side * 4];
        Relief? relief = WorldLand.Land.Relief;
        Parallel.For(0, side, row =>
        {
            for (int column = 0; column < side; column++)
            {
                Vector2 at = new Vector2(node.Rect.X, node.Rect.Y) + (new Vector2(column + 0.5f, row + 0.5f) / side * new Vector2(node.Rect.Width, node.Rect.Height));
                Vector4 kind = relief?.GroundAt(at.X, at.Y) ?? default;
                Vector3 colour = Vector3.Lerp(s_sand, kind.AsVector3(), Land.Rise(0.25f, 0.75f, kind.W)) * 255;
                int pixel = ((row * side) + column) * 4;
                (pixels[pixel], pixels[pixel + 1], pixels[pixel + 2], pixels[pixel + 3]) = ((byte)colour.X, (byte)colour.Y, (byte)colour.Z, 255);
            }
        });
        PhysicalTextures_0[node.PhysicalTextureIndex].SetPixels(pixels);
    }
}
