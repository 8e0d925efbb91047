using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>The cars that one shop offers to one player.</summary>
public partial class ShopHistoryInfoModelData
{
    public ShopHistoryInfo? shopHistoryInfo { get; private set; }

    protected override void AfterFromPb(ShopHistoryInfo message) => shopHistoryInfo = message;
}
