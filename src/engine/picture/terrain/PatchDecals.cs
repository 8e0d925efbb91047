using System.Runtime.InteropServices;
using Tovan.Engine;

namespace Tovan.Terrain;

/// <summary>All marks that are painted into the ground's pages.</summary>
public sealed class PatchDecals : EngineObject
{
    public List<DecalTemplate> Templates { get; } = [];

    /// <summary>84 bytes for each mark.</summary>
    public TextAsset? InstancesRaw { get; set; }

    public DecalInstance[] Instances { get; private set; } = [];

    public void Update()
    {
        if (InstancesRaw is { } raw && raw)
        {
            // A cut file loses its last mark, not all of them.
            Instances = [.. MemoryMarshal.Cast<byte, DecalInstance>(raw.Bytes).ToArray().Where(d => d.Index >= 0 && d.Index < Templates.Count)];
        }
    }
}
