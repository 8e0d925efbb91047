using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using Tovan.AssetModule;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Navigation;
using Tovan.Engine.Physics;
using Tovan.PerformanceMoniter;
using Tovan.Vantorra.FoliageRenderSystem;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Bench;

/// <summary>How soon the world of a match is ready, and how long frames become while a car crosses it at 150 km/h: from the north through the town and along the gorge.</summary>
internal static class WorldDrive
{
    private const float MetresPerSecond = 150 / 3.6f;
    private const int FrameRate = 60;

    private static readonly Vector3[] s_stops = [new(550, 0, 3050), new(30, 0, 340), new(-1500, 0, -400), new(600, 0, -2050), new(2300, 0, -3800)];

    public static void Run()
    {
        Window.TargetFrameRate = FrameRate;
        Kernel.Log.SetLogLevel(Core.ELogLevel.Error);
        AssetsManager assets = new();
        Kernel.Inst.RegisterModule(assets).RegisterModule(new PerformanceManager()).RegisterModule(new WorldStreamer.WorldStreamer()).RegisterModule(new FoliageRenderSystem());
        assets.SetDefaultPackage("DefaultPackage");
        Kernel.Inst.RunAsync().Forget();
        FrameLoop.RunUntil(static () => Kernel.Inst.IsRunning);

        Stopwatch watch = Stopwatch.StartNew();
        TimeSpan spent = Process.GetCurrentProcess().TotalProcessorTime;
        GameTask<IWorldStreamer> loading = Load();
        while (!loading.IsDone)
        {
            RunFrame();
        }

        Console.WriteLine($"The world is ready after {watch.Elapsed.TotalSeconds:0.00} s; all cores together worked {(Process.GetCurrentProcess().TotalProcessorTime - spent).TotalSeconds:0.0} s");
        Drive(loading.Result);
    }

    private static async GameTask<IWorldStreamer> Load()
    {
        Stopwatch watch = Stopwatch.StartNew();
        const MapId map = MapId.Desert_10x10_Formal;
        await Scenes.Load(SceneName.Match);
        Console.WriteLine($"  scene {watch.Elapsed.TotalSeconds:0.00} s");
        SceneObject.Instantiate(Assets.Load<SceneObject>(map.ResPath() + "/Minimap.prefab")!);
        Console.WriteLine($"  ways {watch.Elapsed.TotalSeconds:0.00} s");
        await WorldPreparation.LoadGround(map, null, CancellationToken.None);
        Console.WriteLine($"  zones {watch.Elapsed.TotalSeconds:0.00} s");
        await WorldPreparation.LoadPlants(map, CancellationToken.None);
        Console.WriteLine($"  plants {watch.Elapsed.TotalSeconds:0.00} s");
        IWorldStreamer world = Kernel.Inst.GetModule<IWorldStreamer>()!;
        await world.PreloadOnPositionOffAllStreamers(s_stops[0]);
        return world;
    }

    private static void Drive(IWorldStreamer world)
    {
        List<Vector3> way = FindWay();
        SceneObject car = new("Car") { Tag = "MainCamera" };
        car.AddComponent<Engine.Picture.Camera>();
        car.Transform.Position = way[0];
        world.SetCenterTransformOfAllStreamers(car.Transform);
        for (int i = 0; i < FrameRate * 4; i++)
        {
            RunFrame();
        }

        GC.Collect();
        long memory = GC.GetTotalMemory(forceFullCollection: true);
        List<(double Ms, double Collecting, float At)> frames = [];
        int holes = 0;
        int placed = 0;
        (float Distance, string Name) nearest = (float.MaxValue, "");
        Kernel.Event.AddListener<SceneObject, int>(Core.CoreEvent.OnSceneObjLoaded, (thing, _) =>
        {
            placed++;
            float distance = Vector3.Distance(thing.Transform.Position, car.Transform.Position);
            nearest = distance < nearest.Distance ? (distance, thing.Name) : nearest;
        });
        float driven = 0;
        for (int next = 1; next < way.Count;)
        {
            float left = MetresPerSecond / FrameRate;
            while (next < way.Count && Vector3.Distance(car.Transform.Position, way[next]) <= left)
            {
                left -= Vector3.Distance(car.Transform.Position, way[next]);
                car.Transform.Position = way[next++];
            }

            if (next < way.Count)
            {
                car.Transform.LookAt(way[next]);
                car.Transform.Position += car.Transform.Forward * left;
            }

            driven += MetresPerSecond / FrameRate;
            TimeSpan paused = GC.GetTotalPauseDuration();
            double took = RunFrame();
            frames.Add((took, (GC.GetTotalPauseDuration() - paused).TotalMilliseconds, driven));
            holes += PhysicsWorld.Raycast(car.Transform.Position + (Vector3.UnitY * 100), -Vector3.UnitY, out _, 400) ? 0 : 1;
        }

        frames.Sort(static (a, b) => b.Ms.CompareTo(a.Ms));
        Console.WriteLine($"{driven / 1000:0.0} km, {frames.Count} frames, mean {frames.Average(static f => f.Ms):0.00} ms, 99 % below {frames[frames.Count / 100].Ms:0.0} ms, {frames.Count(static f => f.Ms > 16)} above 16 ms, {holes} over a hole");
        Console.WriteLine($"{placed} things appeared on the way, none nearer than {nearest.Distance:0} m ({nearest.Name})");
        Console.WriteLine("longest: " + string.Join(", ", frames.Take(8).Select(static f => $"{f.Ms:0.0} ms ({f.Collecting:0.0} collecting) at {f.At:0} m")));
        Console.WriteLine($"memory {memory / 1e6:0} MB before, {GC.GetTotalMemory(forceFullCollection: true) / 1e6:0} MB after");
    }

    private static List<Vector3> FindWay()
    {
        PathNet net = PathFinder.Current!.Net;
        List<Vector3> way = [];
        for (int i = 0; i + 1 < s_stops.Length; i++)
        {
            List<int> points = [];
            net.TryFind(net.Nearest(s_stops[i]), net.Nearest(s_stops[i + 1]), points);
            way.AddRange(points.Select(p => net[p]));
        }

        return way;
    }

    /// <summary>Milliseconds of the processor that this thread has had: other programs don't change it.</summary>
    private static double ThreadMs()
    {
        const int threadClock = 3;
        return OperatingSystem.IsLinux() && GetTime(threadClock, out TimeSpec time) == 0 ? (time.Seconds * 1e3) + (time.Nanoseconds / 1e6) : Stopwatch.GetTimestamp() * 1e3 / Stopwatch.Frequency;
    }

    [DllImport("libc", EntryPoint = "clock_gettime")]
    private static extern int GetTime(int clock, out TimeSpec time);

    private struct TimeSpec
    {
        public long Seconds;
        public long Nanoseconds;
    }

    /// <summary>Real time: what is left of the frame belongs to the other threads.</summary>
    private static double RunFrame()
    {
        long start = Stopwatch.GetTimestamp();
        double before = ThreadMs();
        FrameLoop.RunFrame(1.0 / FrameRate);
        double took = ThreadMs() - before;
        while (Stopwatch.GetElapsedTime(start).TotalMilliseconds < 1000.0 / FrameRate)
        {
            Thread.Sleep(0);
        }

        return took;
    }
}
