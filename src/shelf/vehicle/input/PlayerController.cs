/*
 * Takes a car over in two steps: Init hands it to the base class and then to the served objects,
 * and UnInit takes it back from them in the same order. EnterInCar and OnStarted lead into the
 * first step, ExitFromCar into the second. The IsPlayerVehicle flag on the car is raised last on
 * entry and lowered first on release.
 */
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Makes a car the local player's outside of matches: hands, camera and displays go over to it together.</summary>
public sealed class PlayerController : InitializePlayer
{
    /// <summary>Entered at the start, if any.</summary>
    public CarController? TargetVehicle;

    /// <summary>All that serve the player's car.</summary>
    public List<InitializePlayer> InitializeObjects = [];

    public event Action<CarController>? OnExitAction;

    /// <summary>The one made last.</summary>
    public static PlayerController? Instance { get; private set; }

    [Transient]
    public bool CanExitFromCar { get; set; }

    public void EnterInCar(CarController car)
    {
        // The cast picks the ICar overload of the base class instead of the override below.
        Init((ICar)car);
        CanExitFromCar = true;
    }

    public void ExitFromCar()
    {
        // The car is kept in a local, so handlers get it after UnInit has let go of it.
        if (CanExitFromCar && carController is { } car)
        {
            UnInit();
            OnExitAction?.Invoke(car);
        }
    }

    public override void UnInit()
    {
        // The second test is the component's own truth value: a car that fails it is left alone,
        // but the served objects are still released.
        if (carController is { } car && car)
        {
            car.StopEngine();
            car.IsPlayerVehicle = false;
        }

        base.UnInit();
        foreach (InitializePlayer served in InitializeObjects)
        {
            served.UnInit();
        }
    }

    protected override void Init(CarController car)
    {
        base.Init(car);
        foreach (InitializePlayer served in InitializeObjects)
        {
            served.Init(car);
        }

        car.IsPlayerVehicle = true;
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnStarted()
    {
        if (TargetVehicle)
        {
            // Unlike EnterInCar this leaves CanExitFromCar as it is, so ExitFromCar does nothing
            // until someone sets it.
            Init((ICar)TargetVehicle);
            TargetVehicle.ApplyCarParameter(TargetVehicle.Parameter);
        }
    }

    protected override void OnDestroyed()
    {
        if (carController is { } car && car)
        {
            car.IsPlayerVehicle = false;
        }
    }
}
