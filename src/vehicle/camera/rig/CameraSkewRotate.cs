/*
 * Follows one car at a time and feeds what happens to it into the channels of PhysicsCameraData.
 * OnCreated gives five of those channels functions that ease towards targets; Init ties the
 * component to a car, and Release undoes this before another car is taken or the component goes.
 * OnPhysicsStep then drives the joggles, the landing grades and the targets in a fixed order. The
 * active CameraSkewPreset is looked up anew at each use, so a change of index works at once.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car;

/// <summary>Watches what happens to the car and lets the camera feel it.</summary>
public sealed partial class CameraSkewRotate : Component, IKnockGround
{
    /// <summary>
    /// FallSpeed reads the last entry but one and OnBodyHit the last, so at least two must be kept.
    /// </summary>
    private const int SPEED_HISTORY_COUNT = 5;

    /// <summary>
    /// What the ray of StepCloseUp takes for ground below a leaping car.
    /// </summary>
    private static readonly int s_solidMask = Layers.Mask("Ground", "Building");

    public List<CameraSkewPreset> _presets = [];

    private readonly List<Vector3> _speedHistory = [];
    private int _presetsIndex;
    private PhysicsCameraData? _channels;
    private CameraController? _rig;
    private CarController? _car;
    private LeapStabilizer? _leap;
    private N2Acceleration? _n2Acceleration;
    private N2AcceFallGround? _n2AcceFallGround;

    public CameraSkewPreset GetActivePreset
    {
        get
        {
            if (_presets.Count == 0)
            {
                // An empty list gets a preset of defaults, so index 0 can be read even when none
                // was set up.
                _presets.Add(new CameraSkewPreset());
            }

            return _presets[_presetsIndex];
        }
    }

    private bool IsLeaping => _leap is { IsLeaping: true };

    /// <summary>
    /// The index is not checked here; one outside the list makes GetActivePreset throw.
    /// </summary>
    public void SetIndex(int index) => _presetsIndex = index;

    /// <summary>The first one when none has this name.</summary>
    public void SetIndexFromName(string? name) => _presetsIndex = Math.Max(0, _presets.FindIndex(p => p.CameraName == name));

    /// <summary>Feels this car from now on, and no other; null for none.</summary>
    public void Init(CarController? car)
    {
        // Must run while _car is still the former car, or its events would go on calling this
        // component.
        Release();
        _car = car;
        if (car is null)
        {
            return;
        }

        _leap = car.GetComponent<LeapStabilizer>();
        _n2Acceleration = car.GetComponent<N2Acceleration>();
        _n2AcceFallGround = car.GetComponent<N2AcceFallGround>();
        car.SceneObject.GetComponentInChildren<SpringCollapse>()?.SetCameraSkewRotate(this);
        car.GetComponent<CarBodyOnCollision>()?.SetFunc(OnBodyHit);
        car.OnCarControlChanged += OnCarControlChanged;
        car.OnCarParameterAppliedCompleted += Apply;
        _speedHistory.Clear();
        _speeds.Clear();
        // Without this the first step would take the whole present speed for a gain of one step.
        _localVelocity = LocalVelocity(car);
        // The events tell only of later changes, so the present driver and, below, the present
        // shape are taken over by hand.
        OnCarControlChanged(car.CarControl);
        Apply();
    }

    /// <summary>Another view begins: what was only about the old one ends at once.</summary>
    public void CutCamera()
    {
        _closeUpTarget = 0;
        // Drops the minimum time as well, so the new view does not wait for the old close-up to
        // run out.
        _closeUpSeconds = null;
        _channels?.FovCloseUpOfAcrobatics?.OnClear();
    }

    protected override void OnCreated()
    {
        _rig = GetComponent<CameraController>();
        _channels = GetComponent<PhysicsCameraData>();
        if (_channels is not { } channels)
        {
            return;
        }

        // The functions read the car's fields when they run, so they are built once and serve
        // whichever car Init sets later.
        channels.CamRaiseUpDownValue = Approach("UpDown", static (skew, at) => (skew._raiseTarget, at.CamRaiseLerp));
        channels.FovRaiseValue = Approach("FovRaise", static (skew, at) => (skew._lensTarget, at.FovRaiseLerp));
        channels.FovCloseUpOfAcrobatics = Approach("FOVCloseUp", static (skew, _) => (skew._closeUpTarget, skew._closeUpRate));
        channels.FovN2Acceleration = Approach(
            "FOVN2Acce", static (skew, at) => skew._n2Acceleration is { IsOn: true } ? (at.FOV_N2Acce_Target, at.FOV_N2Acce_AddLerp) : (0, at.FOV_N2Acce_NegLerp));
        channels.FovN2AcceFallGround = Approach(
            "FOVN2AcceFallGround",
            static (skew, at) => skew._n2AcceFallGround is { IsOn: true } ? (at.FOV_N2AcceFallGround_Target, at.FOV_N2AcceFallGround_AddLerp) : (0, at.FOV_N2AcceFallGround_NegLerp));
    }

    protected override void OnPhysicsStep()
    {
        // The second test catches a car that was destroyed while _car still refers to it.
        if (_car is not { } car || !car || _channels is not { } channels)
        {
            return;
        }

        bool isFollowing = _rig is { GetIsFollowedFromFormationCar: true };
        if (isFollowing)
        {
            // Whoever follows in formation has his hands off the pedals.
            channels.JoggleCameraY_SlowThrottle.IsStop = channels.JoggleCameraY_RedDrift.IsStop = channels.JoggleCameraY_FootBrake.IsStop = true;
            return;
        }

        StepPedals(car, channels);
        // A car without a LeapStabilizer has its pedals felt, but no landings, targets or joggle
        // at high speed.
        if (_leap is null)
        {
            return;
        }

        StepLanding();
        StepTargets(car);
        // Recorded after StepLanding, so that on the step of a landing the history still ends with
        // the speeds before it.
        _speedHistory.AddObj_ConstantLength(car.RB.Velocity, SPEED_HISTORY_COUNT);
        Drive(channels.JoggleCameraY_HighSpeed, channels.GetActivePreset.JoggleHighSpeed, car.CurrentSpeed, isOpenBelow: true);
    }

    protected override void OnDestroyed() => Release();

    private static Vector3 LocalVelocity(CarController car) => car.Transform.InverseTransformDirection(car.RB.Velocity);

    private CurvePlus Approach(string id, Func<CameraSkewRotate, CameraSkewPreset, (float Target, float Rate)> aim)
    {
        // Declared before it is built because the function reads the channel's own ValueAccu.
        CurvePlus? channel = null;
        channel = new CurvePlus(dt =>
        {
            (float target, float rate) = aim(this, GetActivePreset);
            // Goes only part of the way from the present value, so a target that jumps is reached
            // gradually.
            return MathEx.Lerp(channel!.ValueAccu, target, Smoothing.Part(rate, dt));
        });
        channel.SetID(id);
        return channel;
    }

    private void Release()
    {
        // Needs _keys, so it must come before the field is cleared.
        RemoveKey();
        _keys = null;
        // A destroyed car is only forgotten, as its components can no longer be asked for.
        if (_car is { } car && car)
        {
            car.SceneObject.GetComponentInChildren<SpringCollapse>()?.SetCameraSkewRotate(null);
            car.GetComponent<CarBodyOnCollision>()?.RemoveFunc();
            car.OnCarControlChanged -= OnCarControlChanged;
            car.OnCarParameterAppliedCompleted -= Apply;
        }

        _car = null;
    }
}
