using System.Globalization;
using cfg;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config.Extends;

namespace Tovan.Vantorra.GamePlay;

/// <summary>A car's name and level, on a plate in the colour of its class.</summary>
public partial class CarLevelItem
{
    private const string Plate = "Assets/Vantorra/Qavi/GamePlay/GameHUD/Atlas/ui_hud_car_title_bg_{0}_{1}.png";

    /// <param name="level">None: as it is in the shop.</param>
    public void Show(int carId, int? level = null)
    {
        if (KnownCars.Find(carId) is { } car)
        {
            CarLevel shown = level ?? car.CarLevel;
            CarName.SetValue(car.CarName);
            CarLevel.SetValue(shown);
            SetBgImg(shown.Quality, right: true);
        }
    }

    /// <param name="right">For a plate at the right edge.</param>
    public void SetBgImg(int quality, bool right)
    {
        SetRight.SetValue(right);
        ImgCarLevelLeft.Sprite = Kernel.Inst.Assets!.Load<Sprite>(string.Format(CultureInfo.InvariantCulture, Plate, right ? "right" : "left", quality));
    }
}
