using Tovan.Engine.Maths;

namespace Tovan.Core.BVH;

/// <summary>A node of the linear hierarchy. It covers a run of sorted places.</summary>
public struct LBVHTreeNode
{
    /// <summary>The object's place in the caller's list; -1 for an inner node.</summary>
    public int objectId;

    /// <summary>-1 for a leaf.</summary>
    public int leftChild;

    public int rightChild;
    public int parent;
    public int first;
    public int last;
    public Bounds aabb;
    public bool isLeaf;
}
