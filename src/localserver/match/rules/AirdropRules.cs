namespace Tovan.LocalServer;

/// <summary>One airdrop; its landing counts from the start of the race.</summary>
internal sealed class AirdropRules
{
    public required int LandsMs { get; init; }
    public required int LowestLevel { get; init; }
    public required int HighestLevel { get; init; }
}
