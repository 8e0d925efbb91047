namespace Tovan.Vantorra.GamePlay;

/// <summary>What has become of a driver, in a duel or in the match.</summary>
public enum Fate
{
    /// <summary>Nothing is decided for him.</summary>
    Open,

    DuelWon,

    /// <summary>He has lost a duel and drives on.</summary>
    DuelLost,

    /// <summary>He has lost a duel, and with it his place in the match.</summary>
    OutByDuel,

    OutInStorm,

    /// <summary>He has gone, or was away for too long.</summary>
    Left,

    /// <summary>He is out, and nobody can say any more how: it happened while the player's game was down.</summary>
    Out,

    MatchWon,
}
