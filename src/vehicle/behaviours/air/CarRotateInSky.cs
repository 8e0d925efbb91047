using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Without help: throttle and brake tip a flying car, the steering keys roll it.</summary>
[CallbackOrder(Step = StepOrder.Attitude)]
public sealed class CarRotateInSky : AirAttitude
{
    private GetTorqueFromFEq? _pitch;
    private GetTorqueFromFEq? _roll;
    private bool _isRolling;

    protected override int WantedSetting => 1;

    protected override int GroundMask => GroundMotion.GroundMask;

    protected override float Damping => Settings.k_AC;

    private Config Settings => Controller.CarComponents.CarRotateInSky;

    /// <summary>Both keys share the fastest rate.</summary>
    private float PitchShare => Settings.vMax * Settings.angle.CosD();

    protected override void OnCreated()
    {
        base.OnCreated();
        _pitch = GetTorqueFromFEq.Creat(Settings.vMax, Settings.aMax, canSlowDown: true);
        _roll = GetTorqueFromFEq.Creat(Settings.vMax, Settings.aMax, canSlowDown: true);
    }

    protected override void PressPitch(bool isUp, Vector3 spin) => _pitch?.Press(isUp, spin.X, _isRolling ? PitchShare : LeftForPitch(spin));

    protected override void ReleasePitch(Vector3 spin)
    {
        if (Settings.isAC)
        {
            DampPitch();
        }
    }

    protected override void PressRoll(bool isRight, Vector3 spin)
    {
        _isRolling = true;
        _pitch?.SpeedChange(PitchShare, spin.X);
        _roll?.Press(isRight, spin.Z, Settings.vMax * Settings.angle.SinD());
    }

    protected override void ReleaseRoll(Vector3 spin)
    {
        _isRolling = false;
        _pitch?.SpeedChange(Settings.isAC ? Settings.vMax : LeftForPitch(spin), spin.X);
        if (Settings.isAC)
        {
            DampRoll();
        }
    }

    protected override float Pitch(Vector3 spin) =>
        IsHeld(isUp: false) || IsHeld(isUp: true) ? (int)CarStaticData.Instance.dir_WS * (_pitch?.Go(spin.X) ?? 0) : 0;

    protected override float Roll(Vector3 spin) => _roll?.Go(spin.Z) ?? 0;

    /// <summary>After a crash a car may roll faster than any key could make it: then nothing is left.</summary>
    private float LeftForPitch(Vector3 spin) => MathF.Sqrt(MathF.Max(0, (Settings.vMax * Settings.vMax) - (spin.Z * spin.Z)));

    [ContentRecord]
    public sealed class Config
    {
        /// <summary>rad/s.</summary>
        public float vMax = 10;

        /// <summary>rad/s².</summary>
        public float aMax = 10;

        /// <summary>Degrees; how pitch and roll share the fastest rate.</summary>
        public float angle = 45;

        /// <summary>A released key brings its turn to rest.</summary>
        public bool isAC = true;

        public float k_AC = 4;

        public void Copy(Config c) => ConfigCopy.Into(this, c);
    }
}
