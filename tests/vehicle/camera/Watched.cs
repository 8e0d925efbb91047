using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car.Tests;

/// <summary>A car with the player's camera behind it, and what of it a picture of 16 to 9 shows.</summary>
internal sealed class Watched
{
    private const float Aspect = 16 / 9f;

    private Vector3 _lastSeen;
    private Vector3 _lastEye;
    private Vector3 _lastCar;
    private float _hiddenSeconds;
    private bool _hasLast;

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

    // The worst of all frames so far.
    public float FarthestOut { get; private set; }

    public float Nearest { get; private set; } = float.MaxValue;

    public float LargestLean { get; private set; }

    /// <summary>Of the car in the picture, from one frame to the next.</summary>
    public float LargestJump { get; private set; }

    /// <summary>Metres that the eye moved in one frame beyond what the car did.</summary>
    public float LargestLeap { get; private set; }

    public float LongestHidden { get; private set; }

    /// <summary>Looks at the frame that has just been drawn.</summary>
    public void Take(float seconds)
    {
        Vector3 seen = Seen;
        Vector3 eye = Eye.Transform.Position;
        Vector3 car = Car.Transform.Position;
        FarthestOut = MathF.Max(FarthestOut, MathF.Max(MathF.Abs(seen.X), MathF.Abs(seen.Y)));
        Nearest = MathF.Min(Nearest, seen.Z);
        LargestLean = MathF.Max(LargestLean, MathF.Abs(Lean));
        if (_hasLast)
        {
            LargestJump = MathF.Max(LargestJump, Vector2.Distance(new Vector2(seen.X, seen.Y), new Vector2(_lastSeen.X, _lastSeen.Y)));
            LargestLeap = MathF.Max(LargestLeap, Vector3.Distance(eye, _lastEye) - Vector3.Distance(car, _lastCar));
        }

        // All else opens before the car.
        bool isHidden = PhysicsWorld.Linecast(eye, car + (Vector3.UnitY * 1.2f), out _, Layers.Mask("Ground"));
        _hiddenSeconds = isHidden ? _hiddenSeconds + seconds : 0;
        LongestHidden = MathF.Max(LongestHidden, _hiddenSeconds);
        (_lastSeen, _lastEye, _lastCar, _hasLast) = (seen, eye, car, true);
    }

    public Vector3 See(Vector3 point)
    {
        Vector3 at = Eye.Transform.InverseTransformPoint(point);
        float height = MathF.Tan(Eye.FieldOfView * MathEx.DegreesToRadians / 2) * at.Z;
        return new Vector3(at.X / (height * Aspect), at.Y / height, at.Z);
    }
}
