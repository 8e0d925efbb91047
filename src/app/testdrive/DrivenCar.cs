/*
 * Builds the player's car and watches over it. Create assembles car, settings, view and keyboard
 * input, then adds this component to the car. OnFrame checks for a car lying over or outside the
 * border, and ReturnToRoad sets it down where PlaceOnRoad says, the same method that the scene
 * uses for the start.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Terrain;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.TestDrive;

/// <summary>Gives the Scout a driver at the keyboard, and takes it back to the road from where it cannot go on.</summary>
[CallbackOrder(Late = -10)]
public sealed class DrivenCar : Component
{
    /// <summary>Beyond it the land has no ground to drive on.</summary>
    private const float Border = 1150;

    private CarController _car = null!;
    private Land _land = null!;
    private float _upsideDownSeconds;

    /// <summary>On the right lane, along the road.</summary>
    public static (Vector3 Place, float Heading) PlaceOnRoad(Land land, float z)
    {
        Vector2[] road = land.Roads.Lines[0];
        // The first point at or past z, but at most the last but one, because the direction needs
        // the point after it. The road must have two points or more.
        int at = Math.Clamp(Array.FindIndex(road, p => p.Y >= z), 0, road.Length - 2);
        Vector2 along = Vector2.Normalize(road[at + 1] - road[at]);
        Vector2 place = road[at] + (new Vector2(along.Y, -along.X) * 1.9f);
        return (Vectors.FromMap(place, land.SurfaceAt(place.X, place.Y) + 0.05f), MathF.Atan2(along.X, along.Y) * MathEx.RadiansToDegrees);
    }

    public static CarController Create(Vector3 place, float heading, Land land)
    {
        SceneObject made = SceneObject.Instantiate(Assets.Load<SceneObject>("cars/Car_Logic")!, place, Rotations.FromEuler(0, heading, 0));
        CarController car = made.GetComponent<CarController>()!;
        car.ApplyCarParameter(Assets.Load<CarParameter>("cars/settings/V1/Car_01"));
        car.BindView(SceneObject.Instantiate(Assets.Load<SceneObject>("cars/View/Car_01/Car_01_View")!).GetComponent<CarView>(), enableLOD: false, isSelf: true);
        SceneObject driver = new("Driver");
        CarControllerInput input = driver.AddComponent<CarControllerInput>();
        driver.AddComponent<InputKeyCode>();
        input.Init(car);
        DrivenCar driven = made.AddComponent<DrivenCar>();
        driven._land = land;
        return car;
    }

    protected override void OnStarted()
    {
        _car = GetComponent<CarController>()!;
        _car.IsPlayerVehicle = true;
    }

    protected override void OnFrame()
    {
        // An up vector below 0.3 means a tilt of more than about 72 degrees. One frame upright or
        // at 8 and faster starts the count again.
        _upsideDownSeconds = Transform.Up.Y < 0.3f && _car.SpeedInHour < 8 ? _upsideDownSeconds + Clock.DeltaTime : 0;
        Vector3 place = Transform.Position;
        if (_upsideDownSeconds > 2.5f || MathF.Abs(place.X) > Border || MathF.Abs(place.Z) > Border)
        {
            ReturnToRoad(place.Z);
        }
    }

    /// <summary>
    /// Keeps the target 100 inside the border, so z 1200 becomes 1050 and the next frame does not
    /// trigger another return. The trails are reset after the move, and this needs the view that
    /// Create has bound.
    /// </summary>
    private void ReturnToRoad(float z)
    {
        (Vector3 place, float heading) = PlaceOnRoad(_land, Math.Clamp(z, -Border + 100, Border - 100));
        _car.UpdateTransform(place, Rotations.FromEuler(0, heading, 0));
        _car.ResettingVehicle();
        _upsideDownSeconds = 0;
        _car.View!.CarVFX!.ResetAllTrails();
    }
}
