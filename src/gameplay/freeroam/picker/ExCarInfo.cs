using Tovan.Vantorra.LogicDefines.Interfaces;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>What a car is to the player at the moment.</summary>
/// <param name="discountPrice">-1 without a discount.</param>
public readonly record struct ExCarInfo(bool isUnlock, bool isFavorite, bool isDiscount, int price, int discountPrice)
{
    /// <summary>Lists sort by it before the number of the car.</summary>
    public int Weight => (isUnlock ? 4 : isDiscount ? 1 : 0) + (isFavorite ? 2 : 0);

    public static ExCarInfo Of(int carId)
    {
        if (Kernel.Inst.GetModule<IGamingPeripheralSystem>() is not { } lobby)
        {
            return default;
        }

        bool isDiscount = lobby.IsDiscountCar(carId, out int discountPrice);
        return new ExCarInfo(lobby.IsUnlockCar(carId), lobby.IsMyFavoriteCar(carId), isDiscount, lobby.GetCarPrice(carId), discountPrice);
    }
}
