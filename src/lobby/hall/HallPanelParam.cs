using VantorraV2.Http.PeripheralSystem.Global;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Whom the hall greets.</summary>
public sealed class HallPanelParam
{
    public UserProfile? UserInfo { get; set; }

    public RankingLevelInfo? RankingLevel { get; set; }
}
