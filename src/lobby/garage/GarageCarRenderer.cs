using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.GamingPeripheralSystem;

/// <summary>Shows a car on the garage's turntable.</summary>
public sealed class GarageCarRenderer : CarRenderer
{
    private const string Point = "GarageCarPoint";
    private const string Shadow = "shadow";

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
}
