namespace Tovan.LocalServer;

/// <summary>The one race of all who are left.</summary>
internal sealed class FinalRules
{
    public required int PrepareMs { get; init; }
    public required int NearestGoal { get; init; }
    public required int FarthestGoal { get; init; }
    public required int FastNearestGoal { get; init; }
    public required int FastFarthestGoal { get; init; }
    public required int WaitMs { get; init; }
    public required int AfterLastHumanMs { get; init; }
    public required int LongestMs { get; init; }
    public required int ResultAfterMs { get; init; }
}
