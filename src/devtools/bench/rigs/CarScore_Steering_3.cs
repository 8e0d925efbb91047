using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>The highest speed on a circle of 40 m without a slide: raises the speed in steps and looks how the car answers.</summary>
public sealed class CarScore_Steering_3 : CarScore_Base
{
    private const float TARGET_RADIUS = 40;
    private const float ErrorRangeRadius = 0.5f;
    private const float ErrorRangeSteer = 0.01f;

    /// <summary>Seconds without measuring after a slide.</summary>
    private const float LOCK_TIME_MAX = 5;

    /// <summary>m/s; smaller steps end the test.</summary>
    private const float SmallestStep = 0.1f;

    private readonly DriveSamples _samples = new();
    private readonly LimitValue _speedTarget = new(5, 0, 10);
    private readonly LimitValue _steerTarget = new(0.5f, 0, 1);
    private ScoreSteeringState _state = ScoreSteeringState.StableInitialAngle;
    private ScoreSteeringState _stateTemp;
    private float _lockTime;
    private float _speedStepSize = 5;

    private enum ScoreSteeringState
    {
        StableInitialAngle,
        FindTurnAngle,
        FindSpeedMax,
        NeedSpeedDown,
        NeedSpeedDownBecauseOfDrifting,
        CheckSpeed,
        SpeedRecoveryStart,
        SpeedRecovering,
    }

    /// <summary>m/s, steering and metres of the fastest circle that held.</summary>
    public Vector3 BestValue { get; private set; }

    private bool IsDrifting => _wheels.Any(static wheel => wheel && (wheel.HasSideSlip || wheel.HasForwardSlip));

    /// <summary>km/h; a gearbox that hunts lets no speed settle.</summary>
    private float ErrorRangeSpeed => GearAFRC.IsFluctuate ? 3 : 1;

    private float VarianceLimit => GearAFRC.IsFluctuate ? 3 : Speed < 5 ? 12 : Speed < 10 ? 8 : 4;

    private float Radius => _samples.RadiusData.Average;

    private float SpeedNow => _samples.SpeedData.Average;

    private bool IsCircleSteady => _samples.HasRadii && _samples.IsSteady(ErrorRangeSpeed) && _samples.RadiusData.Variance < VarianceLimit;

    private string SpeedChange =>
        $"从  {_speedTarget.LastData(ArithmeticSign.Multiply, SPEED_PER_SECOND_2_HOUR)}  变化为  {(_speedTarget * SPEED_PER_SECOND_2_HOUR).ToStr}  , 转弯角度为: {_steerTarget.ToStr}  ，{At}";

    private string At => FormattableString.Invariant($"此时转弯半径为 {Radius} 米时的速度为：{SpeedNow} 。");

    protected override void Begin()
    {
        ChangeGearsAtOnce();
        Tell($"PPP    开始测试！");
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        WatchGear();
    }

    protected override void Input()
    {
        _input.SetSteer(_steerTarget.Value);
        bool isFast = Speed > _speedTarget.Value;
        _input.SetAcceleration(isFast ? 0 : 1);
        Tell($"KKK    {(isFast ? "松油" : "給油")}    speedTarget:  {_speedTarget.Value * SPEED_PER_SECOND_2_HOUR}    steerTarget:  {_steerTarget.Value}");
    }

    protected override void Test()
    {
        if (_lockTime > 0)
        {
            _lockTime -= Clock.FixedStep;
            return;
        }

        _samples.Take(_carRigidbody);
        Tell($"{_samples}");
        switch (_state)
        {
            case ScoreSteeringState.StableInitialAngle when !IsDrifting && IsCircleSteady:
                SteerFirst();
                break;
            case ScoreSteeringState.FindTurnAngle:
                FindTurnAngle();
                break;
            case ScoreSteeringState.FindSpeedMax when IsCircleSteady:
                RaiseSpeed();
                break;
            case ScoreSteeringState.CheckSpeed when _samples.HasSpeeds:
                CheckSpeed();
                break;
            case ScoreSteeringState.NeedSpeedDownBecauseOfDrifting:
                _speedTarget.Down(BestValue.X);
                Tell($"PPP   因漂移导致的降低速度，此时目标速度  {SpeedChange}");
                Clear();
                _state = ScoreSteeringState.CheckSpeed;
                RecoverSpeed();
                break;
            case ScoreSteeringState.NeedSpeedDown:
                LowerSpeed();
                break;
            case ScoreSteeringState.SpeedRecoveryStart:
                _steerTarget.SetTemp(0);
                Tell($"PPP    开始速度恢复！");
                _state = ScoreSteeringState.SpeedRecovering;
                break;
            case ScoreSteeringState.SpeedRecovering when _samples.IsSteady(ErrorRangeSpeed):
                _steerTarget.GetTemp();
                _state = _stateTemp;
                Tell($"PPP    速度恢复结束！");
                break;
        }
    }

    private void Clear()
    {
        _samples.Clear();
        GearAFRC.Clear();
    }

    private void RecoverSpeed() => (_stateTemp, _state) = (_state, ScoreSteeringState.SpeedRecoveryStart);

    private void TakeCircle()
    {
        BestValue = new(SpeedNow * SPEED_PER_HOUR_2_SECOND, _steerTarget.Value, Radius);
        _state = ScoreSteeringState.FindSpeedMax;
        _steerTarget.UpRange(1);
    }

