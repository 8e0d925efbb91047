namespace Tovan.Vantorra.GamePlay.Enums;

/// <summary>What a player has marked. The server keeps marks by these numbers.</summary>
public enum EMarkPointType
{
    None = -1,

    /// <summary>A place on the ground.</summary>
    Custom = 0,
    Shop = 1,
    Airdrop = 2,

    /// <summary>The goal of a duel.</summary>
    PkEnd = 3,
    OtherPlayer = 4,
}
