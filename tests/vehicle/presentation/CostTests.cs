using System.Diagnostics;
using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Tests;

/// <summary>Twenty cars on the sand, all seen.</summary>
public sealed class CostTests : CarWorld
{
    [Fact]
    public void Dust_tracks_and_sounds_of_twenty_cars_leave_memory_alone()
    {
        AddGround(GroundType.Sand);
        SceneObject eye = new("Eye") { Tag = "MainCamera" };
        eye.Transform.Position = new Vector3(0, 12, 20);
        eye.AddComponent<Camera>();
        Pedals driver = new() { Acceleration = 0.3f };
        for (int i = 0; i < 20; i++)
        {
            string model = $"Car_{(i % 13) + 1:00}";
            CarController car = AddCar(new Vector3((i % 10 * 7) - 32, 0.5f, 60 + (i / 10 * 70)), driver, model);
            car.BindView(SceneObject.Instantiate(Assets.Load<SceneObject>($"cars/View/{model}/{model}_View")!).GetComponent<CarView>(), enableLOD: false, isSelf: true);
        }

        Run(6);
        (double with, long allocated) = Measure();
        foreach (CarView view in SceneObject.FindComponents<CarView>())
        {
            view.CarVFX!.Enabled = view.CarSFX!.Enabled = false;
        }

        Run(6);
        (double without, long rest) = Measure();
        TestContext.Current.TestOutputHelper?.WriteLine($"{with:0.000} ms with, {without:0.000} ms without effects; {allocated} and {rest} bytes a frame");
        
        // A gear that bangs or a spring that thumps starts a sound now and then: some bytes for each car.
        Assert.InRange(allocated - rest, -10_000, 2_000);
    }

    /// <summary>The quickest of many short spans: other work runs on the machine.</summary>
    private static (double Ms, long Bytes) Measure()
    {
        const int spans = 12;
        const int frames = 10;
        double quickest = double.MaxValue;
        long bytes = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < spans; i++)
        {
            long start = Stopwatch.GetTimestamp();
            Run(frames * Step);
            quickest = Math.Min(quickest, Stopwatch.GetElapsedTime(start).TotalMilliseconds / frames);
        }

        return (quickest, (GC.GetAllocatedBytesForCurrentThread() - bytes) / (spans * frames));
    }
}
