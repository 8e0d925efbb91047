namespace Tovan.Vantorra.GamingPeripheralSystem.GoodGood;

/// <summary>The best stunts of free roam.</summary>
public sealed class GoodGoodView : RankingViewBase<GoodGoodItem>
{
    protected override int RankType => 1;
}
