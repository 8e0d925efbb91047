using Tovan.Engine;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay;

/// <summary>Whose car is it?</summary>
public static class CarControllerExtensions
{
    public static int Uid(this ICar? vehicle) => DataOf(vehicle)?.Uid ?? 0;

    public static int Team(this ICar? vehicle) => DataOf(vehicle)?.Team ?? 0;

    public static bool IsSelfCar(this ICar? car) => car.Uid() == (Kernel.Inst.Account?.Uid ?? 0);

    private static CarData? DataOf(ICar? vehicle) => vehicle.IsAlive() && vehicle is Component car ? car.GetComponent<CarData>() : null;
}
