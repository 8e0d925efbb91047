using System.Numerics;

namespace Tovan.Vantorra.Car.Tests;

public class WheelTuningTests : CarWorld
{
    [Theory]
    [InlineData("1", "1", 0)]
    [InlineData("", "1", 0)]
    [InlineData("1;f:RimSize:0.1;b:WheelCamber:-5", "1;f:RimSize:0.100;b:WheelCamber:-5.000", 0)]
    [InlineData("1;f:RimSize:0,1", "1;f:RimSize:0.100", 0)]                             // a device with a comma
    [InlineData("1;f:RimSize:0.1;", "1;f:RimSize:0.100", 1)]
    [InlineData("1;x:RimSize:0.1;b:TrackWidth:0.2", "1;b:TrackWidth:0.200", 1)]
    [InlineData("1;f:RimSize:NaN;f:TrackWidth:1e30;f:Suspension:-Infinity", "1", 3)]
    [InlineData("1;f:RimSize;b:TrackWidth:abc;b:Suspension:0.05", "1;b:Suspension:0.050", 2)]
    [InlineData("2;f:RimSize:0.1", "1", 0)]                                             // a later form
    [InlineData("hello;f:RimSize:0.1", "1", 1)]
    [InlineData("1;f:Foo:0.5", "1", 0)]
    [InlineData("1;f:RimSize:0.1:junk", "1;f:RimSize:0.100", 0)]
    public void Only_sound_values_of_another_players_tuning_count(string text, string taken, int complaints)
    {
        using LogLines log = new();
        CarWheelModify tuning = new();
        tuning.Back.Suspension.Value = 0.09f;
        tuning.SetDataFromString(text);
        Assert.Equal(taken, tuning.ToString());
        Assert.Equal(complaints, log.Errors.Count);
    }

    [Fact]
    public void Tuning_stays_within_what_the_model_allows_and_never_adds_up()
    {
        AddGround();
        CarController car = AddCar(new Vector3(0, 0, 50));
        CarParameter model = car.Parameter!;
        float radius = model.Wheels.FrontLeft.WheelCollider.Radius;
        Vector3 place = model.Wheels.FrontLeft.Position;
        for (int i = 0; i < 3; i++)
        {
            car.ApplyWheelModifyByStringImmediate("1;f:RimSize:0.9;f:TrackWidth:0.1;f:WheelCamber:10");
        }

        Assert.Equal(1.2f * radius, car.FL_Wheel!.Radius, 4);
        Assert.Equal(place.X - 0.1f, car.FL_Wheel.Transform.LocalPosition.X, 4);
        Assert.Equal(350, car.FL_Wheel.Transform.LocalEulerAngles.Z, 2);
        Assert.Equal(10, car.FR_Wheel!.Transform.LocalEulerAngles.Z, 2);
        Assert.Equal(model.Wheels.BackLeft.WheelCollider.Radius, car.BL_Wheel!.Radius, 4);
        Run(1);
        Assert.True(car.VehicleIsFullyGrounded);

        car.ApplyWheelModifyByStringImmediate("1");
        Assert.Equal(radius, car.FL_Wheel.Radius, 4);
        Assert.Equal(place, car.FL_Wheel.Transform.LocalPosition);
    }
}
