using System.Numerics;
using Tovan.AssetModule;
using Tovan.CoreDefines.Enums;
using Tovan.Engine;
using Tovan.PerformanceMoniter;

namespace Tovan.Vantorra.World.Tests.Streaming;

/// <summary>A core with all that streaming needs, and a car to follow.</summary>
public abstract class RunningWorld : FreshWorld
{
    protected RunningWorld()
    {
        AssetsManager assets = new();
        Kernel.Inst.RegisterModule(assets).RegisterModule(new PerformanceManager()).RegisterModule(Streamer).RegisterModule(Plants).RegisterModule(Culling);
        assets.SetDefaultPackage("DefaultPackage");
        Kernel.Inst.RunAsync().Forget();
        Assert.True(FrameLoop.RunUntil(() => Kernel.Inst.IsRunning));
        Car = new SceneObject("Car").Transform;
    }

    protected WorldStreamer.WorldStreamer Streamer { get; } = new();

    protected FoliageRenderSystem.FoliageRenderSystem Plants { get; } = new();

    protected HizCulling.HiZCullManagerV2 Culling { get; } = new();

    protected Transform Car { get; }

    protected static IEnumerable<string> Content =>
        SceneObject.Find("WorldStreamerRoot")!.Transform.CopyChildren().Where(static t => !t.SceneObject.IsDying).Select(static t => t.Name.Replace("(Clone)", ""));

    protected static void RunSeconds(float seconds)
    {
        for (float done = 0; done < seconds; done += 0.1f)
        {
            FrameLoop.RunFrame(0.1f);
        }
    }

    protected int Add(EStreamer kind, int zoneSize, int load, int unload, string prefix, string format, string resources = "{0}", float destroyDelay = 5) =>
        Streamer.AddStreamer(kind, zoneSize, load, unload, prefix, format, resources, 100, 0.5f, destroyDelay, null, format);

    protected void Drive(float x, float z) => Car.Position = new Vector3(x, 50, z);
}
