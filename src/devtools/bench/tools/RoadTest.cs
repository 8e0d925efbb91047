/*
 * Runs one driving test at a time on the player's car and keeps the results in its properties. A
 * button or a caller starts a test through Begin, which clears the measurements, resets and places
 * the car and sets TestType. From then on OnPhysicsStep measures and sets the flags
 * ReachBrakeSpeed and ReachStopSpeed, while OnLateFrame turns TestType and these flags into pedal
 * input. Speed and brake tests end by setting TestType to None; ramp and leap only place the car,
 * and are neither driven nor measured here.
 */
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Interface;

namespace Tovan.Vantorra.Car;

/// <summary>Buttons for a test track: the car pulls away or brakes by itself and is measured.</summary>
[CallbackOrder(Step = StepOrder.Measures)]
public sealed class RoadTest : InitializePlayer
{
    private const string Buttons = "devtools/RoadTest";

    /// <summary>km/h.</summary>
    public float[] Speeds = [50, 100, 150, 200];

    /// <summary>Seconds.</summary>
    public float SpeedingTime = 10;

    /// <summary>km/h at which braking begins.</summary>
    public float StartToFootBrakeSpeed = 100;

    public float StartToHandBrakeSpeed = 100;

    private CarControllerInput? _input;
    private SceneObject? _buttons;
    private bool _isSecondRamp;

    public TestType TestType { get; private set; }

    /// <summary>Seconds with the engine running.</summary>
    public float TimeElapsedSinceRunning { get; private set; }

    /// <summary>Seconds until each of the speeds; 0 for those not reached.</summary>
    [Transient]
    public float[] SpeedTimes { get; private set; } = [];

    /// <summary>km/h when the time was over.</summary>
    public float SpeedAtTime { get; private set; }

    public bool ReachBrakeSpeed { get; private set; }

    public bool ReachStopSpeed { get; private set; }

    public Vector3 BrakeStartPos { get; private set; }

    public Vector3 BrakeEndPos { get; private set; }

    public float BrakeDistance { get; private set; }

    public string SpeedingTimeStr => FormattableString.Invariant($"行驶{SpeedingTime:F0}秒的时速");

    public CarController? CurCar => carController;

    /// <summary>
    /// Found once and then kept; while the car has no control of this type the lookup is repeated,
    /// and OnLateFrame drives nothing.
    /// </summary>
    private CarControllerInput? DriverInput => _input ??= CurCar?.CarControl as CarControllerInput;

    public void StartTestSpeed()
    {
        Log.Info("加速急速测试开始");
        Begin(TestType.Speed, default);
        // A fresh array sized to Speeds, as MeasureSpeed indexes both alike and takes 0 for not
        // reached.
        SpeedTimes = new float[Speeds.Length];
        SpeedAtTime = 0;
    }

    public void StartTestFootBrake()
    {
        Log.Info("脚刹测试 开始");
        Begin(TestType.FootBrake, default);
    }

    public void StartTestHandBrake()
    {
        Log.Info("手刹测试 开始");
        Begin(TestType.HandBrake, default);
    }

    /// <summary>In turn at the foot of the one and the other ramp.</summary>
    public void StartTestRamp()
    {
        // The first call goes to x = 20, the next to 40, then 20 again.
        Begin(TestType.Ramp, new(_isSecondRamp ? 40 : 20, 0, 0));
        _isSecondRamp = !_isSecondRamp;
    }

    public void StartTestLeap() => Begin(TestType.Leap, new(190, 138.5f, 160));

    protected override void OnStarted()
    {
        _buttons = SceneObject.Instantiate(Assets.Load<SceneObject>(Buttons)!);
        Wire("Speed", StartTestSpeed);
        Wire("FootBrake", StartTestFootBrake);
        Wire("HandBrake", StartTestHandBrake);
        Wire("Ramp", StartTestRamp);
    }

    protected override void OnDestroyed()
    {
        if (_buttons is { } buttons && buttons)
        {
            Destroy(buttons);
        }
    }

