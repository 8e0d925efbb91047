using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Terrain;

/// <summary>A fixed number of pages, each with the ground's colours in one square of the terrain. Pages that are given back are kept for a while.</summary>
public sealed class RuntimeVirtualTexture : Component
{
    private readonly Queue<int> AvailableTextureIndices = new();
    private readonly SortedDictionary<long, int> Cache = [];
    private bool _hasPages;

    public static RuntimeVirtualTexture? Instance { get; private set; }

    public int TextureResolution { get; set; } = 256;

    public int TextureCount { get; set; } = 96;

    /// <summary>Colours are packed on the graphics card. Normals are not: they would show steps.</summary>
    public bool CompressTexture { get; set; }

    /// <summary>The sample that colours count from.</summary>
    public (int X, int Y) Origin { get; set; }

    public bool Log { get; set; } = true;

    /// <summary>Colours.</summary>
    public List<Texture> PhysicalTextures_0 { get; } = [];

    /// <summary>Normals.</summary>
    public List<Texture> PhysicalTextures_1 { get; } = [];

    /// <summary>Pages that had to be painted.</summary>
    internal int BakeCount { get; private set; }

    /// <summary>Gives the node a page. False when none is left: it asks again later.</summary>
    public bool AllocatePhysicalTexture(int terrainSize, Node node)
    {
        CreatePages();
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

    protected override void OnCreated() => Instance = this;

    protected override void OnDestroyed()
    {
        if (ReferenceEquals(Instance, this))
        {
            Instance = null;
        }

        PhysicalTextures_0.ForEach(DestroyNow);
        PhysicalTextures_0.Clear();
        PhysicalTextures_1.ForEach(DestroyNow);
        PhysicalTextures_1.Clear();
    }

    /// <summary>Only when the first one is asked for: until then whoever stands on the same object may change the settings.</summary>
    private void CreatePages()
    {
        if (_hasPages)
        {
            return;
        }

        _hasPages = true;
        for (int i = 0; i < TextureCount; i++)
        {
            AvailableTextureIndices.Enqueue(i);
            PhysicalTextures_0.Add(new Texture(TextureResolution, TextureResolution) { Name = $"RgbsPhysicalTexture_{i}" });
            PhysicalTextures_1.Add(new Texture(TextureResolution, TextureResolution) { Name = $"NohPhysicalTexture_{i}" });
        }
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
        PagePainter.Paint(node.Rect, PhysicalTextures_0[node.PhysicalTextureIndex], PhysicalTextures_1[node.PhysicalTextureIndex], node.Decals, node.DecalIndices);
        if (CompressTexture)
        {
            PhysicalTextures_0[node.PhysicalTextureIndex].Compress();
        }
    }
}
