/*
 * Turns the driver's pedals, the car's speed, its slides and its leaps into movement for the
 * camera. Key events mostly just set the held flags, but a fresh press of the throttle also adds a
 * kick to the lens at once. On each physics step StepPedals starts or stops the joggle channels
 * through Drive, and StepTargets writes the target fields, towards which the functions built in
 * OnCreated then ease. The key handlers hang on whatever input _keys holds, so they must be taken
 * off before that field changes.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;

namespace Tovan.Vantorra.Car;

/// <content>Pedals, speed, slides and nitro.</content>
public sealed partial class CameraSkewRotate
{
    /// <summary>
    /// Six samples span five steps, the stretch over which TryScaleDrift averages the acceleration.
    /// </summary>
    private const int SpeedCount = 6;

    // m/s, the newest last.
    private readonly List<float> _speeds = [];
    private InputKeyCode? _keys;
    private bool _isThrottleHeld;
    private bool _isBrakeHeld;
    private Vector3 _localVelocity;
    private float _raiseTarget;
    private float _lensTarget;
    private float _closeUpTarget;
    private float _closeUpRate;
    /// <summary>
    /// Seconds since the present close-up began; null while there is none.
    /// </summary>
    private float? _closeUpSeconds;

    public void AddKey()
    {
        // Taking the handlers off first keeps a second call from adding them twice. It also
        // forgets held pedals, whose release might otherwise go unheard.
        RemoveKey();
        if (_keys is { } keys && keys)
        {
            keys.Add_WKeyCodeDown(OnThrottleDown);
            keys.Add_WKeyCodeUp(OnThrottleUp);
            keys.Add_SKeyCodeDown(OnBrakeDown);
            keys.Add_SKeyCodeUp(OnBrakeUp);
        }
    }

    public void RemoveKey()
    {
        (_isThrottleHeld, _isBrakeHeld) = (false, false);
        if (_keys is { } keys)
        {
            keys.Remove_WKeyCodeDown(OnThrottleDown);
            keys.Remove_WKeyCodeUp(OnThrottleUp);
            keys.Remove_SKeyCodeDown(OnBrakeDown);
            keys.Remove_SKeyCodeUp(OnBrakeUp);
        }
    }

    private void OnCarControlChanged(ICarControl? driver)
    {
        // Must come before _keys is replaced, or the handlers would stay on the former driver's
        // input. A driver that is not a CarControllerInput leaves _keys null, and both pedals then
        // count as released.
        RemoveKey();
        _keys = (driver as CarControllerInput)?.GetComponent<InputKeyCode>();
        AddKey();
    }

    private void OnThrottleDown()
    {
        // Further down events while the pedal is held must not add more kicks.
        if (!_isThrottleHeld)
        {
            KickLens();
        }

        _isThrottleHeld = true;
    }

    private void OnThrottleUp() => _isThrottleHeld = false;

    private void OnBrakeDown() => _isBrakeHeld = true;

    private void OnBrakeUp() => _isBrakeHeld = false;

    /// <summary>Somebody steps on the throttle at low speed.</summary>
    private void KickLens()
    {
        CameraSkewPreset at = GetActivePreset;
        if (_car is not { } car || IsLeaping || _channels is not { FovSlowThrottle: { IsUnlock: true } lens } || car.SpeedInHour >= at.FovSlowThrottle_VelocityMax)
        {
            return;
        }

        float forward = LocalVelocity(car).Z.IsO(0.1f);
        // A car that rolls backward gets no kick; otherwise its forward speed decides how much of
        // the kick is felt.
        if (forward >= 0)
        {
            float share = ArtTool.MappingValue(forward, at.FovSlowThrottle_Range, at.FovSlowThrottle_Target, new Vector2Bool(true, true));
            lens.Add(new OnceOscillationRegressionFunc(at.FovSlowThrottle_Extremum.X, at.FovSlowThrottle_Extremum.Y, at.FovSlowThrottle_IntersectionSlope, share, default));
        }
    }

    private void StepPedals(CarController car, PhysicsCameraData channels)
    {
        PhysicsCameraPreset at = channels.GetActivePreset;
        float speed = car.CurrentSpeed;
        bool isThrottle = _isThrottleHeld && !IsLeaping;
        // Passing null makes Drive stop the channel, which is how a released pedal or a leap ends
        // its joggle.
        Drive(channels.JoggleCameraY_SlowThrottle, isThrottle ? at.JoggleSlowThrottle : null, speed, isOpenBelow: false);
        Drive(channels.JoggleCameraY_RedDrift, isThrottle ? at.JoggleRedDrift : null, speed, isOpenBelow: true);
        Drive(channels.JoggleCameraY_FootBrake, _isBrakeHeld && !IsLeaping && LocalVelocity(car).Z > 0.1f ? at.JoggleFootBrake : null, speed, isOpenBelow: true);
        // Added last, so TryScaleDrift, called through Drive above, sees the speeds only up to the
        // previous step.
        _speeds.AddObj_ConstantLength(speed, SpeedCount);
    }

    /// <summary>Joggles as the speed says; beyond its open end, and without a reason, it comes to rest.</summary>
    private void Drive(CurvePlusPlus channel, Joggle? joggle, float speed, bool isOpenBelow)
    {
        if (joggle is not null)
        {
            // Brings the preset's range to the unit of speed. If KPHMult is 3.6, a range of 36 to
            // 72 becomes 10 to 20 m/s: 8 m/s then rests if isOpenBelow is true, and 25 m/s rests
            // if it is false.
            Vector2 domain = joggle.SpeedMapping / CarMotion.KPHMult;
            Vector2BoolNull ends = isOpenBelow ? new Vector2BoolNull(null, true) : new Vector2BoolNull(true, null);
            float? seconds = ArtTool.MappingValueNull(speed, domain, joggle.Frequency, ends);
            Vector2? range = ArtTool.MappingValueNull(speed, domain, (joggle.RangeMin, joggle.RangeMax), ends);
            bool isInside = isOpenBelow ? speed >= domain.X : speed <= domain.Y;
            // Only the red drift is scaled by the slide, and a slide that is too small stops it
            // just as a speed outside the range does. f and r are copies, so the preset keeps its
            // own values.
            if (seconds is { } f && range is { } r && isInside && (channel != _channels!.JoggleCameraY_RedDrift || TryScaleDrift(ref f, ref r)))
            {
                channel.IsStop = false;
                channel.Set_F_Range(f, r);
                return;
            }
        }

        channel.IsStop = true;
    }

    private bool TryScaleDrift(ref float seconds, ref Vector2 range)
    {
        PhysicsCameraPreset at = _channels!.GetActivePreset;
        // A car that moves backward may reach 180 degrees here; it counts as 90.
        float slide = Vectors.Angle(_car!.RB.Velocity, _car.Transform.Forward).Clamp(0, 90);
        if (slide < at.JoggleRedDrift_AngleRange.X
            || ArtTool.MappingValueNull(slide, at.JoggleRedDrift_AngleRange, at.JoggleRedDrift_JoggleMult, new Vector2BoolNull(null, true)) is not { } share)
        {
            return false;
        }

        float push = 1;
        // A single sample spans no time and would mean a division by zero, so push stays 1 until
        // there are two.
        if (_speeds.Count > 1)
        {
            // Six speeds that rise from 20 to 21 m/s in steps of 0.02 s give 1 / (0.02 * 5) = 10
            // m/s².
            float acceleration = (_speeds[^1] - _speeds[0]) / (Clock.FixedStep * (_speeds.Count - 1));
            push = ArtTool.MappingValue(acceleration, at.JoggleRedDrift_AcceJoggleMapping, at.JoggleRedDrift_AcceJoggleTarget, new Vector2Bool(true, true));
        }

        // The slide scales both timing and reach, the acceleration only the reach.
        seconds *= share;
        range *= share * push;
        return true;
    }

    private void StepTargets(CarController car)
    {
        CameraSkewPreset at = GetActivePreset;
        Vector3 velocity = LocalVelocity(car);
        // From 10 to 10.1 m/s within 0.02 s is a gain of 5 m/s². While the car drives forward, the
        // sign of the gain picks the multiplier and the preset limits the result. In reverse the
        // lower limits apply whatever the gain, and at a standstill both targets are 0.
        float gain = (velocity.Z - _localVelocity.Z) / Clock.FixedStep;
        _localVelocity = velocity;
        (_raiseTarget, _lensTarget) = velocity.Z.IsO(0.05f) switch
        {
            > 0 => ((gain * (gain >= 0 ? at.CamRaisePlusMult : at.CamRaiseNegMult)).Clamp(at.CamRaiseTargetMin, at.CamRaiseTargetMax),
                (gain * (gain >= 0 ? at.FovRaisePlusMult : at.FovRaiseNegMult)).Clamp(at.FovRaiseTargetMin, at.FovRaiseTargetMax)),
            < 0 => (at.CamRaiseTargetMin, at.FovRaiseTargetMin),
            _ => (0, 0),
        };
        StepCloseUp(car, at, velocity);
    }

    /// <summary>Strong slides and high jumps are shown in another lens, for some time at least.</summary>
    private void StepCloseUp(CarController car, CameraSkewPreset at, Vector3 velocity)
    {
        // Adding to null leaves null, so this counts only while a close-up runs.
        _closeUpSeconds += Clock.FixedStep;
        float distance = _rig?.VirtualCamera is { } eye ? Vector3.Distance(eye.Transform.Position, car.Transform.Position) : 0;
        // In the air the ray must find nothing solid within the minimum height; on the ground the
        // angle between the car's nose and its motion decides. Without a rig the distance is 0.
        bool isWanted = distance > at.FovCloseUpMinDis && car.SpeedInHour > at.FovCloseUpMinSpeed && (IsLeaping
            ? !PhysicsWorld.Raycast(car.Transform.Position, -Vector3.UnitY, out _, at.FovCloseUpMinHeight, s_solidMask)
            : Vectors.Angle(Vector3.UnitZ, velocity) > at.FovCloseUpMinAngle);
        if (isWanted)
        {
            _closeUpTarget = ArtTool.MappingValue(distance, at.FovCloseUpDisRange, at.FovCloseUpLerpTarget, new Vector2Bool(true, true));
            _closeUpRate = at.FovCloseUpLerpToMax;
            // Does not restart a running count, so the minimum time is measured from the
            // beginning. With a minimum of 2 s, a close-up wanted for 0.5 s is held until 2 s have
            // gone, while one wanted for 3 s ends on the first step that no longer wants it.
            _closeUpSeconds ??= 0;
        }
        else if (_closeUpSeconds >= at.FovCloseUpMinTime)
        {
            _closeUpTarget = 0;
            _closeUpRate = at.FovCloseUpLerpTo0;
            _closeUpSeconds = null;
        }
    }
}
