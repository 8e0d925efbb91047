using System.Numerics;
using System.Runtime.InteropServices;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Terrain;

namespace Tovan.Terrain;

/// <summary>How high and how low the ground is in each patch of each size.</summary>
public sealed class PatchBounds : EngineObject
{
    /// <summary>Samples in a row.</summary>
    public int Resolution;

    /// <summary>Metres of one unit of height.</summary>
    public float HeightScale = 1;

    public int MinPatchSize = 8;
    public int MaxPatchSize = 1024;
    public int LodCount;

    /// <summary>For each patch size the table as it is stored: four bytes a patch.</summary>
    public Dictionary<int, TextAsset> PatchHeightsRaw = [];

    public Dictionary<int, PatchHeight[]> PatchHeights { get; private set; } = [];

    /// <summary>Measures a land for all patch sizes. Heights count from <paramref name="lowest"/>, in tenths of a metre.</summary>
    public static PatchBounds Of(Land land, Vector2 corner, float spacing, int samples, int minPatchSize, float lowest)
    {
        PatchBounds bounds = new() { Resolution = samples, HeightScale = 0.1f, MinPatchSize = minPatchSize, MaxPatchSize = samples };
        for (int size = minPatchSize; size <= samples; size *= 2)
        {
            int across = samples / size;
            PatchHeight[] table = new PatchHeight[across * across];
            int patch = size;
            Parallel.For(0, table.Length, i =>
            {
                const int looks = 24;
                Span<float> heights = stackalloc float[looks * looks];
                float side = patch * spacing;
                land.SampleHeights(corner.X + (i % across * side), corner.Y + (i / across * side), side / (looks - 1), looks, looks, heights);
                (float low, float high) = (float.MaxValue, float.MinValue);
                foreach (float height in heights)
                {
                    (low, high) = (MathF.Min(low, height), MathF.Max(high, height));
                }

                table[i] = new PatchHeight((ushort)Math.Max(0, (low - lowest) * 10), (ushort)Math.Max(0, ((high - lowest) * 10) + 1));
            });
            bounds.PatchHeightsRaw[size] = new TextAsset(MemoryMarshal.AsBytes(table.AsSpan()).ToArray());
        }

        return bounds;
    }

    public void Update() =>
        PatchHeights = PatchHeightsRaw.Where(static t => t.Value).ToDictionary(static t => t.Key, static t => MemoryMarshal.Cast<byte, PatchHeight>(t.Value.Bytes).ToArray());

    public int GetIndex(int x, int y, int size) => ((y / size * Resolution) / size) + (x / size);

    public Bounds GetBounds(int x, int y, int size, (int X, int Y) originTS, Vector3 originWS, Vector2 scale)
    {
        int patch = Math.Max(MinPatchSize, size);
        if (!PatchHeights.TryGetValue(patch, out PatchHeight[]? table))
        {
            throw new InvalidOperationException($"There are no heights for patches of {patch} samples.");
        }

        (x, y) = (x - originTS.X, y - originTS.Y);
        PatchHeight range = table[GetIndex(x, y, patch)];
        Vector3 low = originWS + new Vector3(scale.X * x, HeightScale * range.Min, scale.Y * y);
        return Bounds.FromMinMax(low, low + new Vector3(scale.X * size, HeightScale * (range.Max - range.Min), scale.Y * size));
    }
}
