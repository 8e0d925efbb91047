using System.Numerics;
using Tovan.Engine;

namespace Tovan.WorldStreamer;

/// <summary>The trees of one zone.</summary>
public sealed class LoadTreeData : DataAsset
{
    public LoadTreePrototype[] treePrototypes = [];
    public LoadTreeInstance[] treeInstances = [];

    /// <summary>Of the zone's root; the trees' poses count from it.</summary>
    public Vector3 position;
}

/// <summary>One kind of tree, by the end of its template's location.</summary>
public sealed class LoadTreePrototype
{
    public string prefabKey = "";
}

/// <summary>One tree.</summary>
public sealed class LoadTreeInstance
{
    public Vector3 position;
    public Quaternion rotation = Quaternion.Identity;
    public Vector3 scale = Vector3.One;
    public int prototypeIndex;
}
