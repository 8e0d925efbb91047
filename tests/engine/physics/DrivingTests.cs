using System.Numerics;
using Tovan.Engine.Physics;

namespace Tovan.Engine.Tests;

public class DrivingTests : PhysicsTest
{
    private static readonly Vector3 s_middle = new(640, TestCar.RestHeight, 640);

    [Fact]
    public void Try()
    {
        Ground();
        TestCar car = TestCar.Create(s_middle);
        for (int i = 0; i < 10; i++)
        {
            Steps(100);
            Console.WriteLine($"{car.Body.Position} {car.Body.Rotation} {car.Body.Velocity} " + string.Join(" ", car.Wheels.Select(w => { w.GetGroundHit(out var h); return $"{h.Force} {h.ForwardSlip} {h.SidewaysSlip}"; })));
        }
        car.Throttle = 1;
        for (int i = 0; i < 10; i++)
        {
            Steps(25);
            Console.WriteLine($"{car.Body.Position} {car.SpeedKmh} " + string.Join(" ", car.Wheels.Select(w => { w.GetGroundHit(out var h); return $"{h.Force} {h.ForwardSlip} {h.SidewaysSlip} {w.Rpm}"; })));
        }
    }
}
