using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.Car;

/// <summary>Lets the driving keys turn a car that flies. Of the two kinds that a car carries, the player's setting chooses one.</summary>
public abstract class AirAttitude : CarComponent
{
    /// <summary>rad/s²; weaker damping is over.</summary>
    private const float LeastDamping = 0.01f;

    private const int W = 0;
    private const int S = 1;
    private const int A = 2;
    private const int D = 3;

    private readonly KeyCodeState[] _keys = new KeyCodeState[4];
    private readonly bool[] _isDamped = new bool[2];
    private InputKeyCode? _input;
    private EvaluateSystem? _evaluate;
    private LeapStabilizer? _leap;
    private bool _isOn;

    /// <summary>The keys held the stabiliser off in the last step.</summary>
    private bool _isTurned;

    protected CarController Controller { get; private set; } = null!;

    /// <summary>The setting under which this kind works: 0 with the help, 1 without.</summary>
    protected abstract int WantedSetting { get; }

    /// <summary>Layers above which a car counts as flying.</summary>
    protected abstract int GroundMask { get; }

    protected abstract float Damping { get; }

    public void SetEnable(bool isEnable) => Enabled = isEnable;

    public void OnCarControlChanged(ICarControl? control)
    {
        RemoveKey();
        if (control is CarControllerInput input && input)
        {
            _input = input.GetComponent<InputKeyCode>();
            AddKey();
        }
    }

    public void AddKey()
    {
        if (_input is { } input && input)
        {
            input.Add_WKeyCodeDown(WKeyCodeDown);
            input.Add_WKeyCodeUp(WKeyCodeUp);
            input.Add_SKeyCodeDown(SKeyCodeDown);
            input.Add_SKeyCodeUp(SKeyCodeUp);
            input.Add_AKeyCodeDown(AKeyCodeDown);
            input.Add_AKeyCodeUp(AKeyCodeUp);
            input.Add_DKeyCodeDown(DKeyCodeDown);
            input.Add_DKeyCodeUp(DKeyCodeUp);
        }
    }

    public void RemoveKey()
    {
        if (_input is { } input)
        {
            input.Remove_WKeyCodeDown(WKeyCodeDown);
            input.Remove_WKeyCodeUp(WKeyCodeUp);
            input.Remove_SKeyCodeDown(SKeyCodeDown);
            input.Remove_SKeyCodeUp(SKeyCodeUp);
            input.Remove_AKeyCodeDown(AKeyCodeDown);
            input.Remove_AKeyCodeUp(AKeyCodeUp);
            input.Remove_DKeyCodeDown(DKeyCodeDown);
            input.Remove_DKeyCodeUp(DKeyCodeUp);
            _input = null;
        }
    }

    /// <summary>A pitch key became held; the rates are those about the car's own axes.</summary>
    protected virtual void PressPitch(bool isUp, Vector3 spin)
    {
    }

    protected virtual void ReleasePitch(Vector3 spin)
    {
    }

    protected abstract void PressRoll(bool isRight, Vector3 spin);

    protected abstract void ReleaseRoll(Vector3 spin);

    /// <summary>rad/s² about the right axis, whatever is held.</summary>
    protected abstract float Pitch(Vector3 spin);

    /// <summary>rad/s² about the forward axis while a roll key is held.</summary>
    protected abstract float Roll(Vector3 spin);

    protected bool IsHeld(bool isUp) => _keys[isUp ? S : W] == KeyCodeState.Getting;

    protected void DampPitch() => _isDamped[0] = true;

    protected void DampRoll() => _isDamped[1] = true;

    protected override void OnCreated()
    {
        Controller = GetComponent<CarController>()!;
        _leap = GetComponent<LeapStabilizer>();
        _evaluate = GetComponent<EvaluateSystem>();
        Controller.OnCarControlChanged += OnCarControlChanged;
        OnCarControlChanged(Controller.CarControl);
        SetEnable(Kernel.LocalSave.GetInt(SettingsKey.AirAttitudeAssist, 0) == WantedSetting);
        Kernel.Event.AddListener(EventName.Setting_AirAttitudeAssist, OnSettingChanged);
    }

