/*
 * Puts single tools of the test scenes to work and checks their effect on cars, bodies, transforms
 * and global settings. Each test builds its own small scene, runs frames and compares numbers that
 * follow from the setup. The road test is worked through its buttons as a player would do it; the
 * others are driven through their fields. Dispose puts back the frame rate, which one of the tests
 * changes for the whole process.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Interface;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.Debug.Tests;

/// <summary>What stands about in test scenes: a track with buttons, followers, a looping, small switches.</summary>
public sealed class ToolTests : FreshWorld
{
    private readonly LogLines _log = new();

    [Fact]
    public void The_road_test_measures_speeds_and_both_brakes()
    {
        CarController car = TestTrack.CreateCar();
        TestTrack.CreateDriver(car);
        RoadTest road = new SceneObject("Road").AddComponent<RoadTest>();
        road.Init(car);
        // The speed run is given 8 seconds, so the wait of 12 after "Speed" leaves some to spare.
        road.SpeedingTime = 8;
        TestTrack.Run(1);

        Press("Speed");
        Wait(12);
        Assert.InRange(road.SpeedAtTime, 80, 250);
        Assert.InRange(road.SpeedTimes[0], 1, 5);
        Assert.InRange(road.SpeedTimes[1], road.SpeedTimes[0] + 0.5f, 8);
        // The fourth time is still 0 after this run, while the first two are filled in rising
        // order.
        Assert.Equal(0, road.SpeedTimes[3]);

        Press("FootBrake");
        Wait(40);
        Assert.InRange(road.BrakeDistance, 20, 90);
        // The next braking writes to the same property, so the foot brake's distance is kept here
        // for the comparison.
        float withFoot = road.BrakeDistance;

        Press("HandBrake");
        Wait(60);
        Assert.InRange(road.BrakeDistance, withFoot / 2, 300);

        Press("Ramp");
        // Each press moves the car 20 further along x, from 0 to 20 to 40. The position is read
        // without a frame in between, so the move must take effect at once.
        Assert.Equal((20f, 0f), (car.RB.Position.X, car.RB.Position.Z));
        Press("Ramp");
        Assert.Equal(40, car.RB.Position.X);

        // Single throws unless exactly one button bears the name, so a missing or doubled button
        // fails the test here.
        void Press(string name) => SceneObject.FindComponents<Button>().Single(button => button.SceneObject.Name == name).Clicked.Invoke();

        void Wait(int seconds)
        {
            // Ends early once the test type is back at None; the seconds are only the upper limit,
            // and a test still running after them fails with its state in the message.
            for (int i = 0; i < seconds && road.TestType != TestType.None; i++)
            {
                TestTrack.Run(1);
            }

            Assert.True(road.TestType == TestType.None, $"{road.TestType} has not ended: {car.SpeedInHour} km/h, {road.ReachBrakeSpeed}");
        }
    }

    [Fact]
    public void Followers_keep_their_distance_along_the_way_of_their_head()
    {
        Transform head = new SceneObject("Head").Transform;
        Transform[] nodes = [new SceneObject("First").Transform, new SceneObject("Second").Transform];
        Snake_Rot snake = new SceneObject("Snake").AddComponent<Snake_Rot>();
        (snake.Head, snake.Node, snake.diameter, snake.surplusNum) = (head, nodes, 1.5f, 1);
        for (int i = 0; i < 100; i++)
        {
            // Round a corner: ten metres ahead, then to the right.
            float way = i * 0.25f;
            // The head moves 0.25 a frame. Its rotation at the corner must not matter, as the
            // followers go by the way travelled.
            head.SetPose(way < 10 ? new Vector3(0, 0, way) : new Vector3(way - 10, 0, 10), Quaternion.CreateFromAxisAngle(Vector3.UnitY, way < 10 ? 0 : 1));
            FrameLoop.RunFrame(0.02);
            if (i == 44)
            {
                // At i = 44 the way is 11, so the head is 1 past the corner. The first node lies
                // 1.5 back along the path, at z = 9.5, and the second 3 back, at z = 8; a straight
                // line to the head would cut the corner.
                Assert.Equal((new Vector3(0, 0, 9.5f), new Vector3(0, 0, 8)), (nodes[0].Position, nodes[1].Position));
            }
        }

        // At i = 99 the way is 24.75 and the head stands at x = 14.75, with the nodes 1.5 and 3
        // behind it.
        Assert.Equal((new Vector3(13.25f, 0, 10), new Vector3(11.75f, 0, 10)), (nodes[0].Position, nodes[1].Position));
        // After 100 frames only 20 to 30 points are left, so the stored path does not grow with
        // the distance.
        Assert.InRange(snake.Point.Count, 20, 30);
    }

    [Fact]
    public void A_body_is_led_round_an_upright_circle_and_let_go()
    {
        SceneObject ball = new("Ball");
        Body body = ball.AddComponent<Body>();
        ball.AddComponent<SphereCollider>();
        RollCircle circle = ball.AddComponent<RollCircle>();
        circle.center = new SceneObject("Centre").Transform;
        circle.center.Position = new Vector3(5, 30, 0);
        circle.isOn = true;
        TestTrack.Run(1);
        // The ball starts at the origin and must be near a point level with the centre and 10 away
        // from it along z after one second.
        Assert.InRange(Vector3.Distance(body.Position, new Vector3(5, 30, 10)), 0, 0.5f);
        // Gravity is off while the body is led, and must come back once isOn is cleared.
        Assert.False(body.UseGravity);
        circle.isOn = false;
        TestTrack.Run(0.1f);
        Assert.True(body.UseGravity);
    }

    [Fact]
    public void Larger_wheels_lift_a_car_and_larger_rear_wheels_tip_it()
    {
        CarController car = TestTrack.CreateCar();
        GetCarOffset offset = car.SceneObject.AddComponent<GetCarOffset>();
        float front = car.Wheels[0].TyreCollider.Radius;
        float rear = car.Wheels[2].TyreCollider.Radius;
        (offset.defaultFR, offset.defaultBR) = (front - 0.1f, rear - 0.1f);
        (float height, float angle) = offset.GetVariableOffset();
        // Both defaults are 0.1 below the fitted radii, so the car rises by 0.1 and stays level.
        Assert.Equal((0.1f, 0f), (MathF.Round(height, 3), MathF.Round(angle, 3)));
        offset.defaultBR = rear - 0.2f;
        // Now the rear wheels are 0.2 over their default and the front ones 0.1, and the
        // difference of 0.1 tips the car by a small positive angle.
        Assert.InRange(offset.GetVariableOffset().Angle, 0.02f, 0.08f);
        (Vector3 place, _) = GetCarOffset.GetVariableOffsetInfo((0, 0), (0, 0), (1, 0), (0.5f, 0), (new Vector3(1, 2, 3), Quaternion.Identity));
        // The 1 and the 0.5 add up to a lift of 1.5, so y goes from 2 to 3.5 while x and z stay.
        Assert.Equal(new Vector3(1, 3.5f, 3), place);
    }

    [Fact]
    public void Small_switches_of_a_test_scene()
    {
        Text shown = new SceneObject("Rate", typeof(RectTransform)).AddComponent<Text>();
        TargetFrameSwitch rate = new SceneObject("Switch").AddComponent<TargetFrameSwitch>();
        rate.CurrentFpsText = shown;
        SetStaticOnOff log = new SceneObject("Log").AddComponent<SetStaticOnOff>();
        log.isLog = true;
        BkAudioTest music = new SceneObject("Music").AddComponent<BkAudioTest>();
        FrameLoop.RunFrame(0.02);
        Assert.Equal((60, "Max FPS: 60", true), (Window.TargetFrameRate, shown.Value, Logger.Enable));
        // Nobody here added an emitter, so the music component must have brought its own.
        Assert.NotNull(music.GetComponent<Engine.Sound.AudioEmitter>());
        rate.OnPointerClick(new PointerEvent());
        log.isLog = false;
        FrameLoop.RunFrame(0.02);
        // One click takes the rate from 60 to 30, and the cleared flag turns the logger off.
        Assert.Equal((30, "Max FPS: 30", false), (Window.TargetFrameRate, shown.Value, Logger.Enable));
    }

    public override void Dispose()
    {
        // The frame rate is static and a test may leave it at 30, which later tests would inherit.
        Window.TargetFrameRate = 60;
        _log.Dispose();
        base.Dispose();
    }
}
