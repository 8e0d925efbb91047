using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car.Tests;

/// <summary>From where one can look at, and out of, every car.</summary>
public sealed class PlacesTests : CarWorld
{
    [Fact]
    public void Every_car_can_be_seen_over_its_bonnet_and_from_behind()
    {
        AddGround();
        for (int model = 1; model <= 13; model++)
        {
            string name = $"Car_{model:00}";
            CarController car = AddCar(new Vector3(0, 0.5f, model * 12), new Pedals());
            car.ApplyCarParameter(Assets.Load<CarParameter>($"cars/settings/V1/{name}"));
            car.BindView(SceneObject.Instantiate(Assets.Load<SceneObject>($"cars/View/{name}/{name}_View")!).GetComponent<CarView>(), enableLOD: false, isSelf: true);
            Vector3 bonnet = car.CarCameraPoses.HoodCameraPos!.LocalPosition;
            Assert.True(bonnet is { Y: > 0.7f, Z: > -0.5f }, $"{name} is seen from {bonnet} over its bonnet");
            Assert.True(car.CarCameraPoses.ROZUCameraPos_2!.LocalPosition.Length() > 4, name + " is followed from inside");
        }
    }
}
