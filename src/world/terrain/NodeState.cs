namespace Tovan.Terrain;

public enum NodeState
{
    Branch = 0,
    Leaf = 1,
}
