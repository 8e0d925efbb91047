using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.FreeRoam;

/// <summary>What a convoy asks of a car, whether physics drive it or not.</summary>
internal static class FormationCars
{
    private const int FrontLeft = 0;
    private const int BackLeft = 2;

    public static WheelCollider? Front(ICar? car) => WheelOf(car, FrontLeft);

    public static WheelCollider? Back(ICar? car) => WheelOf(car, BackLeft);

    public static (float Front, float Back) Radius(ICar? car) => OffsetOf(car) is { } offset ? (offset.FrontRadius, offset.BackRadius) : default;

    public static (float Height, float Angle) Offset(ICar? car) => OffsetOf(car) is { } offset ? (offset.OffsetHeight, offset.OffsetAngle) : default;

    private static WheelCollider? WheelOf(ICar? car, int place) =>
        car.IsAlive() && place < car.IWheels.Count ? car.IWheels[place].WheelTransform.SceneObject.GetComponent<WheelCollider>() : null;

    private static WheelTuningOffset? OffsetOf(ICar? car) => car.IsAlive() ? car.CarParameter?.wheelTuningLimit.offset : null;
}
