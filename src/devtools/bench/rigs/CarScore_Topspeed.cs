/*
 * Holds the throttle fully open while each Test call adds the body's speed to the samples; once
 * these are steady within 0.1, it reports their average as the top speed and leaves.
 */
namespace Tovan.Vantorra.Car;

/// <summary>Full throttle until the speed stays.</summary>
public sealed class CarScore_Topspeed : CarScore_Base
{
    private const float Steady = 0.1f;

    private readonly DriveSamples _samples = new();

    protected override void Begin()
    {
        Tell($"PPP    开始测试！");
        Tell($"PPP    开始速度恢复！速度恢复目标为  {float.PositiveInfinity}");
    }

    protected override void Input() => _input.SetAcceleration(1);

    protected override void Test()
    {
        _samples.Take(_carRigidbody);
        Tell($"速度    {_samples.SpeedData.ToStr}");
        if (_samples.IsSteady(Steady))
        {
            Tell($"PPP    速度恢复结束，最大速度为  {_samples.SpeedData.Average}");
            Leave();
        }
    }
}