    protected override void OnDestroyed()
    {
        RemoveKey();
        Controller.OnCarControlChanged -= OnCarControlChanged;
        Kernel.Event.RemoveListener(EventName.Setting_AirAttitudeAssist, OnSettingChanged);
    }

    protected override void OnFrame()
    {
        if (_leap is not { IsLeaping: true } || !GroundMotion.IsHigh(Transform.Position, GroundMask))
        {
            return;
        }

        if (_evaluate is { } evaluate)
        {
            evaluate.IsSuspensionSlowEvaluate |= CarUtil.IsOwn(Controller);
            if (!_isOn)
            {
                evaluate.StartFly?.Invoke();
            }
        }

        _isOn = true;
    }

    protected override void OnPhysicsStep()
    {
        if (!_isOn || _leap is not { } leap)
        {
            return;
        }

        if (!leap.IsLeaping)
        {
            Land();
            return;
        }

        Vector3 spin = Transform.InverseTransformDirection(Controller.RB.AngularVelocity);
        bool isTurned = StepKeys(spin);
        Vector3 torque = new(Pitch(spin), 0, _keys[A] == KeyCodeState.Getting || _keys[D] == KeyCodeState.Getting ? Roll(spin) : 0);
        torque.X += Damp(0, spin.X);
        torque.Z += Damp(1, spin.Z);
        Controller.RB.AddTorque(Transform.TransformDirection(torque), ForceMode.Acceleration);
        if (isTurned)
        {
            leap.Revoke();
        }
        else if (_isTurned)
        {
            leap.Invoke();
        }

        _isTurned = isTurned;
    }

    /// <summary>Takes over what the frames since have pressed and released. False when nothing is held.</summary>
    private bool StepKeys(Vector3 spin)
    {
        bool isTurned = false;
        for (int key = 0; key < _keys.Length; key++)
        {
            bool isAlone = _keys[key ^ 1] == KeyCodeState.Idle;
            switch (_keys[key])
            {
                case KeyCodeState.Down:
                    _keys[key] = KeyCodeState.Getting;
                    _isDamped[key / 2] = false;
                    isTurned = true;
                    if (key < A)
                    {
                        PressPitch(key == S, spin);
                    }
                    else
                    {
                        PressRoll(key == D, spin);
                    }

                    break;
                case KeyCodeState.Getting:
                    isTurned = true;
                    break;
                case KeyCodeState.Up:
                    _keys[key] = KeyCodeState.Idle;
                    if (isAlone && key < A)
                    {
                        ReleasePitch(spin);
                    }
                    else if (isAlone)
                    {
                        ReleaseRoll(spin);
                    }

                    break;
            }
        }

        return isTurned;
    }

    private float Damp(int axis, float rate)
    {
        float damping = _isDamped[axis] ? GetTorqueFromFEq.Go_AC(rate, Damping) : 0;
        _isDamped[axis] = MathF.Abs(damping) >= LeastDamping;
        return damping;
    }

    private void Land()
    {
        _isOn = _isTurned = false;
        Array.Clear(_keys);
        Array.Clear(_isDamped);
        ReleaseRoll(default);
        Array.Clear(_isDamped);
        _evaluate?.FallGround?.Invoke();
    }

    private void OnSettingChanged(bool isHelpOn) => SetEnable(isHelpOn == (WantedSetting == 0));

    // A key held since before the flight does nothing until it is pressed again.
    private void Press(int key)
    {
        if (_isOn && _leap is { IsLeaping: true } && _keys[key] == KeyCodeState.Idle)
        {
            _keys[key] = KeyCodeState.Down;
        }
    }

    private void Release(int key)
    {
        if (_isOn && _keys[key] is KeyCodeState.Getting or KeyCodeState.Down)
        {
            _keys[key] = KeyCodeState.Up;
        }
    }

    public void WKeyCodeDown() => Press(W);

    private void WKeyCodeUp() => Release(W);

    private void SKeyCodeDown() => Press(S);

    private void SKeyCodeUp() => Release(S);

    public void AKeyCodeDown() => Press(A);

    private void AKeyCodeUp() => Release(A);

    private void DKeyCodeDown() => Press(D);

    private void DKeyCodeUp() => Release(D);
}
