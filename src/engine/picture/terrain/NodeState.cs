namespace Tovan.Terrain;

/// <summary>Whether a square of the terrain is drawn itself, or the four that it consists of.</summary>
public enum NodeState
{
    Branch = 0,
    Leaf = 1,
}
