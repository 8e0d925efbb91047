using System.Numerics;

namespace Tovan.Stage.Paths;

/// <summary>A point of the comparison between the tree and trying all.</summary>
public sealed class Node
{
    public Vector3 pos;
    public int idx;

    /// <summary>The tree found it for the last query.</summary>
    public bool flag1;

    /// <summary>Trying all found it for the last query.</summary>
    public bool flag2;
}
