using System.Numerics;
using System.Text.Json;
using Tovan.Engine;

namespace Tovan.Vantorra.Car.Tests;

public class CarParameterTests : CarWorld
{
    public static TheoryData<string> Models =>
        [.. JsonDocument.Parse(Assets.ReadText("tables/car_configs")!).RootElement.EnumerateArray().Select(static c => c.GetProperty("car_parameter_path").GetString()!.Split('/')[^1])];

    [Theory]
    [MemberData(nameof(Models))]
    public void Every_car_of_the_table_has_settings_a_view_and_stands_on_its_wheels(string model)
    {
        using LogLines log = new();
        AddGround(GroundType.Sand);
        CarController car = AddCar(new Vector3(0, 0, 50), model: model);
        SceneObject view = SceneObject.Instantiate(Assets.Load<SceneObject>($"Assets/Vantorra/BundleResources/Car/View/{model}/{model}_View")!);
        car.BindView(view.GetComponent<CarView>(), enableLOD: false, isSelf: true);
        Run(1.5f);
        Assert.Empty(log.Errors);
        Assert.True(car.VehicleIsFullyGrounded);
        Assert.InRange(car.Transform.Position.Y, -0.06f, 0.06f);
        Assert.InRange(car.Transform.Up.Y, 0.999f, 1.001f);
        Assert.True(car.MaxMotorTorque > 0 && car.Steer.SteerLimitCurve.Keys.Length > 0 && car.DriveWheels.Count > 0);
    }

    [Fact]
    public void What_is_captured_from_a_car_is_what_was_applied_to_it()
    {
        AddGround();
        CarController car = AddCar(new Vector3(0, 0, 50), model: "Car_05");
        CarParameter from = car.Parameter!;
        CarParameter captured = new();
        captured.LoadFromCar(car);
        Assert.Equal(from.Rigidbody.Mass, captured.Rigidbody.Mass);
        Assert.Equal(from.Rigidbody.CenterOfMass, captured.Rigidbody.CenterOfMass);
        Assert.Equal(from.Wheels.BackLeft.WheelCollider.Radius, captured.Wheels.BackLeft.WheelCollider.Radius);
        Assert.True(Vector3.Distance(from.Wheels.BackLeft.Position, captured.Wheels.BackLeft.Position) < 0.001f);
        Assert.Equal(from.Wheels.FrontRight.Wheel.SteerPercent, captured.Wheels.FrontRight.Wheel.SteerPercent);
        Assert.Equal(from.CarController.Engine.MaxMotorTorque, captured.CarController.Engine.MaxMotorTorque);
        Assert.NotSame(from.CarController.Engine.MotorTorqueFromRpmCurve, captured.CarController.Engine.MotorTorqueFromRpmCurve);
        Assert.Equal(from.CarController.Transmission.GearsRatio, captured.CarController.Transmission.GearsRatio);
    }

    /// <summary>Who is out drives no car, and may be brought back in another one.</summary>
    [Fact]
    public void A_car_that_is_switched_off_gets_the_hull_of_its_new_model()
    {
        using LogLines log = new();
        CarController car = AddCar(new Vector3(0, 0, 50));
        CarParameter other = Settings("Car_10");
        car.SceneObject.SetActive(false);
        other.ApplyToCar(car);
        Assert.Equal(other.Collider.Scale, car.SceneObject.GetComponentInChildren<Engine.Physics.MeshCollider>(includeInactive: true)!.Transform.LocalScale);
        Assert.Empty(log.Errors);
    }

    [Fact]
    public void A_step_that_fails_leaves_the_others_to_do_their_work()
    {
        AddGround();
        CarController car = AddCar(new Vector3(0, 0, 50));
        car.RB.Mass = 1;
        new SceneObject("Second hull").AddComponent<Engine.Physics.MeshCollider>().Transform.SetParent(car.Transform);
        using LogLines log = new();
        car.ApplyParameter();
        Run(Step);
        Assert.Single(log.Errors, static e => e.StartsWith("ApplyCollider Fail ,", StringComparison.Ordinal));
        Assert.Equal(Settings().Rigidbody.Mass, car.RB.Mass);
    }

    [Fact]
    public void A_view_goes_back_to_its_pool_as_it_came()
    {
        AddGround();
        CarController car = AddCar(new Vector3(0, 0, 50));
        CarView view = SceneObject.Instantiate(Assets.Load<SceneObject>("cars/View/Car_01/Car_01_View")!).GetComponent<CarView>()!;
        car.BindView(view, enableLOD: false, isSelf: true);
        car.ApplyWheelModifyByStringImmediate("1;f:RimSize:0.2;f:WheelCamber:20;f:WheelWidth:0.5");
        Run(0.5f);
        Assert.Same(car, view.Car);
        Assert.Equal(1.5f, ((IWheel)car.FL_Wheel!).SeenWidth, 4);   // its tracks are as wide
        Assert.Equal(1.2f, view.FL_WheelView!.LocalScale.Y, 4);
        Assert.Equal(view.FL_WheelView.Position, car.FL_Wheel.WheelViewPosGetter!());
        Assert.Same(view.Transform, car.VisualTransform);

        car.BindView(null, enableLOD: false, isSelf: true);
        Assert.Null(view.Car);
        Assert.Equal(Vector3.One, view.FL_WheelView.LocalScale);
        Assert.Equal(Quaternion.Identity, view.FL_WheelView.Parent!.LocalRotation);
        Assert.Null(car.FL_Wheel.OnWheelViewUpdate);
        Assert.Same(car.Transform, car.VisualTransform);
    }
}
