using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;

namespace Tovan.Vantorra.Car.Tests;

public class LandingTests : CarWorld
{
    [Theory]
    [InlineData(3, 0, "S", 0.99f)]       // a small hop costs nothing
    [InlineData(6, 0, "S", 0.85f)]
    [InlineData(25, 0, "C", 0.3f)]       // the springs give way and the body strikes
    [InlineData(6, 55, "C", 0)]
    public void A_landing_is_graded_by_how_straight_it_is_and_a_hard_one_costs_speed(float height, float roll, string grade, float leastKept)
    {
        AddGround();
        CarController car = AddCar(new Vector3(0, 0, 50));
        Run(0.2f);
        List<string> grades = [];
        EvaluateSystem evaluate = car.GetComponent<EvaluateSystem>()!;
        evaluate.FallGround_S += () => grades.Add("S");
        evaluate.FallGround_A += () => grades.Add("A");
        evaluate.FallGround_B += () => grades.Add("B");
        evaluate.FallGround_C += () => grades.Add("C");
        car.RB.SetPose(new Vector3(0, height, 60), Rotations.FromEuler(0, 0, roll));
        car.RB.Velocity = new Vector3(0, 0, 20);
        Run(0.1f);
        Run(3.5f);
        Assert.Contains(grade, grades);
        Assert.True(car.CurrentSpeed > 20 * leastKept * 0.85f, $"{car.CurrentSpeed} m/s are left");
    }

    /// <summary>Each car has another floor and other springs; the Empty Quarter is made for this.</summary>
    [Fact]
    public void Springs_give_way_only_when_the_floor_of_the_car_strikes_the_ground()
    {
        for (int model = 1; model <= 13; model++)
        {
            CarParameter settings = Settings($"Car_{model:00}");
            foreach (float height in new[] { 5f, 25 })
            {
                FrameLoop.Reset();
                AddGround();
                CarController car = AddCar(new Vector3(0, 0, 50), model: $"Car_{model:00}");
                Run(0.2f);
                float floor = settings.Collider.Position.Y - (settings.Collider.Scale.Y / 2);
                float lowest = float.MaxValue;
                float struckAt = float.NaN;
                car.SceneObject.GetComponentInChildren<SpringCollapse>()!.OnSpringCollapsed += () => struckAt = car.Transform.Position.Y + floor;
                car.RB.SetPose(new Vector3(0, height, 60), Quaternion.Identity);
                car.RB.Velocity = Vector3.UnitZ * 36;
                Run(3, () => lowest = MathF.Min(lowest, car.Transform.Position.Y + floor));
                bool isStruck = !float.IsNaN(struckAt);
                Assert.True(isStruck ? struckAt < 0.06f : lowest > 0.01f, $"{settings.CarName}, {height} m: struck at {struckAt:0.00} m, lowest {lowest:0.00} m");
                Assert.True(height > 10 || !isStruck, $"{settings.CarName} does not bear a fall of {height} m");
            }
        }
    }

    [Fact]
    public void A_roof_ploughs_through_the_ground_instead_of_sliding_on()
    {
        AddGround();
        CarController car = AddCar(new Vector3(0, 0, 50));
        Run(0.2f);
        car.RB.SetPose(new Vector3(0, 1.1f, 60), Rotations.FromEuler(0, 0, 180));
        car.RB.Velocity = Vector3.UnitZ * 20;
        Run(5);
        Assert.False(car.GetComponent<LeapStabilizer>()!.IsLeaping);
        Assert.InRange(car.Transform.Position.Z - 60, 8, 30);
    }

    [Theory]
    [InlineData(0, 1, -0.2f)]
    [InlineData(-2, 1, 0.2f)]
    [InlineData(1.5f, 0.7f, 0.1f)]
    [InlineData(-3, 0.5f, -0.1f)]
    [InlineData(0, 1, 0)]
    public void Sinking_ends_at_rest_on_its_goal(float speed, float seconds, float offset)
    {
        SinkMotion motion = SinkMotion.Make(speed, seconds, offset);
        Assert.InRange(motion.Seconds, 0, seconds + 0.001f);
        Assert.Equal(offset, offset == 0 ? 0 : motion.At(0), 4);
        float last = motion.At(0);
        for (float time = 0; time < motion.Seconds; time += 0.005f)
        {
            Assert.InRange(MathF.Abs(motion.At(time) - last), 0, 0.03f);
            last = motion.At(time);
        }

        Assert.InRange(MathF.Abs(last), 0, 0.002f);
    }

    [Fact]
    public void On_sand_the_car_that_is_seen_sinks_and_in_the_air_it_rises()
    {
        AddGround(GroundType.Sand);
        CarController car = AddCar(new Vector3(0, 0, 50));
        CarMoveDownMesh down = car.GetComponent<CarMoveDownMesh>()!;
        Run(3);
        Assert.Equal(-0.08f, down.GetCarDown, 3);
        car.RB.SetPose(new Vector3(0, 20, 60), Quaternion.Identity);
        car.RB.Velocity = Vector3.UnitZ * 20;
        Run(1.3f);
        Assert.Equal(0, down.GetCarDown, 3);
    }
}
