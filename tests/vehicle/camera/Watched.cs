using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;

namespace Tovan.Vantorra.Car.Tests;

/// <summary>A car with the player's camera behind it, and where the car is seen in a picture of 16 to 9.</summary>
internal sealed class Watched
{
    private const float Aspect = 16 / 9f;

    public Watched(CarController car)
    {
        Car = car;
        Rig = SceneObject.Instantiate(Assets.Load<SceneObject>("cars/parts/CameraRig")!).GetComponent<CameraController>()!;
        Rig.Init(car);
    }

    public CarController Car { get; }

    public CameraController Rig { get; }

    public VirtualCamera Eye => Rig.VirtualCamera!;

    /// <summary>The car's middle: -1 to 1 from edge to edge, and its distance in metres.</summary>
    public Vector3 Seen => See(Car.Transform.Position + (Vector3.UnitY * 0.7f));

    /// <summary>Degrees that the horizon leans.</summary>
    public float Lean => MathF.Asin(Eye.Transform.Right.Y) * MathEx.RadiansToDegrees;

    public Vector3 See(Vector3 point)
    {
        Vector3 at = Eye.Transform.InverseTransformPoint(point);
        float height = MathF.Tan(Eye.FieldOfView * MathEx.DegreesToRadians / 2) * at.Z;
        return new Vector3(at.X / (height * Aspect), at.Y / height, at.Z);
    }
}
