using Tovan.Vantorra.Config;

namespace cfg;

/// <summary>Cars come and go with updates, and not every game has taken the same ones. Who owns a car that this game does not know, or meets one, sees another in its place.</summary>
public static class KnownCars
{
    private static CarConfigs? All => Kernel.Inst.GetModule<IGameplayConfig>()?.CarConfigs;

    /// <summary>None for what is no car at all.</summary>
    /// <param name="level">Of the unknown car, if somebody has told it: the other one should be as good.</param>
    public static CarConfig? Find(int carId, int level = 0) => carId <= 0 || All is not { } cars ? null
        : cars.GetOrDefault(carId) ?? cars.DataList.FirstOrDefault(car => car.CarLevel == level) ?? cars.Free().FirstOrDefault();

    /// <summary>The number of the car that is seen.</summary>
    public static int Of(int carId, int level = 0) => Find(carId, level)?.Id ?? carId;

    /// <summary>Everybody owns them from the first day.</summary>
    public static IEnumerable<CarConfig> Free(this CarConfigs cars) => cars.DataList.Where(static car => car.Price == 0 && car.Get == HowToGet.Coins);
}
