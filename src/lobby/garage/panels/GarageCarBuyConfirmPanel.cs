using Tovan.Vantorra.LogicDefines.Enums;
using cfg;
using QaviFramework;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.TovanUIExtend;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>The price, once more, before coins leave the purse.</summary>
public partial class GarageCarBuyConfirmPanel
{
    private CarConfig cardConfig = null!;
    private bool isDiscount;
    private int carPrice;
    private bool _isBuying;

    private static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    private static CarGarageModule Garage => Lobby.GetModule<CarGarageModule>()!;

    protected override GameTask<bool> OnOpen() => GameTask.FromResult(false);

    protected override GameTask<bool> OnOpen(ParamVo param)
    {
        if (param.Get<CarConfig>() is not { } car)
        {
            return GameTask.FromResult(false);
        }

        cardConfig = car;
        isDiscount = Lobby.IsDiscountCar(car.Id, out int discountPrice);
        carPrice = isDiscount ? discountPrice : Garage.PriceOf(car.Id);
        if (!HasEnoughCoins())
        {
            // Nobody is asked about what he cannot do.
            SetActive(false);
            return GameTask.FromResult(false);
        }

        SetCarInfo();
        return GameTask.FromResult(true);
    }

    protected override void OnEventOnCloseAction() => Close();

    protected override void OnEventOnConfirmAction()
    {
        if (_isBuying)
        {
            return;
        }

        if (!HasEnoughCoins())
        {
            Close();
            return;
        }

        // One press, one purchase: a second one would only be told that the car is the player's already.
        SetBuying(true);
        Garage.BuyCar(cardConfig.Id, carPrice, isDiscount, _ => Take(), AskAgain);
    }

    /// <summary>Says so if he has not.</summary>
    private bool HasEnoughCoins()
    {
        bool hasEnough = (Lobby.GetModule<UserInfoModule>()!.UserExtraInfo?.Coin ?? 0) >= carPrice;
        if (!hasEnough)
        {
            Kernel.Inst.UI!.OpenPanel(PanelName.CommonConfirm2Panel, new CommonConfirmParam { Title = Texts.Of("GarageCarPanel.cs_1"), Content = Texts.Of("GameShopPanel_1") });
        }

        return hasEnough;
    }

    private void SetCarInfo()
    {
        TxtQuestion.Value = Texts.Of("GarageCarBuyConfirmPanel.cs_1", Coins.Of(carPrice));
        Begins.SceneObject.SetActive(!GameMode.RankTeam1v1Game.MayBeginWith(cardConfig.CarLevel));
        new GarageCarItem(GarageCarItem, null).Show(Garage.GetGarageCar(cardConfig.Id), forceShowUnlock: true);
    }

    private void SetBuying(bool isBuying)
    {
        _isBuying = isBuying;
        if (!DestroyToken.IsCancellationRequested && BtnConfirmRectTransform.GetComponent<Button>() is { } button)
        {
            button.IsInteractable = !isBuying;
        }
    }

    private void AskAgain(int? newPrice) => Garage.UpdateCarGarageList(() =>
    {
        SetBuying(false);
        if (Garage.IsUnlock(cardConfig.Id))
        {
            // It is paid, and only the answer was lost.
            Take();
        }
        else if (newPrice is { } price && !DestroyToken.IsCancellationRequested)
        {
            carPrice = price;
            SetCarInfo();
            Lobby.RequestCarDiscountInfo();
        }
    });

    private void Take()
    {
        Garage.OnGetNewCar(cardConfig.Id);
        Close();
    }
}
