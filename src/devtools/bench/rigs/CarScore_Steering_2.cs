using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Finds the steering for a circle of 10 m at a walk, then the highest speed at which the circle holds.</summary>
public sealed class CarScore_Steering_2 : CarScore_Base
{
    private const float TARGET_RADIUS = 10;

    /// <summary>Seconds without measuring after a slide.</summary>
    private const float LOCK_TIME_MAX = 5;

    /// <summary>m/s by which the guessed upper end grows.</summary>
    private const float Widening = 10;

    /// <summary>m/s; a narrower search is over.</summary>
    private const float Narrow = 0.2f;

    private readonly DriveSamples _samples = new();
    private bool _hasSteering;
    private bool _isTriggeredUpperLimit;
    private float _lockTime;

    // m/s
    private float _speedTargetMin;
    private float _speedTargetMax = 6;
    private float _nowSpeedTarget = 3;

    // Of the full lock.
    private float _steerTargetMin;
    private float _steerTargetMax = 1;
    private float _nowSteerTarget = 0.5f;

    protected override bool NeedsSettings => false;

    private float VarianceLimit => Speed switch
    {
        < 5 => 2,
        < 10 => 1,
        _ => 0.5f,
    };

    protected override void Begin()
    {
    }

    protected override void Input()
    {
        _input.SetSteer(_nowSteerTarget);
        _input.SetAcceleration(Speed > _nowSpeedTarget ? 0 : 1);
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
        if (_wheels.Any(static wheel => wheel && wheel.HasSideSlip))
        {
            _isTriggeredUpperLimit |= _hasSteering;
            SteerLess();
            _lockTime = LOCK_TIME_MAX;
            return;
        }

        if (!_samples.HasRadii || !_samples.IsSteady(1) || _samples.RadiusData.Variance >= VarianceLimit)
        {
            return;
        }

        float radius = _samples.RadiusData.Average;
        if (!_hasSteering)
        {
            if ((radius - TARGET_RADIUS).Abs() >= 0.5f)
            {
                ChangeSteering(radius);
                return;
            }

            _hasSteering = true;
            Tell($"PPP    转弯角度固定为: {_nowSteerTarget}  ，此时转弯半径为 {radius} 米时的速度为：{_samples.SpeedData.Average} 。");
        }

        ChangeSpeed(radius);
    }

    private void SteerLess()
    {
        _steerTargetMax = _nowSteerTarget;
        _nowSteerTarget = (_nowSteerTarget + _steerTargetMin) / 2;
        _samples.Clear();
    }

    private void ChangeSteering(float radius)
    {
        if (radius < TARGET_RADIUS)
        {
            SteerLess();
            Tell($"PPP    转弯角度过大，此时减小为: {_nowSteerTarget}");
        }
        else if (_nowSteerTarget > 0.999f)
        {
            Finish($"PPP    测试结束！转弯半径为 {radius} 米时的速度为：{_samples.SpeedData.Average}，此时转弯角度已达最大，仍未达到目标半径 。");
        }
        else
        {
            _steerTargetMin = _nowSteerTarget;
            _nowSteerTarget = (_nowSteerTarget + _steerTargetMax) / 2;
            _samples.Clear();
            Tell($"PPP    转弯角度过小，此时加大为: {_nowSteerTarget}");
        }
    }

    private void ChangeSpeed(float radius)
    {
        bool holds = (radius - TARGET_RADIUS).Abs() <= 0.5f;
        bool isNarrow = _speedTargetMax - _speedTargetMin < Narrow;
        if (holds && ((isNarrow && _isTriggeredUpperLimit) || (_nowSpeedTarget - (_samples.SpeedData.Average * SPEED_PER_HOUR_2_SECOND)).Abs() > 1))
        {
            Finish($"PPP    测试结束！拐弯半径为 {radius} 米时的速度为：{_samples.SpeedData.Average} 。");
            return;
        }

        string what;
        if (!holds && radius > TARGET_RADIUS)
        {
            _isTriggeredUpperLimit = true;
            _speedTargetMax = _nowSpeedTarget;
            what = "半径不稳，速度过大，此时减小";
        }
        else
        {
            _speedTargetMax += isNarrow && !_isTriggeredUpperLimit ? Widening : 0;
            _speedTargetMin = _nowSpeedTarget;
            what = holds ? "速度还有增大潜力，此时加大" : "半径不稳，速度过小，此时加大";
        }

        _nowSpeedTarget = (_speedTargetMin + _speedTargetMax) / 2;
        _samples.Clear();
        Tell($"PPP    {what}！目标为: {_nowSpeedTarget * SPEED_PER_SECOND_2_HOUR}");
    }
}
