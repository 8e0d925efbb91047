using System.Globalization;
using cfg;
using Tovan.Engine.Interface;
using Tovan.Vantorra.GamePlay.Model;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Who drives what, on a plate in the colour of the car's level.</summary>
internal static class RacerPlate
{
    public static void Show(PlayerModelData player, Text name, Text carName, Text carLevel, Image plate)
    {
        name.Value = player.Nickname;
        CarConfig? car = KnownCars.Find(player.CarId);
        int level = car?.CarLevel ?? player.CarLevel;
        carName.Value = car?.CarName ?? "";
        carLevel.Value = level.ToString(CultureInfo.InvariantCulture);
        plate.Sprite = Kernel.Inst.Assets?.Load<Sprite>($"Assets/Vantorra/Qavi/GamePlay/GameHUD/Atlas/Img_operate_DataBG{TeamHUDPlayerItem.QualityOf(level)}.png");
    }
}
