using System.Globalization;
using System.Numerics;

namespace Tovan.WorldStreamer;

/// <summary>A zone of trees, listed in a tree-data asset. They stand relative to the zone's root.</summary>
public sealed class TreeStreamerZone : ObjectsStreamerZone<LoadTreeData>
{
    public const string RootName = "TreeRoot_{0}_{1}";

    protected override string RootFormat => RootName;

    private protected override (Vector3 At, List<PlacedObject> Objects) Read(LoadTreeData file, string assetResPathFormat)
    {
        string[] locations = Array.ConvertAll(file.treePrototypes, p => string.Format(CultureInfo.InvariantCulture, assetResPathFormat, p.prefabKey));
        return (file.position, [.. file.treeInstances.Select(t => new PlacedObject(locations[t.prototypeIndex], t.position, t.rotation, t.scale, 0))]);
    }
}
