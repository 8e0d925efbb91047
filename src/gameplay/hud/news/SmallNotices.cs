using System.Globalization;
using cfg;
using Tovan.Core;
using Tovan.Core.Extends;
using Tovan.Core.Utils;
using Tovan.Engine;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A new car, the next air drop, and that the car is being put back on the road.</summary>
internal sealed class SmallNotices : HudSection
{
    private readonly HudBanner CarPack_YouGot;
    private readonly Transform Reset_ResettingVehicle;

    public SmallNotices(MatchHud hud) : base(hud)
    {
        CarPack_YouGot = new HudBanner(hud, hud.Parts.YouGot, VoiceKind.Notice);
        Reset_ResettingVehicle = hud.Parts.ResettingVehicle;
        Voices.Add(hud.Parts.ResettingVehicle, VoiceKind.Notice);
        this.Listen(EventName.SHOW_YOU_GOT, OnShowYouGot);
        this.Listen(EventName.SHOW_AIRDROP_AIRDROP_PREVIEW, OnShowAirdropPreview);
        this.Listen(EventName.SHOW_RESET_RESETTING_VEHICLE, active => Reset_ResettingVehicle.SetActive(active));
    }

    private void OnShowYouGot(int carId)
    {
        if (KnownCars.Find(carId) is { } car)
        {
            Hud.Parts.TextWhoseCar.Value = CarManager.Instance?.Watching.WatchCar?.PlayerData is { } watched ? Texts.Of("Hud.NewCarOf", watched.Nickname) : Texts.Of("Hud.NewCar");
            Hud.Parts.TextGain.Value = car.CarName;
            CarPack_YouGot.WaitForAnimatorEnd().Forget();
        }
    }

    private static void OnShowAirdropPreview(long startTimestamp)
    {
        double seconds = (startTimestamp - TimeUtil.GetServerTimestamp()) / 1000.0;
        if (seconds > 0)
        {
            Tip.Show(GameTipType.AirdropPreview, seconds.ToString("F0", CultureInfo.InvariantCulture));
        }
    }
}
