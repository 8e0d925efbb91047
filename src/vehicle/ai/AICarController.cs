namespace Tovan.Vantorra.Car;

/// <summary>A car with a computer driver. Its engine runs only where this game drives it.</summary>
public class AICarController : CarController
{
    /// <summary>This game drives it; else it follows what another one tells.</summary>
    public bool IsLocalControl { get; set; }

    protected override void StepVehicleState()
    {
        if (IsLocalControl)
        {
            base.StepVehicleState();
        }
    }
}
