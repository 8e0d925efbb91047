using Tovan.Engine;

namespace Tovan.WorldStreamer;

/// <summary>How many trees of each kind a map has, for those who plan its pools.</summary>
public sealed class LoadTreeCatalog : DataAsset
{
    public LoadTreePreLoadData[] trees = [];
}

/// <summary>One kind of tree and its number.</summary>
public sealed class LoadTreePreLoadData
{
    public string prefabKey = "";
    public int count;
}
