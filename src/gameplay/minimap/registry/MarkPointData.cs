using System.Numerics;

namespace Tovan.Vantorra.GamePlay.Minimap;

/// <summary>What one player has marked of one kind.</summary>
public sealed class MarkPointData
{
    public Vector3 Pos { get; set; }

    /// <summary>Of the shop, the airdrop or the duel.</summary>
    public int MarkId { get; set; }
}
