using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>A car with a computer driver. Its engine runs only where this game drives it.</summary>
public class AICarController : CarController
{
    /// <summary>This game drives it; else it follows what another one tells.</summary>
    [Transient]
    public bool IsLocalControl { get; set; }

    public BaseAIControl? AIControl { get; private set; }

    public CarRewindForAI? CarRewind { get; private set; }

    protected override void SetUpVehicle()
    {
        base.SetUpVehicle();
        AIControl = GetComponent<BaseAIControl>();
        CarRewind = GetComponent<CarRewindForAI>();
    }

    protected override void StepVehicleState()
    {
        if (IsLocalControl)
        {
            base.StepVehicleState();
        }
    }

    protected override void OnFrame()
    {
        if (IsLocalControl && CarView is { } view)
        {
            view.SyncTransform(Transform.Position, Transform.Rotation);
        }
    }
}
