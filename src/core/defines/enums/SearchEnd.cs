namespace Tovan.Vantorra.LogicDefines.Enums;

/// <summary>Why a room looks for a match no more, as the lobby names it.</summary>
public enum SearchEnd
{
    OwnerStopped = 0,
    NobodyFound = 1,
    MateJoined = 2,
    MateLeft = 3,
    MateRemoved = 4,

    /// <summary>The line to a mate is lost, or he has closed his game.</summary>
    MateAway = 5,
}
