using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>From the player's input through the camera beside it.</summary>
public sealed class CarScore_AwakeInput : CarScore_AwakeBase
{
    public override void Awake(Transform tran)
    {
        input = tran.GetComponent<CarControllerInput>();
        TakeCar(tran.Parent?.SceneObject.GetComponentsInChildren<CameraController>().FirstOrDefault()?.Car?.RB?.SceneObject);
    }
}