    private void SteerFirst()
    {
        if ((Radius - TARGET_RADIUS).Abs() < ErrorRangeRadius)
        {
            TakeCircle();
            TellRed($"PPP    转弯角度固定为: {_steerTarget.ToStr}  ，{At}");
            return;
        }

        bool isMore = Radius > TARGET_RADIUS;
        if (isMore && _steerTarget.Value > 0.999f)
        {
            Finish($"PPP    测试结束！转弯半径为 {Radius} 米时的速度为：{SpeedNow}，此时转弯角度已达最大，仍未达到目标半径 。");
            return;
        }

        Steer(isMore);
        Tell($"PPP    转弯角度{(isMore ? "过小" : "过大")}，此时从 {_steerTarget.LastData()} {(isMore ? "加大" : "减小")}为: {_steerTarget.ToStr}");
        Clear();
    }

    private void Steer(bool isMore)
    {
        if (isMore)
        {
            _steerTarget.Up();
        }
        else
        {
            _steerTarget.Down();
        }
    }

    private void FindTurnAngle()
    {
        if (IsDrifting)
        {
            SteerOutOfSlide();
            return;
        }

        if (!IsCircleSteady)
        {
            return;
        }

        bool isFullLock = 1 - _steerTarget.Value < ErrorRangeSteer;
        if ((Radius - TARGET_RADIUS).Abs() <= ErrorRangeRadius)
        {
            if (((_speedTarget.Value * SPEED_PER_SECOND_2_HOUR) - SpeedNow > ErrorRangeSpeed * SPEED_PER_SECOND_2_HOUR) || isFullLock)
            {
                Finish($"PPP    测试结束！速度已经增大不上去，此时半径已稳定，此时转弯角度为: {_steerTarget.ToStr}  ，此时转弯半径为 {Radius} 米时的速度为：{SpeedNow} ，目标速度为  {_speedTarget.Value * SPEED_PER_SECOND_2_HOUR}，最佳值为  {BestValue.ToStr()}。");
                return;
            }

            TakeCircle();
            Tell($"PPP   半径已稳定，需继续发掘速度潜力，此时转弯角度 范围 从 {_steerTarget.LastData()} 上升为: {_steerTarget.ToStr}  ，{At}");
        }
        else if (Radius > TARGET_RADIUS && (isFullLock || _steerTarget.RangeUp < ErrorRangeSteer))
        {
            _state = ScoreSteeringState.NeedSpeedDown;
            _speedStepSize /= 2;
            if (isFullLock)
            {
                _steerTarget.DownRange(0);
            }

            Tell($"PPP    半径过大，此时已经没有增大转弯角度空间，需要降速。 此时转弯角度为: {_steerTarget.ToStr}  ，{At}");
        }
        else
        {
            bool isMore = Radius > TARGET_RADIUS;
            Steer(isMore);
            Tell($"PPP    {(isMore ? "半径过大，此时减小" : "半径过小，此时加大")}！此时转弯角度由 {_steerTarget.LastData()} 修改为: {_steerTarget.ToStr}  ，{At}");
            Clear();
        }
    }

    private void SteerOutOfSlide()
    {
        if (_steerTarget.RangeDown < ErrorRangeSteer)
        {
            _steerTarget.Lowest();
            _state = ScoreSteeringState.NeedSpeedDown;
            _speedStepSize /= 2;
            Tell($"PPP    发生漂移，此时转弯角度已经没有变化空间: 从 {_steerTarget.LastData()}  变化为  {_steerTarget.ToStr}");
        }
        else
        {
            _steerTarget.Down();
            RecoverSpeed();
            Tell($"PPP    发生漂移，此时转弯角度从 {_steerTarget.LastData()} 减小为: {_steerTarget.ToStr}");
        }

        _lockTime = LOCK_TIME_MAX;
        Clear();
    }

    private void RaiseSpeed()
    {
        if (_speedStepSize < SmallestStep)
        {
            Finish($"PPP    测试结束！转弯半径为 {Radius} 米时的速度为：{SpeedNow} ，最佳值为  {BestValue.ToStr()}。");
            return;
        }

        _speedTarget.UpRange(_speedTarget.Value + _speedStepSize);
        _speedTarget.SetValue(_speedTarget.Max, _speedTarget.Min, _speedTarget.Max);
        Clear();
        Tell($"PPP    速度还有增大潜力，此时加大！目标为: {(_speedTarget * SPEED_PER_SECOND_2_HOUR).ToStr}");
        _state = ScoreSteeringState.CheckSpeed;
    }

    private void CheckSpeed()
    {
        if (IsDrifting)
        {
            _state = ScoreSteeringState.NeedSpeedDownBecauseOfDrifting;
            Tell($"PPP   发生漂移，需要降低速度，此时转弯角度为: {_steerTarget.ToStr}  ，{At}");
        }
        else if (_samples.HasRadii)
        {
            _state = ScoreSteeringState.FindTurnAngle;
            Tell($"PPP   速度已稳定，需要增大转弯角度，此时转弯角度为: {_steerTarget.ToStr}  ，{At}");
        }
    }

    private void LowerSpeed()
    {
        if (IsDrifting)
        {
            _speedStepSize /= 2;
            _speedTarget.Down();
            Tell($"PPP   发生漂移，此时开始降低速度，此时目标速度  {SpeedChange}");
            _lockTime = LOCK_TIME_MAX;
            Clear();
            RecoverSpeed();
            return;
        }

        if (!IsCircleSteady)
        {
            return;
        }

        if (_speedTarget.RangeDown < ErrorRangeSteer)
        {
            Finish($"PPP    测试结束！车速已经没有下降空间。拐弯半径为: {Radius} 米时的速度为: {SpeedNow}，最佳值为  {BestValue.ToStr()} 。");
            return;
        }

        _speedTarget.Down(BestValue.X);
        _steerTarget.DownRange(BestValue.Y);
        Tell($"PPP   降低速度，此时目标速度  {SpeedChange}");
        Clear();
        _state = ScoreSteeringState.CheckSpeed;
    }
}
