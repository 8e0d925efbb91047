using Tovan.Engine;

namespace Tovan.Vantorra.Car;

/// <summary>Full throttle: how long until each of the speeds?</summary>
public sealed class CarScore_AccelerationTime : CarScore_Base
{
    private float[] _speedTarget = [];
    private float[] _timer = [];
    private float _speedLast;

    protected override void Begin()
    {
        _speedTarget = CarScore_Data.Instance!.AccelerationTime_SpeedTarget;
        Tell($"PPP    开始测试！");
        bool isRising = _speedTarget.Length > 0 && _speedTarget.Zip(_speedTarget.Skip(1)).All(static pair => pair.First < pair.Second);
        if (!isRising)
        {
            Log.Error("输入目标速度不合法！");
            Leave();
            return;
        }

        _timer = new float[_speedTarget.Length];
        Tell($"PPP    开始速度恢复！");
    }

    protected override void Input() => _input.SetAcceleration(1);

    protected override void Test()
    {
        float speed = Speed * SPEED_PER_SECOND_2_HOUR;
        Tell($"速度    {speed}");
        if (_speedLast > _speedTarget[^1])
        {
            Report();
            return;
        }

        int band = Array.FindIndex(_speedTarget, mark => _speedLast < mark);
        if (band >= 0)
        {
            _timer[band] += Clock.FixedStep;
        }

        _speedLast = speed;
    }

    private void Report()
    {
        string lines = "";
        float seconds = 0;
        for (int i = 0; i < _timer.Length; i++)
        {
            seconds += _timer[i];
            lines += FormattableString.Invariant($"速度到达 {_speedTarget[i]} 时所需时间 {seconds}    \r\n");
        }

        Tell($"PPP    测量结束！速度时间对应关系为    \r\n{lines}");
        Leave();
    }
}
