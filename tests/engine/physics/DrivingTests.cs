/*
 * Drives PlainCar over generated ground and checks how its wheels carry, grip, brake and slide. A
 * test lays tiles with the helpers it inherits, places a car, sets its speed or controls, runs
 * frames, then reads the body and the ground hits of the wheels. The controls are plain fields
 * that PlainCar turns into torques and steering in its own physics step, so a change takes effect
 * in the next step run. The last test lets WildDriver steer from inside the physics step, so that
 * the drive depends on steps and not on frames.
 */
using System.Numerics;
using Tovan.Engine.Physics;

namespace Tovan.Engine.Tests;

public class DrivingTests : PhysicsTest
{
    /// <summary>
    /// Over flat ground at height 0 this is a car already at rest, so no drop disturbs the test.
    /// </summary>
    private static readonly Vector3 s_middle = new(640, PlainCar.RestHeight, 640);

    [Fact]
    public void A_braked_car_stands_on_a_steep_slope()
    {
        float steepness = MathF.Tan(20 * MathF.PI / 180);
        Ground(height: (_, z) => z * steepness);
        // The ground rises with z, so at z = 640 it lies at 640 * tan 20°, about 233 m. The extra
        // 0.7 m starts the car just above its rest height.
        PlainCar car = PlainCar.Create(new Vector3(640, (640 * steepness) + 0.7f, 640));
        // A turn of -20 degrees about X lifts the nose, which points along +Z, to match the slope.
        car.Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, -20 * MathF.PI / 180);
        car.Brake = 1;
        // The drop and the settling of the springs happen in these frames, so that only later
        // creep is measured: at most 1 cm in the 10 seconds that follow.
        Steps(100);
        Vector3 start = car.Body.Position;
        Steps(500);
        Assert.InRange(Vector3.Distance(start, car.Body.Position), 0, 0.01f);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(120)]
    [InlineData(250)]
    public void Slips_stay_steady_when_driving_straight(float speedKmh)
    {
        Ground();
        Ground(row: 1);
        PlainCar car = PlainCar.Create(new Vector3(640, PlainCar.RestHeight, 50));
        car.Body.Velocity = new Vector3(0, 0, speedKmh / 3.6f);
        // The springs and the wheel speeds settle first, as the start would otherwise count as
        // unsteady slip.
        Steps(150);
        // Entries 0 to 3 hold the forward slips of the wheels and 4 to 7 their sideways slips.
        // Starting at 10 and -10 lets the first reading replace both ends.
        float[] lowest = [.. Enumerable.Repeat(10f, 8)];
        float[] highest = [.. Enumerable.Repeat(-10f, 8)];
        for (int step = 0; step < 250; step++)
        {
            Steps(1);
            for (int i = 0; i < 4; i++)
            {
                Assert.True(car.Wheels[i].GetGroundHit(out WheelHit hit));
                lowest[i] = MathF.Min(lowest[i], hit.ForwardSlip);
                highest[i] = MathF.Max(highest[i], hit.ForwardSlip);
                lowest[i + 4] = MathF.Min(lowest[i + 4], hit.SidewaysSlip);
                highest[i + 4] = MathF.Max(highest[i + 4], hit.SidewaysSlip);
            }
        }

        for (int i = 0; i < 8; i++)
        {
            // Only the spread is limited. A constant slip other than zero passes here.
            Assert.InRange(highest[i] - lowest[i], 0, 0.001f);
        }
    }

    [Fact]
    public void A_fast_car_crosses_onto_a_tile_that_was_made_a_step_ago()
    {
        Ground();
        PlainCar car = PlainCar.Create(new Vector3(640, PlainCar.RestHeight, 1_180));
        car.Body.Velocity = new Vector3(0, 0, 250 / 3.6f);
        // At 250 km/h the car covers about 1.39 m in a 0.02 s step. The loop therefore ends with
        // its origin roughly 1.8 to 3.2 m before the edge, and the front wheels, 1.35 m ahead of
        // it, still on the first tile.
        while (car.Body.Position.Z < GroundHeights.TileSize - 3.2f)
        {
            Steps(1);
        }

        float speed = car.SpeedKmh;
        Ground(row: 1);
        for (int i = 0; i < 50; i++)
        {
            Steps(1);
            Assert.InRange(car.Body.Position.Y, PlainCar.RestHeight - 0.02f, PlainCar.RestHeight + 0.02f);
        }

        // Tracks and dust start right below the wheel, however fast it goes.
        car.Wheels[0].GetGroundHit(out WheelHit hit);
        // The front axle sits 1.35 m ahead of the origin. A hit point left over from the step
        // before would be off by about 1.39 m, far more than the tolerance.
        Assert.Equal(car.Body.Position.Z + 1.35f, hit.Point.Z, 0.01f);
        Assert.Equal("Ground 0 1", hit.Collider!.Name);

        // A bump at the seam would cost speed, so the loss over the 50 steps is limited to 8 km/h.
        Assert.InRange(car.SpeedKmh, speed - 8, speed);
    }

    [Fact]
    public void A_car_lands_a_drop_on_its_wheels()
    {
        Ground();
        PlainCar car = PlainCar.Create(s_middle + new Vector3(0, 3, 0));
        car.Body.Velocity = new Vector3(0, 0, 20);
        float lowest = 10;
        float rebound = 0;
        for (int i = 0; i < 200; i++)
        {
            Steps(1);
            lowest = MathF.Min(lowest, car.Body.Position.Y);
            // Rebound stays 0 until the body has once been below its rest height, which keeps the
            // fall itself out of it. As lowest never rises again, later heights count: at 0.63 the
            // rebound is 0.05.
            rebound = lowest < PlainCar.RestHeight ? MathF.Max(rebound, car.Body.Position.Y - PlainCar.RestHeight) : 0;
        }

        Assert.InRange(rebound, 0, 0.1f);
        Assert.True(car.IsGrounded);
        // A dot product of 0.999 allows a tilt of about 2.6 degrees.
        Assert.True(Vector3.Dot(car.Transform.Up, Vector3.UnitY) > 0.999f);
        Assert.InRange(car.Body.Velocity.Y, -0.01f, 0.01f);
    }

    [Fact]
    public void A_kinematic_car_carries_itself_in_the_step_it_turns_dynamic()
    {
        Ground();
        PlainCar car = PlainCar.Create(s_middle);
        car.Body.IsKinematic = true;
        Steps(10);
        Assert.True(car.IsGrounded);
        Assert.Equal(0.4f, car.Wheels[0].Radius);
        car.Wheels[0].GetWorldPose(out Vector3 hub, out _);
        // The ground is at 0, so a hub at one radius above it means that the wheel touches while
        // the body is still kinematic.
        Assert.Equal(0.4f, hub.Y, 0.001f);

        // On and off again within one call changes nothing either.
        car.Body.IsKinematic = false;
        car.Body.IsKinematic = true;
        car.Body.IsKinematic = false;
        for (int i = 0; i < 20; i++)
        {
            Steps(1);
            // Free fall through a single step would already move the car by about 4 mm. Staying
            // within 1 mm means that the springs hold the full weight from the first dynamic step
            // on.
            Assert.InRange(car.Body.Position.Y, PlainCar.RestHeight - 0.001f, PlainCar.RestHeight + 0.001f);
        }
    }

    [Fact]
    public void Full_throttle_pulls_away_without_wheel_spin()
    {
        Ground();
        PlainCar car = PlainCar.Create(s_middle);
        car.Throttle = 1;
        for (int i = 0; i < 250; i++)
        {
            Steps(1);
            foreach (WheelCollider wheel in car.Wheels)
            {
                Assert.True(wheel.GetGroundHit(out WheelHit hit));
                // Drive gives negative slip and braking positive. Staying above minus the extremum
                // slip keeps the tyre on the rising part of its curve.
                Assert.InRange(hit.ForwardSlip, -wheel.ForwardFriction.ExtremumSlip, 0.01f);
            }
        }

        Assert.InRange(car.SpeedKmh, 70, 110);
        // Rpm times pi / 30 gives radians per second, and times the radius of 0.4 m the speed of
        // the rim, which may differ from the car's by 2 m/s.
        Assert.Equal(car.SpeedKmh / 3.6f, car.Wheels[0].Rpm * MathF.PI / 30 * 0.4f, 2f);
    }

    [Fact]
    public void The_hand_brake_starts_one_drift_and_ends_one()
    {
        Ground();
        PlainCar car = PlainCar.Create(new Vector3(640, PlainCar.RestHeight, 300));
        car.Body.Velocity = new Vector3(0, 0, 22);
        Steps(50);
        int changes = 0;
        bool wasSliding = false;
        float mostSideways = 0;
        for (int i = 0; i < 300; i++)
        {
            // For the first second the back wheels are locked and the front ones turned. After
            // that both controls are released and the car has to catch itself.
            car.HandBrake = i < 50;
            car.Steer = i < 50 ? 25 : 0;
            Steps(1);
            car.Wheels[2].GetGroundHit(out WheelHit hit);
            bool isSliding = MathF.Abs(hit.SidewaysSlip) > car.Wheels[2].SidewaysFriction.AsymptoteSlip;
            // Each crossing of the threshold counts, so one drift makes two changes, in and out. A
            // slip that flickers around the threshold would make more.
            changes += isSliding != wasSliding ? 1 : 0;
            wasSliding = isSliding;
            mostSideways = MathF.Max(mostSideways, MathF.Abs(hit.SidewaysSlip));
        }

        Assert.InRange(mostSideways, 0.3f, 1);
        Assert.Equal(2, changes);
    }

    [Fact]
    public void A_locked_wheel_reports_the_slip_that_remote_cars_compute()
    {
        Ground();
        PlainCar car = PlainCar.Create(s_middle);
        car.Brake = 1;
        car.Body.Velocity = new Vector3(0, 0, 20);
        Steps(5);
        Assert.True(car.Wheels[0].GetGroundHit(out WheelHit hit));
        Assert.Equal(1, hit.ForwardSlip, 0.01f);

        // Below 6 m/s the slip counts as a share of 6 m/s: 3 m/s to the right, at an angle of 26.6 of 90 degrees.
        car.Body.SetPose(s_middle, Quaternion.Identity);
        // Braking from 20 m/s may have set the body turning, which would add to the speed at the
        // contact point.
        car.Body.AngularVelocity = default;
        car.Body.Velocity = new Vector3(3, 0, 0);
        Steps(1);
        car.Wheels[0].GetGroundHit(out hit);
        // Friction has already slowed the car in this step, so the expected slip is worked out
        // from the speed that is left at the contact point, not from 3 m/s.
        float speed = car.Body.PointVelocity(hit.Point).X;
        Assert.Equal(MathF.Atan2(speed, 6) * 2 / MathF.PI, hit.SidewaysSlip, 0.02f);
        // The formula would also agree for a car that has stopped. A slip above 0.2 needs about 2
        // m/s sideways.
        Assert.True(hit.SidewaysSlip > 0.2f);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Wheels_press_on_what_they_stand_on_whichever_was_there_first(bool isPlankFirst)
    {
        Body? plank = isPlankFirst ? Plank() : null;
        PlainCar car = PlainCar.Create(new Vector3(0, 0.2f + PlainCar.RestHeight, 0));
        // The plank's top is at 0.2 whenever it is made, so the car starts at rest height on it in
        // both cases and only the order of creation differs.
        plank ??= Plank();
        Steps(20);
        // The plank has no gravity of its own, so only the wheels can push it down. The car's
        // weight shared by 2,500 kg gives about 5.9 m/s², or 2.4 m/s after 0.4 s. A car falling
        // freely would reach 3.9.
        Assert.InRange(plank.Velocity.Y, -3, -1.5f);
        Assert.InRange(car.Body.Velocity.Y, -3, -1.5f);

        static Body Plank()
        {
            Body plank = Falling("plank", default, new Vector3(6, 0.4f, 8));
            plank.Mass = 1_000;
            plank.UseGravity = false;
            return plank;
        }
    }

    [Fact]
    public void Wheels_without_travel_carry_the_car_too()
    {
        Ground();
        PlainCar car = PlainCar.Create(s_middle);
        foreach (WheelCollider wheel in car.Wheels)
        {
            wheel.SuspensionDistance = 0;
        }

        Steps(200);
        Assert.True(car.IsGrounded);
        // Without travel the hubs stay level with the body's origin, so it rests about one radius
        // up, at 0.4 instead of 0.58. Lying on its hull, the car would be at about 0.05.
        Assert.InRange(car.Body.Position.Y, 0.3f, 0.41f);
        Assert.InRange(car.Body.Velocity.Length(), 0, 0.01f);
    }

    [Fact]
    public void The_same_inputs_give_the_same_drive_at_any_frame_rate()
    {
        (Vector3, Quaternion, Vector3) first = Drive(0.02);
        Assert.Equal(first, Drive(0.02));
        // The comparison is exact, without tolerance. Frames of 0.007 s do not line up with the
        // steps, so anything that depends on frame time would show.
        Assert.Equal(first, Drive(0.007));

        static (Vector3, Quaternion, Vector3) Drive(double frameSeconds)
        {
            FrameLoop.Reset();
            Ground(height: static (x, z) => MathF.Sin(x * 0.05f) * MathF.Cos(z * 0.07f) * 2);
            Box("Wall", new Vector3(640, 2, 700), new Vector3(30, 10, 2));
            PlainCar car = PlainCar.Create(s_middle + new Vector3(0, 3, 0));
            PlainCar other = PlainCar.Create(s_middle + new Vector3(4, 3, 0), headingDegrees: -30);
            car.SceneObject.AddComponent<WildDriver>();
            other.SceneObject.AddComponent<WildDriver>();
            // The counter is static and outlives the drive before, so it has to start at zero
            // again for the inputs to be the same.
            WildDriver.Steps = 0;
            while (WildDriver.Steps < 2_000)
            {
                FrameLoop.RunFrame(frameSeconds);
            }

            return (car.Body.Position, car.Body.Rotation, other.Body.Position);
        }
    }

    /// <summary>
    /// Both cars have one of these and share the counter, which thus goes up by two in a step:
    /// 2,000 counts are 1,000 steps, and the two cars get slightly different inputs.
    /// </summary>
    private sealed class WildDriver : Component
    {
        public static int Steps;

        protected override void OnPhysicsStep()
        {
            // The last frame may hold more steps than the drive is long.
            if (Steps++ >= 2_000)
            {
                return;
            }

            PlainCar car = GetComponent<PlainCar>()!;
            car.Throttle = MathF.Sin(Steps * 0.01f);
            car.Steer = 25 * MathF.Sin(Steps * 0.023f);
            // On for the counts 271 to 299 of each 300.
            car.HandBrake = Steps % 300 > 270;
        }
    }
}
