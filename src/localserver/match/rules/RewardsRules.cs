namespace Tovan.LocalServer;

/// <summary>What a ranked match is worth afterwards.</summary>
internal sealed class RewardsRules
{
    public required int[] Score { get; init; } // from the first place to the last
    public required int LowestScore { get; init; }
    public required int StakePerThousand { get; init; } // a match costs more points the more one has above the lowest score
    public required int LeastForGood { get; init; } // but a good result always brings some
    public required int DoubledPerDay { get; init; }
    public required int GoodFrom { get; init; } // points; such results count double
    public required int LeastWay { get; init; } // whoever has not even come so far wins nothing
    public required int CoinsForStaying { get; init; }
    public required int StayedMs { get; init; }
    public required int CoinsPerBeaten { get; init; }
    public required int[] CoinsForPlace { get; init; } // from the first place to the last
    public required int MostCoinsPerDay { get; init; }
}
