using Tovan.Engine.Maths;

namespace Tovan.Core.BVH;

/// <summary>A node of the hierarchy in depth-first order: its left child follows it, the right one lies at an offset.</summary>
public struct BVHFlatNode
{
    public Bounds aabb;
    public int startIndex;

    /// <summary>Index of the right child; 0 for a leaf.</summary>
    public int rightOffset;

    /// <summary>How many nodes lie below.</summary>
    public int descendants;

    /// <summary>The first object's place in the list.</summary>
    public int first;

    public int last;
    public int depth;
}
