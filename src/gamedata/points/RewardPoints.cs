using System.Numerics;

namespace Tovan.Vantorra.Config;

/// <summary>The things to collect in free roam: areas, lines in them, points on them.</summary>
public sealed class RewardPoints
{
    public RewardArea[]? area;
}

/// <summary>The lines of one area.</summary>
public sealed class RewardArea
{
    public RewardLine[]? lines;
}

/// <summary>Points that are driven through one after the other.</summary>
public sealed class RewardLine
{
    public RewardPoint[]? points;
}

/// <summary>One thing to collect. The server knows it by zone and index.</summary>
public sealed class RewardPoint
{
    public Vector3 pos;
    public Quaternion rot;
    public RewardPointType type;
    public int zone;
    public int line;
    public int index;
}

/// <summary>Three sorts of money.</summary>
public enum RewardPointType
{
    MoneyA = 0,
    MoneyB = 1,
    MoneyC = 2,
}
