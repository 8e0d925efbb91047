namespace Tovan.LocalServer;

/// <summary>All numbers of a match, from `content/match/rules.json`. Distances are metres, times milliseconds where the name ends so.</summary>
internal sealed class MatchRules
{
    public required ModeRules[] Modes { get; init; }
    public required int MostDrivers { get; init; }
    public required int DriversLeftForFinal { get; init; }
    public required int LonelyFinalMs { get; init; }
    public required Dictionary<string, StormRules> Storms { get; init; }
    public required StartRules Start { get; init; }
    public required SamplesRules Samples { get; init; }
    public required AbsenceRules Absence { get; init; }
    public required DuelRules Duel { get; init; }
    public required FinalRules Final { get; init; }
    public required PointsRules Points { get; init; }
    public required SupplyRules Supply { get; init; }
    public required GoldRules Gold { get; init; }
    public required int Health { get; init; }
    public required int FirstCar { get; init; }
    public required int HighestCarLevel { get; init; }
    public required ComputersRules Computers { get; init; }
    public required RewardsRules Rewards { get; init; }
    public required TextsRules Texts { get; init; }
    public required RoamRules Roam { get; init; }
}
