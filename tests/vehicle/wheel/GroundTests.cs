using System.Numerics;

namespace Tovan.Vantorra.Car.Tests;

public class GroundTests : CarWorld
{
    [Fact]
    public void Every_kind_of_ground_holds_every_tyre()
    {
        _ = GroundDetection.GetDefaultGroundConfig;
        foreach (GroundType type in Enum.GetValues<GroundType>())
        {
            GroundConfig config = GroundDetection.GetGroundConfig(type);
            foreach (WheelType tyre in Enum.GetValues<WheelType>())
            {
                config.TryGetWheelStiffnessData(tyre, out GroundConfig.StiffnessPair grip, out _);
                Assert.InRange(grip.SurfaceParamData.Stiffness.forward, 0.15f, 1.1f);
                Assert.InRange(grip.SurfaceParamData.WaterStiffness.sideways, 0.15f, 1.1f);
            }
        }
    }

    [Fact]
    public void A_spinning_tyre_has_little_left_for_the_sides_and_the_ground_is_not_counted_twice()
    {
        AddGround(GroundType.Sand);
        Pedals driver = new();
        CarController car = AddCar(new Vector3(0, 0, 50), driver, "Car_05");
        Run(0.5f);
        Wheel wheel = car.BL_Wheel!;
        float own = wheel.TyreCollider.SidewaysFriction.Stiffness;
        Run(1);
        Assert.Equal(own, wheel.TyreCollider.SidewaysFriction.Stiffness, 4);
        Assert.Equal(wheel.SurfaceParamData.Stiffness.sideways, own, 4);
        driver.Acceleration = 1;
        float least = 1;
        Run(1.5f, () => least = MathF.Min(least, wheel.TyreCollider.SidewaysFriction.Stiffness / own));
        Assert.InRange(least, 0.3f, 0.99f);
    }
}
