using SceneToolkit;
using Tovan.Engine;
using Tovan.Engine.Physics;

namespace Tovan.Core.Tests;

public sealed class SceneToolkitTests : FreshWorld
{
    [Fact]
    public void Scene_contexts_hear_of_scenes_until_the_system_goes()
    {
        SceneObject holder = new("scenes");
        SceneSystem system = holder.AddComponent<SceneSystem>();
        Context context = holder.AddComponent<Context>();
        system.OnInit();
        SceneSources.Register("Yard", static () => { });
        SceneLoad load = Scenes.Load("Yard", SceneLoadMode.Additive);
        FrameLoop.RunUntil(() => load.IsDone);
        Scenes.Unload(load.Scene!);
        system.sceneContexts.Add(null);
        using LogLines log = new();
        system.OnSceneUnloaded(Scenes.Active);
        Assert.Equal("SceneContext is null 警告性质不影响游戏运行", Assert.Single(log.Errors));
        system.Dispose();
        Assert.Equal("init +Yard Additive -Yard -Empty gone", context.Story);
    }

    [Fact]
    public void A_trigger_reports_colliders_on_its_layers_in_the_order_of_subscription()
    {
        SceneObject gate = new("gate");
        gate.AddComponent<BoxCollider>().IsTrigger = true;
        Trigger3DEventEmitter emitter = gate.AddComponent<Trigger3DEventEmitter>();
        List<string> heard = [];
        emitter.TriggerEnter += other => heard.Add($"in {other.Name}");
        emitter.TriggerEnter += _ => heard.Add("second");
        emitter.TriggerExit += other => heard.Add($"out {other.Name}");
        emitter.layerMask = 1 << Layers.CarBody;
        SceneObject car = Drop("car", Layers.CarBody);
        SceneObject stone = Drop("stone", Layers.Building);
        FrameLoop.RunFrame(0.02);
        FrameLoop.RunFrame(0.02);
        car.Transform.Position = stone.Transform.Position = new System.Numerics.Vector3(0, 50, 0);
        FrameLoop.RunFrame(0.02);
        FrameLoop.RunFrame(0.02);
        Assert.Equal(["in car", "second", "out car"], heard);
    }

    private static SceneObject Drop(string name, int layer)
    {
        SceneObject thing = new(name) { Layer = layer };
        thing.AddComponent<BoxCollider>();
        thing.AddComponent<Body>().IsKinematic = true;
        return thing;
    }

    private sealed class Context : Component, ISceneContext
    {
        [Transient]
        public string Story { get; private set; } = "";

        public void OnInit() => Story += "init";

        public void OnSceneLoaded(Scene cur, SceneLoadMode loadSceneMode) => Story += $" +{cur.Name} {loadSceneMode}";

        public void OnSceneUnloaded(Scene cur) => Story += $" -{cur.Name}";

        public void Dispose() => Story += " gone";
    }
}
