using cfg;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine.Interface;
using Tovan.Engine.Maths;
using Pictures = Tovan.Vantorra.TovanUIExtend.Common.UIUtils;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Maker and name of a car. Rare ones have a golden plate with dark letters.</summary>
internal readonly record struct CarPlate(Image Maker, TovanText MakerName, TovanText Name, Image Plate, Image RarePlate, Image Star)
{
    private static readonly Colour s_onGold = Colour.Parse("#333C2E");
    private static readonly Colour s_makerName = Colour.Parse("#9F9F9F");

    public void Show(CarConfig car)
    {
        bool isRare = car.Rarity != 0;
        MakerName.Value = car.CarBrand;
        Name.Value = car.CarTitle;
        MakerName.Colour = isRare ? s_onGold : s_makerName;
        Name.Colour = isRare ? s_onGold : Colour.White;
        Star.SetActive(isRare);
        RarePlate.SetActive(isRare);
        Plate.SetActive(!isRare);
        ShowMaker(Maker, car);
    }

    /// <summary>A car without a sign of its maker leaves the usual one.</summary>
    public static void ShowMaker(Image picture, CarConfig car)
    {
        if (!string.IsNullOrEmpty(car.BrandLogo))
        {
            picture.Sprite = Pictures.GetSprite(car.BrandLogo);
            picture.SetNativeSize();
        }
    }
}
