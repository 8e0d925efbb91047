namespace Tovan.LocalServer;

/// <summary>One stage of the circle; times count from the start of the race.</summary>
internal sealed class StormStage
{
    public required int BeginsMs { get; init; }
    public required int ClosesMs { get; init; }
    public required int ClosedMs { get; init; }
    public required int FromRadius { get; init; }
    public required int ToRadius { get; init; }
    public required int CentreShift { get; init; }
    public required int DamagePerSecond { get; init; }
}
