using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>How a rig finds its car.</summary>
public abstract class CarScore_AwakeBase
{
    private const float GearWindowSeconds = 100;
    private const uint GearChanges = 5;

    public ISetInput? input { get; protected set; }

    public Body? carRigidbody { get; private set; }

    public Wheel[] wheels { get; private set; } = [];

    public CarController? carController { get; private set; }

    public AdjacentFluctuateRepeatedlyCheck GearAFRC { get; } = AdjacentFluctuateRepeatedlyCheck.CreateAFRC(GearWindowSeconds, GearChanges)!;

    public bool IsComplete => input is not null && carRigidbody is not null && carController is not null;

    public abstract void Awake(Transform tran);

    protected void TakeCar(SceneObject? car)
    {
        carRigidbody = car?.GetComponent<Body>();
        carController = car?.GetComponent<CarController>();
        wheels = car?.GetComponentsInChildren<Wheel>() ?? [];
    }
}
