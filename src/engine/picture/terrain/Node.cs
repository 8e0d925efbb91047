using Tovan.Engine.Maths;

namespace Tovan.Terrain;

/// <summary>One square of the terrain's quadtree. Positions and sizes count in height samples.</summary>
public sealed class Node
{
    /// <summary>The node has no page of its own.</summary>
    public const int UnallocatedIndex = -1;

    public long Hash;
    public int X;
    public int Y;
    public int Size;
    public int Area;
    public Node? Parent;
    public readonly Node?[] Children = new Node?[4];
    public NodeState State;
    public Bounds Bounds;

    /// <summary>On the map: x and z of the smallest corner, width, depth.</summary>
    public Rect Rect;

    /// <summary>The tree's pass in which it was last looked at.</summary>
    public int FrameIndex;

    /// <summary>What the ground looks like there; small nodes share that of a larger one.</summary>
    public HeightPage? Page;
    public Transition Transition;
    public PatchDecals? Decals;

    /// <summary>Marks that lie on it.</summary>
    public readonly List<int> DecalIndices = [];

    public int PhysicalTextureIndex => Page?.Layer ?? UnallocatedIndex;

    public static long GetHash(int size, int x, int y) => ((long)size << 32) | ((long)(x & 0xFFFF) << 16) | (long)(y & 0xFFFF);
}
