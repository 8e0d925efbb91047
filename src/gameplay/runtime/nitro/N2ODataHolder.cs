using cfg;
using SceneToolkit;
using Tovan.Engine.Maths;
using Tovan.Vantorra.Config;
using Tovan.Vantorra.GamePlay.Common;

namespace Tovan.Vantorra.GamePlay;

/// <summary>What nitro does in the player's car, and the time in which he has as much of it as he likes.</summary>
public sealed class N2ODataHolder(N2OSystem system) : IOnUpdate
{
    /// <summary>Seconds in which a whole charge comes back while nitro is endless.</summary>
    private const float iniftialN2ORecoverTime = 0.1f;

    private const float speedMultiplierInfinite = 1.5f;

    /// <summary>Endless nitro lasts, so each push is weaker.</summary>
    private const float curveMultiplierInfinite = 2;

    private float _infiniteN2OTime;

    public event Action? OnInfiniteN2OStart;

    public event Action? OnInfiniteN2OEnd;

    /// <summary>Energy that the leader of a convoy gains from a thumbs-up.</summary>
    public int thumbUpAddedEnergy { get; } = 50;

    /// <summary>Of the present car; none before there was one.</summary>
    public N2OConfig? config { get; private set; }

    public VehiclePowerType PowerType { get; private set; }

    public bool infiniteN2O { get; private set; }

    public int N2ONumStart => config?.N2ONumStart ?? 0;

    public int N2ONumMax => config?.N2ONumMax ?? 0;

    public int N2OEnergyStart => config?.N2OEnergyStart ?? 0;

    public int N2OEnergyMax => config?.N2OEnergyMax ?? 0;

    public float N2ONumIH => config?.N2ONumIH ?? 0;

    public float N2OEnergyIH => config?.N2OEnergyIH ?? 0;

    /// <summary>Seconds.</summary>
    public float N2OTime => config?.N2OTime ?? 0;

    public int N2ONumEnterBR => config?.N2ONumEnterBR ?? 0;

    public int N2ONumEnterFR => config?.N2ONumEnterFR ?? 0;

    /// <summary>Energy for each second.</summary>
    public int N2OEnergyAddTime => infiniteN2O ? MathEx.ToInt(N2OEnergyMax / iniftialN2ORecoverTime) : config?.N2OEnergyAddTime ?? 0;

    /// <summary>km/h.</summary>
    public int N2OSpeedMax => infiniteN2O ? MathEx.ToInt(speedMultiplierInfinite * (config?.N2OSpeedMax ?? 0)) : config?.N2OSpeedMax ?? 0;

    public float curveMultiplier => infiniteN2O ? 1 : curveMultiplierInfinite;

    /// <summary>The numbers for a car in the present mode.</summary>
    public static (N2OConfig? Nitro, VehiclePowerType Power) Find(int carId)
    {
        if (Kernel.Inst.GetModule<IGameplayConfig>() is not { } tables || KnownCars.Find(carId) is not { } car)
        {
            return default;
        }

        int id = FreeRoam.PlayManager.Ins is null ? car.CarN2oConfigIdDefault : car.CarN2oConfigIdFreeroam;
        return (tables.Tables.N2OTable.GetOrDefault(id), (VehiclePowerType)car.PowerType);
    }

    public void ReadData() =>
        (config, PowerType) = Find(system.carController?.CarView is { IsDestroyed: false } view ? view.CarId : DataUtils.MyData?.CarId ?? 0);

    public void StartInfiniteN2O(float timeSecond)
    {
        infiniteN2O = true;
        _infiniteN2OTime = timeSecond;
        OnInfiniteN2OStart?.Invoke();
    }

    public void StopInfiniteN2O()
    {
        if (infiniteN2O)
        {
            infiniteN2O = false;
            _infiniteN2OTime = 0;
            OnInfiniteN2OEnd?.Invoke();
        }
    }

    public void OnUpdate(float deltaTime)
    {
        if (infiniteN2O && (_infiniteN2OTime -= deltaTime) <= 0)
        {
            StopInfiniteN2O();
        }
    }
}
