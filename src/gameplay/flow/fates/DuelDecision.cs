namespace Tovan.Vantorra.GamePlay;

/// <summary>What has decided a duel.</summary>
public enum DuelDecision
{
    /// <summary>Somebody has reached the goal.</summary>
    Arrival,

    /// <summary>Nobody has; whoever was nearer has won.</summary>
    Distance,

    /// <summary>One side has gone out of the race.</summary>
    Absence,
}
