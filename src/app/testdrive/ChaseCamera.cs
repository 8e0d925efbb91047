using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Engine.Terrain;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.TestDrive;

/// <summary>Stays behind the car, a little late in bends, and opens its view with the speed.</summary>
public sealed class ChaseCamera : Component
{
    private const float Behind = 6.6f;
    private const float Above = 2.5f;

    /// <summary>Metres that it keeps from the sand.</summary>
    private const float Clearance = 0.9f;

    private ICar _car = null!;
    private Land _land = null!;
    private VirtualCamera _view = null!;
    private Vector3 _heading;
    private float _height;

    public void Follow(ICar car, Land land)
    {
        (_car, _land) = (car, land);
        _heading = Vectors.Normalise(Vectors.Flat(car.VisualTransform.Forward));
        _height = car.VisualTransform.Position.Y;
        _view = SceneObject.AddComponent<VirtualCamera>();
        Place();
    }

    protected override void OnLateFrame()
    {
        Vector3 velocity = Vectors.Flat(_car.Velocity);
        Vector3 nose = Vectors.Normalise(Vectors.Flat(_car.VisualTransform.Forward));

        // In a drift the way counts more than the nose; backwards it does not.
        Vector3 wanted = Vector3.Dot(velocity, nose) > 4 ? Vectors.Normalise(nose + Vectors.Normalise(velocity)) : nose;
        float part = 1 - MathF.Exp(-4.2f * Clock.DeltaTime);
        _heading = Vectors.Normalise(Vector3.Lerp(_heading, wanted, part) + (wanted * 0.001f));

        // Ripples of the ground must not shake the whole picture.
        _height += (_car.VisualTransform.Position.Y - _height) * (1 - MathF.Exp(-9 * Clock.DeltaTime));
        Place();
    }

    private void Place()
    {
        float speed = Math.Clamp(_car.SpeedInHour / 130, 0, 1);
        Vector3 car = _car.VisualTransform.Position with { Y = _height };
        Vector3 eye = car - (_heading * (Behind + (speed * 0.9f))) + new Vector3(0, Above, 0);
        eye.Y = MathF.Max(eye.Y, _land.SurfaceAt(eye.X, eye.Z) + Clearance);
        Transform.Position = eye;
        Transform.LookAt(car + (_heading * 3) + new Vector3(0, 1.15f, 0));
        _view.FieldOfView = 56 + (speed * 14);
    }
}
