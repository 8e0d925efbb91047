using System.Numerics;

namespace Tovan.Engine.Navigation;

/// <summary>A crossing or bend of the net that cars can drive on.</summary>
[ContentRecord]
public sealed class PathPoint
{
    public Vector3 At { get; set; }

    /// <summary>The points that can be driven to straight from here, by their place in the list. Both ways.</summary>
    public int[] To { get; set; } = [];
}
