using System.Numerics;
using Tovan.Engine;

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

    [Theory]
    [InlineData(5.7f, 1.2f, GroundType.Gravel)]      // the last column serves what lies beyond it
    [InlineData(0.5f, 0.5f, GroundType.Sand)]
    [InlineData(-3, 0, GroundType.Sand)]             // before the first one as well
    [InlineData(1.5f, 0.5f, GroundType.Dirt)]
    [InlineData(2.5f, 3.5f, GroundType.Ice)]         // a code that the table lacks
    public void A_map_of_codes_tells_the_ground(float x, float z, GroundType expected)
    {
        _ = GroundDetection.GetDefaultGroundConfig;
        TerrainPatchGroundEntity patch = new SceneObject("Patch").AddComponent<TerrainPatchGroundEntity>();
        patch.Config = new TerrainMeshGroundConfig
        {
            GroundTypes = { [1] = GroundType.Sand, [2] = GroundType.Dirt, [3] = GroundType.Gravel }, DefaultGroundType = GroundType.Ice,
        };
        patch.GroundDataResolution = 4;
        patch.GroundData = [0x12, 0x33, 0x11, 0x13, 0, 0, 0, 0x90];
        Assert.Equal(expected, patch.GetGroundConfig(new Vector3(x, 0, z)).GroundType);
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
