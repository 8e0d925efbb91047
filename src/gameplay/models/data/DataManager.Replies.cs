using cfg;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Model;
using VantorraV2;

namespace Tovan.Vantorra.GamePlay;

// What changes the models besides the state: car states, and what the shops answer.
public partial class DataManager
{
    public void UpdatePlayerPosition(PushPlayerPosition push)
    {
        for (int i = 0; i < push.Positions.Count; i++)
        {
            if (PlayerDatas.TryGetValue(push.Positions[i].Uid, out PlayerModelData? player))
            {
                player.PlayerPrivateData.UpdatePlayerPosition(push.Positions[i]);
            }
        }
    }

    public void UpdateRequestPurchaseRsp(int shopId, RspBody reply) => RecordOffer(shopId, reply.Purchase?.ShoppingHistory);

    public void UpdateRequestSelectShopCarRsp(int shopId, RspBody reply) => RecordOffer(shopId, reply.SelectCar?.ShoppingHistory);

    private void RecordOffer(int shopId, ShoppingHistory? offered)
    {
        if (offered is null || !shops.OriginDatas.TryGetValue(shopId, out ShopInfoModelData? shop))
        {
            return;
        }

        CarConfigs? cars = Kernel.Inst.GetModule<IGameplayConfig>()?.CarConfigs;
        ShopHistoryInfo history = new() { Uid = offered.Uid };
        foreach (int carId in offered.CarList)
        {
            if (cars?.GetOrDefault(carId) is { } car)
            {
                history.CarList.Add(new CarInfo { Id = carId, Level = car.CarLevel });
            }
        }

        shop.Record(history);
    }
}
