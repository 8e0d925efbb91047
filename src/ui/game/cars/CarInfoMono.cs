using System.Globalization;
using cfg;
using Qavi;
using Tovan.Core.Extends;
using Tovan.Engine;
using Tovan.Engine.Interface;
using Tovan.Vantorra.TovanUIExtend.Common;

namespace Tovan.Vantorra.TovanUIExtend;

/// <summary>Names, brand, level and class of a car. A layout sets those that it shows.</summary>
public sealed class CarInfoMono : Component
{
    private CarConfig? _carConfig;

    public TovanText? CarNameText { get; set; }

    public TovanText? CarBrandNameText { get; set; }

    public TovanText? CarLevelText { get; set; }

    public TovanText? CarTypeText { get; set; }

    public TovanImage? CarBrandImage { get; set; }

    public TovanImage? CarLevelBg { get; set; }

    public TovanImage? CarTypeImage { get; set; }

    /// <summary>Shown for rare cars only.</summary>
    public TovanImage? ImgCarRarity { get; set; }

    public CarConfig? CarConfig => _carConfig;

    public void UpdateCarInfo(CarConfig row)
    {
        _carConfig = row;
        Write(CarNameText, row.CarTitle);
        Write(CarBrandNameText, row.CarBrand);
        if (CarBrandImage && !string.IsNullOrEmpty(row.BrandLogo))
        {
            CarBrandImage.Sprite = UIUtils.GetSprite(row.BrandLogo);
            CarBrandImage.SetNativeSize();
        }

        if (CarLevelText)
        {
            CarLevelText.Value = string.Format(CultureInfo.InvariantCulture, UIUtils.Translate("GarageCarDetailPanel.cs_1"), row.CarLevel);
        }

        Show(CarLevelBg, static row => UIUtils.GetCarLevelSprite(row.CarLevel, true), row);
        if (CarTypeText)
        {
            CarTypeText.Value = UIUtils.GetCarTypeName(row.Type);
        }

        Show(CarTypeImage, static row => UIUtils.GetCarTypeSprite(row.Type), row);
        ImgCarRarity.SetActive(row.Rarity > 0);
    }

    private static void Write(Text? target, string text)
    {
        if (target)
        {
            target.Value = text;
        }
    }

    private static void Show(Image? target, Func<CarConfig, Sprite?> find, CarConfig row)
    {
        if (target)
        {
            target.Sprite = find(row);
        }
    }
}
