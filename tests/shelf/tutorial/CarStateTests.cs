/*
 * Binds a car HUD to a fake car and compares texts and icons after a frame, then changes the car
 * and compares again. The fake has fixed engine limits, so speed, engine speed, gear change and
 * ABS alone decide what is shown.
 */
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Vantorra.Tutorial;

namespace Tovan.Vantorra.NewbieGuide.Tests;

public sealed class CarStateTests : FreshWorld
{
    [Fact]
    public void The_gauges_of_a_bound_car_follow_it()
    {
        CarStateHUD gauges = new SceneObject("Gauges").AddComponent<CarStateHUD>();
        Car car = new() { CurrentGear = 2, EngineRPM = 5850, SpeedInHour = 7 };
        // GetFields returns public fields, and those whose type derives from Component get a child
        // object of their own, so a new gauge of that kind is filled without a change here.
        foreach (System.Reflection.FieldInfo part in typeof(CarStateHUD).GetFields())
        {
            if (part.FieldType.IsSubclassOf(typeof(Component)))
            {
                part.SetValue(gauges, gauges.SceneObject.AddChild(part.Name).AddComponent(part.FieldType));
            }
        }

        gauges.SetData(0, car);
        FrameLoop.RunFrame(0.02);
        // Speed takes three places with the leading zeros outside the colour tag: 7 becomes 00 and
        // a coloured 7.
        Assert.Equal(("2", "00<color=#ffffff>7</color>"), (gauges.currentGearText.Value, gauges.speedText.Value));
        Assert.True(gauges.gearCircleImage3.SceneObject.ActiveSelf && gauges.speedSliderFill2.SceneObject.ActiveSelf && !gauges.absIconOn.SceneObject.ActiveSelf);

        (car.InChangeGear, car.EngineRPM, car.SpeedInHour, car.ABSIsActive) = (true, 3000, 1200, true);
        // SetData is not called again, so the HUD must read the car anew in this frame. 1200 is
        // capped at 999, and a gear change shows N in place of 2.
        FrameLoop.RunFrame(0.02);
        Assert.Equal(("N", "<color=#ffffff>999</color>"), (gauges.currentGearText.Value, gauges.speedText.Value));
        Assert.True(gauges.gearCircleImage2.SceneObject.ActiveSelf && gauges.speedSliderFill1.SceneObject.ActiveSelf && gauges.absIconOn.SceneObject.ActiveSelf);
    }

    private sealed class Car : ICarGauges
    {
        public float SpeedInHour { get; set; }

        public float EngineRPM { get; set; }

        public float MaxRPM => 7000;

        public float RPMToNextGear => 6500;

        public float CutOffRPM => 6800;

        public int CurrentGear { get; init; }

        public bool InChangeGear { get; set; }

        public bool ABSIsActive { get; set; }

        public bool IsTractionCut => false;
    }
}
