using System.Numerics;
using System.Runtime.InteropServices;
using Tovan.Engine;
using Tovan.Engine.Maths;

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
