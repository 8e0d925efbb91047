using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>On the car itself, which a test input drives.</summary>
public sealed class CarScore_AwakeCar : CarScore_AwakeBase
{
    public override void Awake(Transform tran)
    {
        input = tran.GetComponent<CarTestInput>();
        TakeCar(tran.SceneObject);
    }
}
