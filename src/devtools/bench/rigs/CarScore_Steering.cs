namespace Tovan.Vantorra.Car;

/// <summary>With full lock: how fast is a circle of 10 m?</summary>
public sealed class CarScore_Steering : CarScore_Base
{
    private const float TARGET_RADIUS = 10;

    private readonly DriveSamples _samples = new(places: 10);
    private bool _hasTopSpeed;

    // m/s
    private float _speedTargetMin;
    private float _speedTargetMax;
    private float _nowSpeedTarget;

    protected override bool NeedsSettings => false;

    protected override void Begin()
    {
    }

    protected override void Input()
    {
        _input.SetSteer(1);
        _input.SetAcceleration(_hasTopSpeed && Speed > _nowSpeedTarget ? 0 : 1);
    }

    protected override void Test()
    {
        _samples.Take(_carRigidbody);
        Tell($"{_samples}");
        if (!_hasTopSpeed)
        {
            if (!_samples.HasSpeeds || _samples.SpeedChange >= 1)
            {
                return;
            }

            _speedTargetMax = _nowSpeedTarget = Speed;
            _hasTopSpeed = true;
        }

        float radius = _samples.RadiusData.Average;
        if (!_samples.HasSpeeds || !_samples.HasRadii || _samples.SpeedData.Variance >= 0.5f)
        {
            return;
        }

        if ((radius - TARGET_RADIUS).Abs() < 0.5f)
        {
            Finish($"测试结束！转弯半径为 {radius} 米时的速度为：{_samples.SpeedData.Average} 。");
        }
        else if (_samples.RadiusData.Variance < 1)
        {
            ChangeSpeed(radius);
        }
    }

    private void ChangeSpeed(float radius)
    {
        bool isTooFast = radius > TARGET_RADIUS;
        if (!isTooFast && (_nowSpeedTarget - _speedTargetMax).IsO() == 0)
        {
            // Faster it cannot go: to say so for ever would help nobody.
            Finish($"最大速度 {_speedTargetMax * SPEED_PER_SECOND_2_HOUR} 时转弯半径仍不足 {TARGET_RADIUS}，当前转弯半径为 {radius}");
            return;
        }

        (_speedTargetMin, _speedTargetMax) = isTooFast ? (_speedTargetMin, _nowSpeedTarget) : (_nowSpeedTarget, _speedTargetMax);
        _nowSpeedTarget = (_speedTargetMin + _speedTargetMax) / 2;
        _samples.Clear();
        Tell($"{(isTooFast ? "速度过大，此时减小" : "速度过小，此时加大")}！目标为: {_nowSpeedTarget * SPEED_PER_SECOND_2_HOUR}");
    }
}
