using System.Numerics;
using Tovan.Engine;
using Tovan.Vantorra.DeviceInfo;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Vantorra.Car;

/// <summary>The twelve channels through which physics move the camera, and how they do it in each view.</summary>
public sealed class PhysicsCameraData : Component
{
    public List<PhysicsCameraPreset> _presets = [];

    /// <summary>Degrees; what keeps the camera off the ground moves the lower one.</summary>
    public float FallGroundCurve_AngleVertical_LimitMin;

    public float FallGroundCurve_AngleVertical_LimitMax = 90;

    private int _presetsIndex;
    private bool _isShortCircuit;
    private bool _isDisabled;

    /// <summary>The one at work, if any.</summary>
    public static PhysicsCameraData? Inst { get; private set; }

    // Degrees of pitch and roll.
    public CurveMana FallGroundCurve_AngleVertical { get; } = new() { type = "纵向落地镜头运动" };

    public CurveMana HitWallLateralCurve_RotateHorizontal { get; } = new() { type = "横向碰撞镜头旋转" };

    /// <summary>Down when positive.</summary>
    [Transient]
    public CurvePlus? CamRaiseUpDownValue { get; set; }

    public CurvePlusPlus JoggleCameraY_HighSpeed { get; } = new() { type = "高度镜头抖动" };

    public CurvePlusPlus JoggleCameraY_SlowThrottle { get; } = new() { type = "低速油门镜头抖动" };

    public CurvePlusPlus JoggleCameraY_FootBrake { get; } = new() { type = "脚刹镜头抖动" };

    public CurvePlusPlus JoggleCameraY_RedDrift { get; } = new() { type = "红漂镜头抖动" };

    // Degrees that the lens opens.
    [Transient]
    public CurvePlus? FovRaiseValue { get; set; }

    [Transient]
    public CurvePlus? FovCloseUpOfAcrobatics { get; set; }

    [Transient]
    public CurvePlus? FovN2Acceleration { get; set; }

    [Transient]
    public CurvePlus? FovN2AcceFallGround { get; set; }

    public CurveMana FovSlowThrottle { get; } = new(float.MinValue, float.MaxValue) { type = "FOV 低速油门" };

    public PhysicsCameraPreset GetActivePreset
    {
        get
        {
            if (_presets.Count == 0)
            {
                _presets.Add(new PhysicsCameraPreset());
            }

            return _presets[_presetsIndex];
        }
    }

    public Vector3 LocalCenterOffset => GetActivePreset.localCenterOffset;

    public Vector3 LookAtOffset => GetActivePreset.lookAtOffset;

    public float CameraUpOffset => GetActivePreset.cameraUpOffset;

    /// <summary>Calms the camera, in every view.</summary>
    public static void SetDisabled(bool disabled)
    {
        if (Inst is { } at && at)
        {
            at._isDisabled = disabled;
        }
    }

    public void SetIndex(int index) => _presetsIndex = index;

    /// <summary>The first one when none has this name.</summary>
    public void SetIndexFromName(string? name) => _presetsIndex = Math.Max(0, _presets.FindIndex(p => p.CameraName == name));

    protected override void OnCreated()
    {
        Inst = this;
        FallGroundCurve_AngleVertical.LimitValueMin = FallGroundCurve_AngleVertical_LimitMin;
        FallGroundCurve_AngleVertical.LimitValueMax = FallGroundCurve_AngleVertical_LimitMax;
        float roll = GetActivePreset.HitWallLateralCurve_RotateHorizontal_Limit;
        HitWallLateralCurve_RotateHorizontal.LimitValueMin = -roll;
        HitWallLateralCurve_RotateHorizontal.LimitValueMax = roll;
        GraphicsChoices.DynamicCamera.Changed += OnPlayerChose;
    }

    protected override void OnFrame()
    {
        PhysicsCameraPreset preset = GetActivePreset;
        bool isShortCircuit = _isDisabled || preset.isShortCircuit;
        if (isShortCircuit != _isShortCircuit)
        {
            _isShortCircuit = isShortCircuit;
            ShortCircuit(preset, isShortCircuit);
        }

        FallGroundCurve_AngleVertical.LockTime = preset.FallGroundCurve_AngleVertical_LockTime;
        HitWallLateralCurve_RotateHorizontal.LockTime = preset.HitWallLateralCurve_RotateHorizontal_LockTime;
        FallGroundCurve_AngleVertical.UpdateLockTimer(Clock.DeltaTime);
        HitWallLateralCurve_RotateHorizontal.UpdateLockTimer(Clock.DeltaTime);
    }

    protected override void OnDestroyed()
    {
        GraphicsChoices.DynamicCamera.Changed -= OnPlayerChose;
        if (ReferenceEquals(Inst, this))
        {
            Inst = null;
        }
    }

    private void OnPlayerChose(DynamicCamera choice) => _isDisabled = choice == DynamicCamera.Disable;

    private void ShortCircuit(PhysicsCameraPreset preset, bool isOn)
    {
        FallGroundCurve_AngleVertical.shortCircuit = Fixed(preset.shortCircuit_FallGroundCurve_AngleVertical);
        HitWallLateralCurve_RotateHorizontal.shortCircuit = Fixed(preset.shortCircuit_HitWallLateralCurve_RotateHorizontal);
        JoggleCameraY_HighSpeed.shortCircuit = Fixed(preset.shortCircuit_JoggleCameraY);
        FovSlowThrottle.shortCircuit = Fixed(preset.shortCircuit_FovSlowThrottle);
        Fix(CamRaiseUpDownValue, preset.shortCircuit_CamRaiseUpDownValue);
        Fix(FovRaiseValue, preset.shortCircuit_FovRaiseValue);
        Fix(FovCloseUpOfAcrobatics, preset.shortCircuit_FovCloseUpOfAcrobatics);
        Fix(FovN2Acceleration, preset.shortCircuit_FovN2Acceleration);
        Fix(FovN2AcceFallGround, preset.shortCircuit_FovN2AcceFallGround);

        float? Fixed(float value) => isOn ? value : null;

        void Fix(CurvePlus? channel, float value)
        {
            if (channel is not null)
            {
                channel.shortCircuit = Fixed(value);
            }
        }
    }
}
