using Tovan.Engine;
using Tovan.Vantorra.GamingPeripheralSystem.UserInfo;
using Tovan.Vantorra.GamingPeripheralSystem.Utils;
using VantorraV2.Home;
using VantorraV2.Http.PeripheralSystem.Home;

namespace Tovan.Vantorra.GamingPeripheralSystem.Hall.PopEvents;

/// <summary>A car is on sale: the way to it, from the hall to the button that buys it. The garage leads on from its door.</summary>
public sealed class BuyCarPopEvent : HallPopEvent
{
    private const string GarageButton = "HallPanel:BtnGarage";
    private const float SecondsToFind = 3;

    private static GamingPeripheralSystem Lobby => GamingPeripheralSystem.Instance;

    protected override void OnExcute()
    {
        Lobby.BuyCarGuiding = false;
        HomeDataManager.Inst.ReqNeedBuyCarGuide(new NeedBuyCarGuideCs(), offer => Guide(offer).Forget(), (code, message, _) =>
        {
            Kernel.Log.Error("ReqNeedBuyCarGuide Error: {0} {1}", code, message);
            Complete(true);
        });
    }

    private async GameTask Guide(NeedBuyCarGuideSc offer)
    {
        bool isGuided = offer.NeedGuide && Lobby.GetModule<UserInfoModule>()!.UserExtraInfo is { Coin: > 0 };
        try
        {
            if (isGuided)
            {
                Lobby.BuyCarGuiding = true;
                Lobby.buyCarGuideInfo = offer;
                if (await DoGuide_BuyCar())
                {
                    // Whoever leaves the garage has bought it, or does not want it.
                    await GameTask.Until(static () => !Lobby.BuyCarGuiding);
                }

                Lobby.BuyCarGuiding = false;
            }
        }
        finally
        {
            Complete(!isGuided);
        }
    }

    private static GameTask<bool> DoGuide_BuyCar()
    {
        Lobby.TrackBuyCarGuide(1);
        return GuideUtils.EnforceClickBtn(new EnforceClickBtnParam(GarageButton), SecondsToFind, default, GuideUtils.GetLocalizationString("BuyCarGuideTxT_0"));
    }
}
