using Tovan.CoreDefines.Interfaces;

namespace Tovan.Vantorra.Car;

/// <summary>The gauges of a car that somebody else drives. Nobody sends what its engine does: gear and revolutions follow from its speed, as its gearbox would have them.</summary>
public sealed class WatchedGauges : ICarGauges
{
    private static readonly CarControllerConfig s_none = new();

    private VehicleSimulator? _car;
    private CarControllerConfig _model = s_none;

    public float SpeedInHour => _car ? _car.SpeedInHour : 0;

    public bool InChangeGear => false;

    public int CurrentGear { get; private set; }

    public float EngineRPM { get; private set; }

    public float MaxRPM => _model.Engine.MaxRPM;

    public float RPMToNextGear => _model.Engine.RPMToNextGear;

    public float CutOffRPM => _model.Engine.CutOffRPM;

    public bool ABSIsActive => false;

    public bool IsTractionCut => false;

    /// <summary>Each frame.</summary>
    /// <param name="car">None: there is nobody to watch.</param>
    public void Follow(VehicleSimulator? car)
    {
        _car = car;
        _model = car && car.CarParameter is { } settings ? settings.CarController : s_none;
        int direction = car ? car.VehicleDirection : 0;
        if (direction == 0)
        {
            CurrentGear = 0;
            EngineRPM = car ? _model.Engine.MinRPM : 0;
            return;
        }

        GearboxConfig box = _model.Transmission;
        float shaft = car!.CurrentSpeed * 60 / (2 * MathF.PI * car.IWheels[0].Radius) * box.MainRatio;
        CurrentGear = direction < 0 ? -1 : GearAt(shaft, box.GearsRatio);
        float ratio = CurrentGear < 0 ? box.ReversGearRatio : CurrentGear == 0 ? 0 : box.GearsRatio[CurrentGear - 1];
        EngineRPM = Math.Clamp(shaft * ratio, _model.Engine.MinRPM, _model.Engine.CutOffRPM);
    }

    /// <summary>Up late and down later, so that it stays in a gear at an even speed.</summary>
    private int GearAt(float shaft, List<float> ratios)
    {
        int gear = Math.Clamp(CurrentGear, Math.Min(1, ratios.Count), ratios.Count);
        while (gear < ratios.Count && shaft * ratios[gear - 1] > RPMToNextGear)
        {
            gear++;
        }

        while (gear > 1 && shaft * ratios[gear - 2] < RPMToNextGear - _model.Engine.RPMToPrevGearDiff)
        {
            gear--;
        }

        return gear;
    }
}
