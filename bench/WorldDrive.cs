using System.Diagnostics;
using System.Numerics;
using Tovan.AssetModule;
using Tovan.CoreDefines.Interfaces;
using Tovan.Engine;
using Tovan.Engine.Drawing;
using Tovan.Engine.Navigation;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;
using Tovan.Engine.Terrain;
using Tovan.PerformanceMoniter;
using Tovan.Tests;
using Tovan.Vantorra.FoliageRenderSystem;
using Tovan.Vantorra.GamePlay;
using Tovan.Vantorra.LogicDefines.Consts;
using Tovan.Vantorra.LogicDefines.Enums;

namespace Tovan.Bench;

/// <summary>How soon the world of a match is ready, and which frames become long, and why, while a car crosses it at 150 km/h: from the north through the town and along the gorge.</summary>
/// <remarks>It needs no graphics card: what drawing asks of the main thread, the sunlight of all that is new, is worked out all the same.</remarks>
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

        // As a player's first match finds it.
        CodeAhead.Begin();
        CodeAhead.Await();
        FrameLoop.AddHook(FramePhase.Draw, Light);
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
        await WorldPreparation.LoadPools(map.ResPath(), CancellationToken.None);
        Console.WriteLine($"  pools {watch.Elapsed.TotalSeconds:0.00} s");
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

        long memory = GC.GetTotalMemory(forceFullCollection: true);
        using FrameNotes notes = new();
        int holes = 0;
        (float Distance, string Name) nearest = (float.MaxValue, "");
        Kernel.Event.AddListener<SceneObject, int>(Core.CoreEvent.OnSceneObjLoaded, (thing, _) =>
        {
            notes.Placed++;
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
            notes.Begin($"{driven:0} m");
            RunFrame(notes.End);
            holes += PhysicsWorld.Raycast(car.Transform.Position + (Vector3.UnitY * 100), -Vector3.UnitY, out _, 400) ? 0 : 1;
        }

        Console.WriteLine($"{driven / 1000:0.0} km, {holes} frames over a hole, nothing appeared nearer than {nearest.Distance:0} m ({nearest.Name})");
        foreach (string line in notes.Tell(longest: 10))
        {
            Console.WriteLine(line);
        }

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

    /// <summary>Real time: what is left of the frame belongs to the other threads.</summary>
    private static void RunFrame(Action? ended = null)
    {
        long start = Stopwatch.GetTimestamp();
        FrameLoop.RunFrame(1.0 / FrameRate);
        ended?.Invoke();
        while (Stopwatch.GetElapsedTime(start).TotalMilliseconds < 1000.0 / FrameRate)
        {
            Thread.Sleep(0);
        }
    }

    /// <summary>As a low graphics level has it, which asks most: without a shadow map.</summary>
    private static void Light()
    {
        if (Engine.Picture.Camera.Main is { } eye && GroundRenderer.Current is { Land: { } land } && Engine.Picture.Light.Main is { } sun)
        {
            Vector3 toSun = -sun.Transform.Forward;
            SunOnThings.Update(new LandSun(land, toSun, land.ShadesFor(toSun)), eye.Transform.Position, hasShadowMap: false);
        }
    }
}
