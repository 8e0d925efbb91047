namespace Tovan.LocalServer;

/// <summary>What a ranked match is worth afterwards.</summary>
internal sealed class RewardsRules
{
    public required int[] SoloScore { get; init; }
    public required int[] TeamScore { get; init; }
    public required int LowestScore { get; init; }
    public required int DoubledPerDay { get; init; }
    public required int DoubledToPlace { get; init; }
    public required int CoinsForStaying { get; init; }
    public required int StayedMs { get; init; }
    public required int CoinsPerBeaten { get; init; }
    public required int[] CoinsForPlace { get; init; }
    public required int MostCoinsPerDay { get; init; }
}
