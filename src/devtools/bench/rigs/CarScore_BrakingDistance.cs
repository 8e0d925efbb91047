using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>A steady speed, then the hand brake: how long, and how far?</summary>
public sealed class CarScore_BrakingDistance : CarScore_Base
{
    private const float Steady = 0.1f;
    private const float Standing = 0.01f;

    private readonly DriveSamples _samples = new();
    private float _speedTarget;
    private bool _isStartBrake;
    private float _timer;
    private Vector3 _startBrakePos;

    protected override void Begin()
    {
        _speedTarget = CarScore_Data.Instance!.BrakingDistance_SpeedTarget;
        Tell($"PPP    开始测试！");
        Tell($"PPP    开始速度恢复！速度恢复目标为  {_speedTarget}");
    }

    protected override void Input()
    {
        if (!_isStartBrake)
        {
            _input.SetAcceleration(Speed > _speedTarget * SPEED_PER_HOUR_2_SECOND ? 0 : 1);
            return;
        }

        _input.SetAcceleration(0);
        _input.SetHandBrake(true);
        _timer += Clock.DeltaTime;
    }

    protected override void Test()
    {
        _samples.Take(_carRigidbody);
        Tell($"速度    {_samples.SpeedData.ToStr}");
        if (_isStartBrake)
        {
            if (Speed < Standing)
            {
                float distance = Vector3.Distance(_startBrakePos, _carRigidbody.Position);
                Tell($"PPP    速度恢复结束，{_speedTarget} 时速的制动时间为 {_timer} ，制动距离为 {distance}");
                Leave();
            }
        }
        else if (_samples.IsSteady(Steady))
        {
            Tell($"PPP    速度恢复结束，当前速度为  {_samples.SpeedData.Average}");
            Tell($"PPP    开始制动！");
            (_timer, _startBrakePos, _isStartBrake) = (0, _carRigidbody.Position, true);
        }
    }
}
