using Tovan.Engine.Interface;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamingPeripheralSystem.Tests;

/// <summary>Money for cars.</summary>
public sealed class GarageTests : LobbyWorld
{
    private const int Affordable = 1003;
    private const int Dear = 1008;

    private static CarGarageModule Garage => Lobby.GetModule<CarGarageModule>()!;

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_car_is_paid_once_however_often_the_button_is_pressed_and_if_the_answer_breaks_off(bool breaksOff)
    {
        EnterHall();
        long coins = Lobby.GetUserCoin();
        Lobby.EnterState<CarGarageModule, int, bool>(Affordable, false);
        Press(PanelName.GarageCarPanel, "BtnBuyCar");
        WaitUntil(static () => IsOpen(PanelName.GarageCarBuyConfirmPanel), "the question");
        Net.FaultAt = breaksOff ? "BuyCarInGarage" : null;
        Press(PanelName.GarageCarBuyConfirmPanel, "BtnConfirmRectTransform");
        Part<Button>(PanelName.GarageCarBuyConfirmPanel, "BtnConfirmRectTransform").Click();
        WaitUntil(() => Net.Paths.Any(static path => path.Contains("BuyCarInGarage", StringComparison.Ordinal)), "the purchase");
        Thread.Sleep(100);
        Net.FaultAt = null;
        WaitUntil(static () => Garage.IsUnlock(Affordable), "the car");
        WaitUntil(() => Lobby.GetUserCoin() < coins, "the bill");
        Frames(50);
        Assert.Equal(coins - 1500, Lobby.GetUserCoin());
    }

    [Fact]
    public void Without_coins_nothing_is_bought()
    {
        EnterHall();
        long coins = Lobby.GetUserCoin();
        Lobby.EnterState<CarGarageModule, int, bool>(Dear, false);
        Press(PanelName.GarageCarPanel, "BtnBuyCar");
        Press(PanelName.GarageCarBuyConfirmPanel, "BtnConfirmRectTransform");
        WaitUntil(static () => IsOpen(PanelName.CommonConfirm2Panel), "the word about coins");
        Assert.DoesNotContain(Net.Paths, static path => path.Contains("BuyCarInGarage", StringComparison.Ordinal));
        Assert.Equal((coins, false), (Lobby.GetUserCoin(), Garage.IsUnlock(Dear)));
    }
}
