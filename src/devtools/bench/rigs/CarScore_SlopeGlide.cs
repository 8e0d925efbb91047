using System.Numerics;

namespace Tovan.Vantorra.Car;

/// <summary>Full throttle across a slope: how far does the car slide down?</summary>
public sealed class CarScore_SlopeGlide : CarScore_Base
{
    private Vector3 _startPos;
    private float _angle;
    private float _distanceSqr;

    protected override void Begin()
    {
        CarScore_Data bench = CarScore_Data.Instance!;
        _startPos = _carRigidbody.Position;
        _angle = bench.SlopeGlide_Angle;
        _distanceSqr = bench.SlopeGlide_Distance * bench.SlopeGlide_Distance;
        Tell($"PPP    开始测试！");
    }

    protected override void Input() => _input.SetAcceleration(1);

    protected override void Test()
    {
        float slide = (_startPos.Y - _carRigidbody.Position.Y) / _angle.SinD();
        if (Vector3.DistanceSquared(_startPos, _carRigidbody.Position) - (slide * slide) > _distanceSqr)
        {
            Tell($"PPP    测试结束，汽车开动 {_distanceSqr.Sqrt()} 时下滑了 {slide} 米");
            Leave();
        }
    }
}
