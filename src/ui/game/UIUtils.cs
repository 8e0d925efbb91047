using System.Globalization;
using cfg;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine.Interface;
using Tovan.Vantorra.Config.Extends;

namespace Tovan.Vantorra.TovanUIExtend.Common;

/// <summary>Which picture shows which fact of the game, and large numbers as players read them.</summary>
public static class UIUtils
{
    /// <summary>Item numbers of cars begin here, and so do those of their pictures.</summary>
    public const int carStartIdx = 10000;

    private const string GarageAtlas = "Assets/Vantorra/Qavi/GamingPeripheralSystem/Garage/Atlas/";
    private const string SelectCarAtlas = "Assets/Vantorra/Qavi/GamePlay/GameSelectCar/Atlas/";
    private const string RatingIcons = "Assets/Vantorra/Qavi/GamePlay/GameFreeRoam/Atlas/RatingIcons/";

    /// <summary>None, with an error in the log, when it cannot be loaded; none without a word for an empty path.</summary>
    public static Sprite? GetSprite(string? path)
    {
        if (string.IsNullOrEmpty(path))
        {
            return null;
        }

        try
        {
            return Load(path);
        }
        catch (Exception error)
        {
            Kernel.Log.Error(string.Format(CultureInfo.InvariantCulture, "LoadSprite[path:{0}] Error:{1}", path, error));
            return null;
        }
    }

    public static Sprite? GetCarCommonImage(string? path) => GetSprite(path);

    /// <param name="level">1 to 10.</param>
    /// <param name="isRight">For a plate at the right edge.</param>
    public static Sprite? GetCarLevelSprite(int level, bool isRight) => GetSprite($"{GarageAtlas}Grade{((CarLevel)level).Quality}_Garage_{(isRight ? "T" : "LT")}.png");

    public static string GetCarTypeName(CarType type) => type switch
    {
        CarType.All => Translate("GarageChangeCarPanel.cs_1"),
        CarType.Racing => Translate("CarCard.xlsx_1"),
        CarType.Balance => Translate("CarCard.xlsx_2"),
        CarType.OffRoad => Translate("GarageUtils.cs_1"),
        _ => "",
    };

    public static Sprite? GetCarTypeSprite(CarType type) => Load(GarageAtlas + type switch
    {
        CarType.Racing => "Track_Common_R.png",
        CarType.Balance => "Balanced_Common_R.png",
        CarType.OffRoad => "Off-road_Common_R.png",
        _ => "All_Common_R.png",
    });

    public static Sprite? GetCarCardBgSprite(int rarity) => GetSprite(GarageAtlas + (rarity != 0 ? "SpecialCard_Common_LT.png" : "GeneralCard_Common_LT.png"));

    public static Sprite? GetCarCardBgSprite_FreeRoam(int rarity) =>
        GetSprite(SelectCarAtlas + (rarity != 0 ? "Sprites/SpecialCard_FreeRoam_LT.png" : "Sprites/GeneralCard_FreeRoam_LT.png"));

    public static Sprite? GetCarBG_InSelectCarPanel(string bgName) => GetSprite($"{SelectCarAtlas}CarBg/{bgName}.png");

    public static Sprite? GetCarBigImage_InSelectCarPanel(string imageName) => GetSprite($"{SelectCarAtlas}Car/{imageName}.png");

    public static Sprite? GetCarBigImage_InSelectCarPanel(CarConfig car) => GetCarBigImage_InSelectCarPanel($"Car_{(car.Itemid + 1) % carStartIdx:D2}");

    /// <param name="ratingLv">1 to 5; anything else is the lowest.</param>
    public static Sprite? GetGoodGoodRatingSprite(int ratingLv) => GetSprite(RatingIcons + ratingLv switch
    {
        1 => "b.png",
        2 => "a.png",
        3 => "s.png",
        4 => "ss.png",
        5 => "sss.png",
        _ => "c.png",
    });

    /// <param name="index">0 the rear wheels, 1 the front ones, else all.</param>
    /// <param name="isSelect">As it looks when it is chosen.</param>
    public static Sprite? GetWheelConfigTabSprite(int index, bool isSelect) =>
        GetSprite($"{GarageAtlas}{index switch { 0 => "Houlun", 1 => "Qianlun", _ => "Quanlun" }}{(isSelect ? "On" : "Off")}.png");

    public static Sprite? GetWheelConfigOptionSprite(string nameOption) => GetSprite(GarageAtlas + nameOption switch
    {
        "WheelWidth" => "Kuandu.png",
        "TrackWidth" => "Jianju.png",
        "Suspension" => "Xingcheng.png",
        "WheelCamber" => "Zhuanjiao.png",
        _ => "zhijing.png",
    });

    /// <summary>1,234,567.</summary>
    public static string GetStringByThousandNotation(long num) => num.ToString("#,0", CultureInfo.InvariantCulture);

    /// <summary>1,234,567.</summary>
    public static string GetStringByThousandNotation(uint num) => GetStringByThousandNotation((long)num);

    internal static string Translate(string term) =>
        Kernel.Inst.GetModule<ITranslateManager>() is { } translation ? translation.GetTranslation(term) : term;

    private static Sprite? Load(string path) =>
        (Kernel.Inst.Assets ?? throw new InvalidOperationException("The assets are not there yet.")).Load<Sprite>(path);
}
