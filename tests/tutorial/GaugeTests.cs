using System.Numerics;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Picture;
using Tovan.Vantorra.Tutorial;

namespace Tovan.Vantorra.NewbieGuide.Tests;

/// <summary>Gauges and signs that the scenes of the lessons may use.</summary>
public sealed class GaugeTests : FreshWorld
{
    [Theory]
    [InlineData(20, "20M", 3, true)]
    [InlineData(85.4f, "85M", 5.124f, true)]
    [InlineData(999.6f, "1.0KM", 6, true)]
    [InlineData(1500, "", 0, false)]
    public void A_signpost_says_how_far_its_place_is_and_grows_with_the_distance(float metres, string text, float scale, bool isSeen)
    {
        SceneObject eye = new("Eye") { Tag = "MainCamera" };
        eye.AddComponent<Camera>();
        SceneObject place = new("Place");
        place.Transform.Position = new Vector3(0, 40, metres);
        SignpostPoint point = place.AddComponent<SignpostPoint>();
        point.Prefab = Assets.Load<SceneObject>("interface/parts/guide/Signpost");
        point.MaxDistance = 1200;
        for (int frame = 0; frame < 100; frame++)
        {
            FrameLoop.RunFrame(0.02);
        }

        Assert.Equal(isSeen ? 1 : 0, point.UI!.content.Alpha, 0.01f);
        if (isSeen)
        {
            Assert.Equal(text, point.UI.distanceText!.Value);
            Assert.Equal(scale, point.UI.Transform.LocalScale.X, 0.01f);
        }
    }

    [Fact]
    public void The_gauges_of_a_bound_car_follow_it()
    {
        CarStateHUD gauges = new SceneObject("Gauges").AddComponent<CarStateHUD>();
        Car car = new() { CurrentGear = 2, EngineRPM = 5850, SpeedInHour = 7 };
        foreach (System.Reflection.FieldInfo part in typeof(CarStateHUD).GetFields())
        {
            if (part.FieldType.IsSubclassOf(typeof(Component)))
            {
                part.SetValue(gauges, gauges.SceneObject.AddChild(part.Name).AddComponent(part.FieldType));
            }
        }

        gauges.SetData(0, car);
        FrameLoop.RunFrame(0.02);
        Assert.Equal(("2", "00<color=#ffffff>7</color>"), (gauges.currentGearText.Value, gauges.speedText.Value));
        Assert.True(gauges.gearCircleImage3.SceneObject.ActiveSelf && gauges.speedSliderFill2.SceneObject.ActiveSelf && !gauges.absIconOn.SceneObject.ActiveSelf);

        (car.InChangeGear, car.EngineRPM, car.SpeedInHour, car.ABSIsActive) = (true, 3000, 1200, true);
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
