using System.Numerics;
using Tovan.Engine.Physics;

namespace Tovan.Engine.Tests;

/// <summary>A plain off-road car: hull, four wheels and the four controls. The game's own cars have more to them: this one shows what the engine's wheels do.</summary>
public sealed class PlainCar : Component
{
    /// <summary>N·m at each wheel, as long as the engine has the power for it.</summary>
    private const float TopMotorTorque = 900;

    /// <summary>Watts at each wheel.</summary>
    private const float TopPower = 40_000;
    private const float TopBrakeTorque = 2_500;

    /// <summary>Front left, front right, back left, back right.</summary>
    public WheelCollider[] Wheels = [];

    public Body Body = null!;

    /// <summary>-1 to 1.</summary>
    public float Throttle;

    public float Brake;

    public bool HandBrake;

    /// <summary>Degrees, positive to the right.</summary>
    public float Steer;

    public float SpeedKmh => Body.Velocity.Length() * 3.6f;

    public bool IsGrounded => Array.TrueForAll(Wheels, static w => w.IsGrounded);

    /// <summary>Metres from the hull's origin to the ground of a car at rest.</summary>
    public const float RestHeight = 0.58f;

    public static PlainCar Create(Vector3 position, float headingDegrees = 0)
    {
        SceneObject root = new("Car") { Layer = Layers.CarBody };
        root.SetActive(false);
        root.Transform.SetPose(position, Quaternion.CreateFromAxisAngle(Vector3.UnitY, headingDegrees * MathF.PI / 180));
        PlainCar car = root.AddComponent<PlainCar>();
        car.Body = root.AddComponent<Body>();
        car.Body.Mass = 1_500;
        car.Body.Drag = 0.02f;
        car.Body.CentreOfMass = Vector3.Zero;
        BoxCollider hull = root.AddComponent<BoxCollider>();
        hull.Centre = new Vector3(0, 0.35f, 0);
        hull.Size = new Vector3(1.8f, 0.8f, 4.2f);
        car.Wheels = [car.AddWheel("FL", -0.8f, 1.35f), car.AddWheel("FR", 0.8f, 1.35f), car.AddWheel("BL", -0.8f, -1.35f), car.AddWheel("BR", 0.8f, -1.35f)];
        root.SetActive(true);
        return car;
    }

    protected override void OnPhysicsStep()
    {
        for (int i = 0; i < Wheels.Length; i++)
        {
            WheelCollider wheel = Wheels[i];
            float spin = MathF.Abs(wheel.Rpm) * MathF.PI / 30;
            wheel.MotorTorque = Throttle * MathF.Min(TopMotorTorque, TopPower / MathF.Max(spin, 1));
            wheel.BrakeTorque = HandBrake && i > 1 ? TopBrakeTorque : Brake * TopBrakeTorque;
            wheel.SteerAngle = i < 2 ? Steer : 0;

            // A spinning or locked tyre has little left for the sides: that is what makes a hand brake turn.
            wheel.GetGroundHit(out WheelHit hit);
            float overSlip = MathF.Abs(hit.ForwardSlip) / wheel.ForwardFriction.ExtremumSlip;
            FrictionCurve side = wheel.SidewaysFriction;
            side.Stiffness = 0.3f + (0.7f * Math.Clamp(2 - overSlip, 0, 1));
            wheel.SidewaysFriction = side;
        }
    }

    private WheelCollider AddWheel(string name, float x, float z)
    {
        SceneObject corner = new(name) { Layer = Layers.Number("CarWheel") };
        corner.Transform.SetParent(Transform, keepWorldPose: false);
        corner.Transform.LocalPosition = new Vector3(x, 0, z);
        WheelCollider wheel = corner.AddComponent<WheelCollider>();
        wheel.Mass = 30;
        wheel.Radius = 0.4f;
        wheel.SuspensionDistance = 0.3f;
        wheel.SuspensionSpring = new SuspensionSpring(30_000, 4_200, 0.6f);
        wheel.ForceAppPointDistance = 0.3f;
        wheel.ForwardFriction = new FrictionCurve(0.25f, 1.1f, 0.6f, 0.8f);
        wheel.SidewaysFriction = new FrictionCurve(0.12f, 1.05f, 0.28f, 0.8f);
        return wheel;
    }
}