    protected override void OnLateFrame()
    {
        if (DriverInput is not { } driver)
        {
            return;
        }

        switch (TestType)
        {
            case TestType.Speed:
                driver.SetAcceleration(1);
                break;
            case TestType.FootBrake:
                // Three phases: throttle up to the brake speed, foot brake down to almost still,
                // then hand brake to hold the car.
                driver.SetAcceleration(ReachBrakeSpeed ? 0 : 1);
                driver.SetBrakeReverse(ReachBrakeSpeed && !ReachStopSpeed ? 1 : 0);
                driver.SetHandBrake(ReachStopSpeed);
                break;
            case TestType.HandBrake:
                // The throttle stays open under the hand brake.
                driver.SetAcceleration(1);
                driver.SetHandBrake(ReachBrakeSpeed);
                break;
        }
    }

    protected override void OnPhysicsStep()
    {
        if (CurCar is not { } car || TestType is not (TestType.Speed or TestType.FootBrake or TestType.HandBrake))
        {
            return;
        }

        // Time stands still while the engine is off, so a wait for it to start is not counted.
        TimeElapsedSinceRunning += car.EngineIsOn ? Clock.FixedStep : 0;
        switch (TestType)
        {
            case TestType.Speed:
                MeasureSpeed(car.SpeedInHour);
                break;
            case TestType.FootBrake:
                MeasureBraking(car, StartToFootBrakeSpeed, 1, 0.01f, "脚刹测试");
                break;
            case TestType.HandBrake:
                MeasureBraking(car, StartToHandBrakeSpeed, 0.05f, 0.05f, "手刹测试");
                break;
        }
    }

    private void Wire(string name, Action start) => _buttons!.Transform.FindDeep(name)!.GetComponent<Button>()!.Clicked.Add(start);

    private void Begin(TestType test, Vector3 place)
    {
        if (CurCar is not { } car)
        {
            return;
        }

        DriverInput?.SetBrakeReverse(0);
        DriverInput?.SetHandBrake(false);
        car.ResettingVehicle(changeRotation: true, resetRigidbody: true);
        // Placed after the reset, so that this position stands and the rotation left by the reset
        // is kept.
        car.RB.SetPose(place, car.RB.Rotation);
        TestType = test;
        TimeElapsedSinceRunning = BrakeDistance = 0;
        ReachBrakeSpeed = ReachStopSpeed = false;
        BrakeStartPos = BrakeEndPos = default;
    }

    private void MeasureSpeed(float speedKmh)
    {
        for (int i = 0; i < Speeds.Length; i++)
        {
            // Each slot keeps the first step that reaches its speed: at 104 km/h after 4 seconds,
            // 50 keeps its earlier time, 100 gets 4, and 150 and 200 stay 0.
            if (SpeedTimes[i] == 0 && speedKmh >= Speeds[i])
            {
                SpeedTimes[i] = TimeElapsedSinceRunning;
            }
        }

        if (TimeElapsedSinceRunning >= SpeedingTime)
        {
            SpeedAtTime = speedKmh;
            TestType = TestType.None;
            Log.Info("加速急速测试结束");
        }
    }

    /// <param name="almostStill">m/s from which on the way is measured.</param>
    /// <param name="still">m/s at which the test ends.</param>
    private void MeasureBraking(CarController car, float fromKmh, float almostStill, float still, string name)
    {
        if (!ReachBrakeSpeed)
        {
            if (car.SpeedInHour < fromKmh)
            {
                return;
            }

            (ReachBrakeSpeed, BrakeStartPos) = (true, car.Transform.Position);
        }

        // With 1 and 0.01, as for the foot brake, the end position and distance are renewed on
        // each step below 1 m/s until the car is under 0.01; with 0.05 for both, the first step
        // below it also ends the test.
        if (car.CurrentSpeed < almostStill)
        {
            (ReachStopSpeed, BrakeEndPos) = (true, car.Transform.Position);
            BrakeDistance = Vector3.Distance(BrakeStartPos, BrakeEndPos);
        }

        if (ReachStopSpeed && car.CurrentSpeed < still)
        {
            TestType = TestType.None;
            // The time runs from Begin, so it includes the run-up, whereas the distance starts at
            // the brake speed.
            Log.Info(FormattableString.Invariant($"{name} 结束，耗时={TimeElapsedSinceRunning}秒 制动距离={BrakeDistance}米"));
        }
    }
}
