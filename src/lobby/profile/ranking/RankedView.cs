namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The best of the ranked matches.</summary>
public sealed class RankedView : RankingViewBase<RankedItem>
{
    protected override int RankType => 0;
}
