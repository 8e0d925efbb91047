using System.Globalization;
using cfg;
using Tovan.Engine.Interface;
using Pictures = Tovan.Vantorra.TovanUIExtend.Common.UIUtils;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>How the garage names and marks kinds and levels of cars.</summary>
public static class GarageUtils
{
    private const string GarageAtlas = "Assets/Vantorra/Qavi/GamingPeripheralSystem/Garage/Atlas/";
    private const string SignAtlas = "Assets/Vantorra/Qavi/GamingPeripheralSystem/Sign/Atlas/";

    /// <summary>All kinds that there are cars of, with "all" before them.</summary>
    public static List<CarType> TypesOf(IEnumerable<CarConfig> cars) => [.. cars.Select(static car => car.Type).Append(CarType.All).Distinct().Order()];

    public static string LevelOf(CarConfig car) => Texts.Of("GarageCarDetailPanel.cs_1", car.CarLevel.ToString(CultureInfo.InvariantCulture));

    public static string GetCarTypeName(CarType carType) => Pictures.GetCarTypeName(carType);

    public static Sprite? GetCarTypeSprite(CarType carType) => Pictures.GetCarTypeSprite(carType);

    public static Sprite? GetCarLevelSprite(int Level) => Pictures.GetSprite($"{GarageAtlas}Grade{BandOf(Level)}_Garage_T.png");

    public static Sprite? GetCarLevelSprite2(int Level) => Pictures.GetSprite($"{SignAtlas}Grade{BandOf(Level)}_SignIn_RT.png");

    internal static int BandOf(int level) => level switch { <= 3 => 1, <= 6 => 2, <= 9 => 3, _ => 4 };
}
