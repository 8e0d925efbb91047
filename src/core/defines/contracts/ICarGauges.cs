namespace Tovan.CoreDefines.Interfaces;

/// <summary>What a dashboard reads from the car that it shows.</summary>
public interface ICarGauges
{
    /// <summary>km/h.</summary>
    float SpeedInHour { get; }

    /// <summary>Between two gears.</summary>
    bool InChangeGear { get; }

    /// <summary>-1 is reverse, 0 neutral.</summary>
    int CurrentGear { get; }

    float EngineRPM { get; }

    float MaxRPM { get; }

    /// <summary>Where the gearbox changes up.</summary>
    float RPMToNextGear { get; }

    /// <summary>Where the engine cuts its fuel.</summary>
    float CutOffRPM { get; }

    bool ABSIsActive { get; }

    /// <summary>Traction control takes power away.</summary>
    bool IsTractionCut { get; }
}
