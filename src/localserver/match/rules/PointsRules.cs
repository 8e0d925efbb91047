namespace Tovan.LocalServer;

/// <summary>Points of a race between teams: by the order of those who arrived, and by the place of those who did not.</summary>
internal sealed class PointsRules
{
    public required int[] Arrived { get; init; }
    public required int[] Away { get; init; }
}
