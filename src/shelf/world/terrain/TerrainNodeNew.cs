using Tovan.Engine.Maths;

namespace Tovan.Terrain;

/// <summary>A square of the second quadtree, which paints no pages.</summary>
public sealed class TerrainNodeNew
{
    public long Hash;
    public int X;
    public int Y;
    public int Size;
    public int Area;
    public readonly TerrainNodeNew?[] Children = new TerrainNodeNew?[4];
    public NodeState State;
    public Bounds Bounds;
    public Transition Transition;

    /// <summary>Large enough for a texture painted beforehand.</summary>
    public bool UseBakedMaterial;

    public bool IsInFrustum(in Frustum frustum) => frustum.Sees(Bounds);
}
