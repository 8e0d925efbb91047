using System.Numerics;
using cfg;
using Qavi;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Shows a car on the garage's turntable.</summary>
public sealed class GarageCarRenderer : CarRenderer
{
    private const string Point = "GarageCarPoint";
    private const string Shadow = "shadow";
    private const string Turntable = "fangzi/yuanpan/shadow";
    private const float Heading = -5;
    private const double SecondsToSettle = 0.1;

    /// <summary>Where the car is to stand.</summary>
    public Vector3 Place => carModelRoot ? carModelRoot.Position : default;

    /// <summary>The placeholder goes, its shadow stays.</summary>
    public override void Init()
    {
        carModelRoot = SceneObject.Find(Point)?.Transform;
        foreach (Transform child in carModelRoot?.CopyChildren() ?? [])
        {
            if (child.Name != Shadow)
            {
                child.SceneObject.SetActive(false);
            }
        }
    }

    /// <summary>Shows the car, and lets a drag turn it together with what it stands on.</summary>
    public async GameTask ShowOnTurntable(int carId, string wheelModifyData, DragRotate? drag, CancellationToken token)
    {
        float size = KnownCars.Find(carId)?.DisplaySize ?? 1;
        ShowCarPhysicSimulator(carId, Place, new Vector3(0, Heading, 0), size, wheelModifyData);
        if (drag is null)
        {
            return;
        }

        drag.targetRigidbody = RB;
        drag.targetObject = SceneObject.Find(Turntable)?.Transform;
        await GameTask.Delay(SecondsToSettle, token);
        if (drag.targetObject is { } turntable && turntable && RB is { } body)
        {
            turntable.EulerAngles = body.Transform.EulerAngles;
        }
    }
}
