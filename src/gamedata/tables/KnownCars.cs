using Tovan.Vantorra.Config;

namespace cfg;

/// <summary>Cars come and go with updates, and not every game has taken the same ones. Who owns a car that this game does not know, or meets one, sees another in its place.</summary>
public static class KnownCars
{
    /// <summary>The car itself, or one that everybody owns. What is no car at all stays so.</summary>
    public static int Of(int carId) =>
        carId > 0 && Kernel.Inst.GetModule<IGameplayConfig>()?.CarConfigs is { } cars && cars.GetOrDefault(carId) is null ? cars.Free().FirstOrDefault()?.Id ?? carId : carId;

    /// <summary>Everybody owns them from the first day.</summary>
    public static IEnumerable<CarConfig> Free(this CarConfigs cars) => cars.DataList.Where(static car => car.Price == 0 && car.Get == HowToGet.Coins);
}
