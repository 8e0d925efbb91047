namespace Tovan.LocalServer;

/// <summary>Free roam.</summary>
internal sealed class RoamRules
{
    public required int Places { get; init; }
    public required int Computers { get; init; }
    public required int FreeRange { get; init; }
    public required int HangUpSeconds { get; init; }
    public required int RewardRange { get; init; }
    public required int RewardCoins { get; init; }
    public required int HighestCycle { get; init; } // as far as the display counts
    public required float HighestMultiplier { get; init; }
    public required int ScorePerCoin { get; init; }
    public required int MostCoinsPerMinute { get; init; }
    public required int DuelRange { get; init; }
    public required int AskMs { get; init; }
    public required int PrepareMs { get; init; }
    public required int LongestMs { get; init; }
    public required int NearestGoal { get; init; }
    public required int FarthestGoal { get; init; }
    public required int ListedMs { get; init; }
    public required int ComputerAnswersMs { get; init; }
    public required int ConvoyRange { get; init; }
    public required int ConvoyCars { get; init; }
    public required int LeadAnswerMs { get; init; }
    public required int HearingRange { get; init; }
}
