using System.Numerics;

namespace Tovan.Vantorra.Config;

/// <summary>A place in the world, in metres.</summary>
public sealed class PointV3
{
    public double x;
    public double y;
    public double z;

    public Vector3 ToVector3() => new((float)x, (float)y, (float)z);

    /// <summary>On the map's plane.</summary>
    public Vector3 ToVector3_ZeroY() => new((float)x, 0, (float)z);
}
