using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>What a ranked match has changed, and how it was before.</summary>
public sealed class RiseupPanelParam
{
    public RankingChangeInfo? RankingChangeInfo { get; set; }

    public int LastRankLevel { get; set; }

    public int LastRankScore { get; set; }

    /// <summary>The highest rank, for the first time: the garage has promised a car for it.</summary>
    public bool BringsCar { get; set; }
}
