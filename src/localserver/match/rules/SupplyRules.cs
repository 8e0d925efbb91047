namespace Tovan.LocalServer;

/// <summary>Cars that lie about or fall from the sky.</summary>
internal sealed class SupplyRules
{
    public required int PackRange { get; init; }
    public required int AirdropRange { get; init; }
    public required int Tolerance { get; init; }
    public required int BetterPackEvery { get; init; }
    public required int PacksWithCircle { get; init; }
    public required AirdropRules[] Airdrops { get; init; }
    public required int AnnouncedBeforeMs { get; init; }
    public required int FlightDistance { get; init; }
    public required int FlightHeight { get; init; }
    public required int FlySpeed { get; init; }
    public required int FallSpeed { get; init; }
    public required int TakenMs { get; init; }
    public required int LiesMs { get; init; }
}
