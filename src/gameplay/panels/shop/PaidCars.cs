using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Gold buys the choice of a car, not yet the car: it waits at its shop until the player takes it.</summary>
public static class PaidCars
{
    public static bool WaitAnywhere => DataUtils.shops is { } shops && shops.OriginDatas.Keys.Any(WaitAt);

    /// <summary>The shop has a better car for him than he drives; to who drives one of the best, another one.</summary>
    public static bool WaitAt(int shop)
    {
        if (DataUtils.MyData is not { } self || DataUtils.shops?.OriginDatas.GetValueOrDefault(shop)?.ShoppingHistory.GetValueOrDefault(self.Uid) is not { } offer)
        {
            return false;
        }

        int best = 0;
        bool isDriven = false;
        foreach (CarInfoModelData car in offer.CarList)
        {
            isDriven |= car.Id == self.CarId;
            best = Math.Max(best, car.Level);
        }

        return best > self.CarLevel || (!isDriven && best == GameShopPanel.BestLevel);
    }
}
