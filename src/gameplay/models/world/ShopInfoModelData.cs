using VantorraV2;

namespace Tovan.Vantorra.GamePlay.Model;

/// <summary>A shop of the match, with the cars that it has offered to each player.</summary>
public partial class ShopInfoModelData
{
    /// <summary>By uid; a player keeps his model as long as the shop is there.</summary>
    public Dictionary<int, ShopHistoryInfoModelData> ShoppingHistory { get; private set; } = null!;

    public void Record(ShopHistoryInfo offer)
    {
        if (!ShoppingHistory.TryGetValue(offer.Uid, out ShopHistoryInfoModelData? history))
        {
            ShoppingHistory[offer.Uid] = history = new ShopHistoryInfoModelData();
        }

        history.From(offer);
    }

    protected override void LogicInit() => ShoppingHistory = [];

    protected override void AfterFromPb(ShopInfo message)
    {
        for (int i = 0; i < message.RefreshHistory.Count; i++)
        {
            Record(message.RefreshHistory[i]);
        }

        Updated();
    }
}
