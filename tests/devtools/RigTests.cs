/*
 * Drives the car test rigs on an endless plain and judges them by what they log and do to the car.
 * The search rigs run until they destroy their own component, and the last large log line must
 * then match the expected result. The drift rig is watched through the driver's input and the
 * angle of the car's velocity. The log listener is added in the constructor and taken off in
 * Dispose.
 */
using Tovan.Engine;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.Debug.Tests;

/// <summary>The rigs that search: they drive for up to an hour, each with a car of its own, and end with a result.</summary>
public sealed class RigTests : FreshWorld
{
    private readonly List<string> _results = [];

    /// <summary>
    /// Log.Written outlives the test, so without the removal in Dispose this instance would go on
    /// hearing the lines of later tests.
    /// </summary>
    public RigTests() => Log.Written += Hear;

    [Theory]
    [InlineData(typeof(CarScore_Steering), "测试结束！转弯半径为 (9[.][5-9]|10[.][0-4]).* 米时的速度为：3[0-9][.]")]
    [InlineData(typeof(CarScore_Steering_2), "测试结束！拐弯半径为 (9[.][5-9]|10[.][0-5]).* 米时的速度为：1[0-9][.]")]
    [InlineData(typeof(CarScore_Steering_3), "测试结束！转弯半径为 (39[.][5-9]|40[.][0-5]).* 米时的速度为：[678][0-9][.].*最佳值为")]
    [InlineData(typeof(CarScore_Drifting), "检测最低漂移角度失败")] // on asphalt this car holds no slide
    public void A_search_ends_with_a_result(Type rig, string result)
    {
        CarController car = TestTrack.CreateCarOnEndlessPlain();
        new SceneObject("Bench").AddComponent<CarScore_Data>();
        SceneObject driver = TestTrack.CreateDriver(car);
        TestTrack.Run(0.5f);
        Component made = driver.AddComponent(rig);
        // 3600 rounds of one second make the hour of game time a rig may take. Its destroyed
        // component is the sign that the search has ended.
        for (int i = 0; i < 3600 && !made.IsDestroyed; i++)
        {
            TestTrack.Run(1);
        }

        Assert.True(made.IsDestroyed, $"Still searching at {car.SpeedInHour} km/h.");
        Assert.Matches(result, _results[^1]);
    }

    [Fact]
    public void A_drift_is_thrown_and_watched()
    {
        CarController car = TestTrack.CreateCarOnEndlessPlain(GroundType.Sand);
        new SceneObject("Bench").AddComponent<CarScore_Data>().mode = CarScore_Data.MountScriptMode.AwakeCar;
        CarTestInput driver = car.SceneObject.AddComponent<CarTestInput>();
        TestTrack.Run(0.5f);
        TestDrifting rig = car.SceneObject.AddComponent<TestDrifting>();
        (rig.m_SpeedTarget, rig.m_SteerTarget) = (80, 0.9f);
        TestTrack.Run(1);
        // With _IsStart not yet set, the rig must leave the throttle alone.
        Assert.Equal(0, driver.Acceleration);

        rig._IsStart = true;
        float mostSlide = 0;
        // At most 60 seconds, in steps of 0.05, so that the loop stops close to the moment the
        // handbrake is pulled and the speed read next is the one at the throw, near the target of
        // 80.
        for (int i = 0; i < 1200 && !driver.HandBrake; i++)
        {
            TestTrack.Run(0.05f);
        }

        Assert.InRange(car.SpeedInHour, 70, 90);
        // Ten more seconds: the handbrake must be free again at the end with the steering held at
        // 0.9, and the car must have slid by at least 5 at some time.
        for (int i = 0; i < 100; i++)
        {
            TestTrack.Run(0.1f);
            mostSlide = MathF.Max(mostSlide, MathF.Abs(car.VelocityAngle));
        }

        Assert.Equal((false, 0.9f), (driver.HandBrake, MathF.Round(driver.TargetHorizontal, 3)));
        Assert.InRange(mostSlide, 5, 180);
    }

    public override void Dispose()
    {
        Log.Written -= Hear;
        base.Dispose();
    }

    /// <summary>Results are written large; what the rigs tell of each step would fill the memory.</summary>
    private void Hear(LogLevel level, string text, string? stack)
    {
        if (text.StartsWith("<size=24>", StringComparison.Ordinal))
        {
            _results.Add(text);
        }
    }
}
