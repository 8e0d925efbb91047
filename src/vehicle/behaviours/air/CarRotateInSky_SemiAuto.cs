using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <summary>With help: the nose follows the ground below by itself, the steering keys roll the car, throttle and brake only change how firmly the nose is led.</summary>
[CallbackOrder(Step = StepOrder.Attitude)]
public sealed class CarRotateInSky_SemiAuto : AirAttitude
{
    /// <summary>Squared metres; both probes have met the same spot.</summary>
    private const float SameSpot = 1e-8f;

    private GetTorqueFromFEq? _roll;

    protected override int WantedSetting => 0;

    protected override int GroundMask => GroundMotion.SolidMask;

    protected override float Damping => Settings.k_AC;

    private Config Settings => Controller.CarComponents.CarRotateInSky_SemiAuto;

    protected override void OnCreated()
    {
        base.OnCreated();
        _roll = GetTorqueFromFEq.Creat(Settings.vMax, Settings.aMax, canSlowDown: false);
    }

    protected override void PressRoll(bool isRight, Vector3 spin) => _roll?.Press(isRight, spin.Z, Settings.vMax);

    protected override void ReleaseRoll(Vector3 spin)
    {
        if (Settings.isAC)
        {
            DampRoll();
        }
    }

    protected override float Roll(Vector3 spin) => _roll?.Go(spin.Z) ?? 0;

    protected override float Pitch(Vector3 spin)
    {
        Config settings = Settings;
        float tilt = MeasureTilt();
        bool isNoseDown = IsHeld(isUp: false);
        bool isNoseUp = IsHeld(isUp: true);
        if (!isNoseDown && !isNoseUp)
        {
            return Lead(tilt * settings.stepRatioDefault, spin.X, isGentle: true);
        }

        // A key that asks for what the ground asks for helps; the other one only holds back.
        int way = (int)CarStaticData.Instance.dir_WS;
        bool agrees = tilt * (isNoseUp ? way : -way) > 0;
        return Lead(tilt * (agrees ? settings.stepRatioAward : settings.stepRatioPunish), spin.X, agrees);
    }

    /// <summary>rad/s² toward the rate that the angle asks for: at once, or gently.</summary>
    private float Lead(float degrees, float rate, bool isGentle)
    {
        float needed = ((Settings.vMaxAuto / 90 * degrees) - rate) / Clock.FixedStep;
        return isGentle ? needed.Clamp(-Settings.aMaxAuto, Settings.aMaxAuto) : needed;
    }

    /// <summary>Degrees that the nose is above the line of the ground below.</summary>
    private float MeasureTilt()
    {
        Vector3 place = Transform.Position;
        Vector3 nose = Transform.Forward;
        if (!PhysicsWorld.Raycast(place + nose, -Vector3.UnitY, out RayHit front, layerMask: GroundMask)
            || !PhysicsWorld.Raycast(place - nose, -Vector3.UnitY, out RayHit back, layerMask: GroundMask))
        {
            return 0;
        }

        Vector3 ground = front.Point - back.Point;
        if (ground.LengthSquared() < SameSpot)
        {
            return nose.Y > 0 ? 90 : -90;
        }

        float angle = Vectors.Angle(nose, ground);
        return Vector3.Dot(Vector3.Cross(nose, ground), Transform.Right) > 0 ? angle : -angle;
    }

    [ContentRecord]
    public sealed class Config
    {
        /// <summary>rad/s of the roll.</summary>
        public float vMax = 10;

        /// <summary>rad/s² of the roll.</summary>
        public float aMax = 10;

        /// <summary>A released key brings the roll to rest.</summary>
        public bool isAC = true;

        public float k_AC = 4;

        /// <summary>rad/s at which a nose that is 90 degrees off comes back.</summary>
        public float vMaxAuto = 3;

        /// <summary>rad/s².</summary>
        public float aMaxAuto = 10;

        public float stepRatioDefault = 0.75f;

        /// <summary>With a key that agrees.</summary>
        public float stepRatioAward = 1;

        /// <summary>With one that does not.</summary>
        public float stepRatioPunish = 0.5f;

        public void Copy(Config c) => ConfigCopy.Into(this, c);
    }
}
