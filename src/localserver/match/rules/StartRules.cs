namespace Tovan.LocalServer;

/// <summary>Where drivers begin.</summary>
internal sealed class StartRules
{
    public required int SquareSide { get; init; }
    public required int Height { get; init; }
    public required int ComputersChooseBeforeEndMs { get; init; }
    public required int ComputersInCell { get; init; }
    public required int FastPacks { get; init; }
    public required int FastPackRange { get; init; }
}
