/*
 * Checks the scene-side helpers against a running engine: the camera system, shadow switches,
 * scene contexts, trigger events and a box test. The tests build their scene objects in code and
 * step FrameLoop where the engine needs frames to load a scene or notice a contact. MakeCamera and
 * Drop hold the shared setup, and Context records the scene callbacks. Quality level and render
 * scale are global, so the tests that change them set them again at the end.
 */
using SceneToolkit;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Core.Tests;

public sealed class GlobalTests : FreshWorld
{
    [Fact]
    public void The_main_camera_rests_behind_full_screens_and_returns_as_it_was()
    {
        CameraSystem system = MakeCamera();
        Camera camera = system.mainCamera;
        system.CullingNone();
        // At rest the camera draws no layer, clears nothing and has its features off. ResetCulling
        // brings back the mask of 7 and the colour clearing from MakeCamera.
        Assert.Equal((0, CameraClear.Nothing, false), (camera.LayerMask, camera.Clear, camera.Options.HasFeatures));
        system.ResetCulling();
        Assert.Equal((7, CameraClear.Colour, true), (camera.LayerMask, camera.Clear, camera.Options.HasFeatures));

        Camera overlay = new SceneObject("overlay").AddComponent<Camera>();
        system.StackToMain(overlay);
        // Stacking the same camera twice leaves one entry.
        system.StackToMain(overlay);
        Assert.Equal([overlay], camera.Overlays);
        using LogLines log = new();
        system.SetAntiAliasing(3, 2);
        system.SetAntiAliasing(1, 2);
        // With an overlay stacked, the first call warns, and the second setting adds no line.
        Assert.Equal(["主相机开启了叠加相机，TAA将失效"], log.All);
    }

    /// <summary>
    /// Scales are held between 0.1 and 2, and values in between pass unchanged.
    /// </summary>
    [Theory]
    [InlineData(0.05f, 0.1f)]
    [InlineData(3, 2)]
    [InlineData(1.25f, 1.25f)]
    public void The_render_scale_has_limits(float asked, float given)
    {
        CameraSystem system = MakeCamera();
        system.SetGlobalRenderScale(asked);
        Assert.Equal(given, system.renderScale);
        system.SetGlobalRenderScale(1);
    }

    [Fact]
    public void Shadow_switches_belong_to_the_level_that_holds()
    {
        int level = Quality.Number;
        Quality.Number = 4;
        GraphicsBullshit.SoftShadowsEnabled = false;
        GraphicsBullshit.MainLightCastShadows = false;
        Assert.Equal((false, false), (GraphicsBullshit.SoftShadowsEnabled, GraphicsBullshit.MainLightCastShadows));
        Quality.Number = 5;
        // Level 5 still has both switches on, so the writes above reached level 4 alone.
        Assert.Equal((true, true), (GraphicsBullshit.SoftShadowsEnabled, GraphicsBullshit.MainLightCastShadows));
        Quality.Number = 4;
        // Must come before the level is put back, as the switches write to the level in force.
        GraphicsBullshit.SoftShadowsEnabled = GraphicsBullshit.MainLightCastShadows = true;
        Quality.Number = level;
    }

    [Fact]
    public void Scene_contexts_hear_of_scenes_until_the_system_goes()
    {
        SceneObject holder = new("scenes");
        SceneSystem system = holder.AddComponent<SceneSystem>();
        // Added before OnInit, so that the system finds it and passes the initialisation on.
        Context context = holder.AddComponent<Context>();
        system.OnInit();
        SceneSources.Register("Yard", static () => { });
        SceneLoad load = Scenes.Load("Yard", SceneLoadMode.Additive);
        // Loading takes frames to finish, and load.Scene is used right after.
        FrameLoop.RunUntil(() => load.IsDone);
        Scenes.Unload(load.Scene!);
        system.sceneContexts.Add(null);
        using LogLines log = new();
        // The null entry is logged once and skipped, and the context still hears of the active
        // scene, named "Empty".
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
        // The mask has one bit per layer number, so the stone overlaps the gate but raises no
        // event.
        emitter.layerMask = 1 << Layers.CarBody;
        SceneObject car = Drop("car", Layers.CarBody);
        SceneObject stone = Drop("stone", Layers.Building);
        FrameLoop.RunFrame(0.02);
        FrameLoop.RunFrame(0.02);
        // Both leave the gate together. The frames before and after give the physics time to
        // report the contact and its end.
        car.Transform.Position = stone.Transform.Position = new System.Numerics.Vector3(0, 50, 0);
        FrameLoop.RunFrame(0.02);
        FrameLoop.RunFrame(0.02);
        Assert.Equal(["in car", "second", "out car"], heard);
    }

    [Theory]
    [InlineData(1, 1, true)]
    [InlineData(1, 1.01f, false)]
    [InlineData(2, 2, true)]
    public void A_point_is_in_a_box_around_its_object(float scale, float x, bool inside)
    {
        SceneObject holder = new("box");
        holder.Transform.LocalScale = new System.Numerics.Vector3(scale);
        BoxCollider box = holder.AddComponent<BoxCollider>();
        box.Size = new System.Numerics.Vector3(2);
        box.Centre = new System.Numerics.Vector3(5, 0, 0);
        // The reach is half of Size times the scale: 1 at scale 1 and 2 at scale 2, with the
        // border counted in. Centre does not shift it, or a box from 4 to 6 would shut out x = 1.
        Assert.Equal(inside, Physics3DHelper.Contains(box, new System.Numerics.Vector3(x, 0, 0)));
        Assert.Equal("box", holder.FullPath());
    }

    /// <summary>
    /// Mask and clear mode are set before OnInit, so the system starts from known values that the
    /// tests can expect back.
    /// </summary>
    private static CameraSystem MakeCamera()
    {
        SceneObject eye = new("eye") { Tag = "MainCamera" };
        Camera camera = eye.AddComponent<Camera>();
        camera.LayerMask = 7;
        camera.Clear = CameraClear.Colour;
        CameraSystem system = eye.AddComponent<CameraSystem>();
        system.mainCamera = camera;
        system.OnInit();
        return system;
    }

    private static SceneObject Drop(string name, int layer)
    {
        SceneObject thing = new(name) { Layer = layer };
        thing.AddComponent<BoxCollider>();
        // Kinematic, so gravity does not pull it away and it stays where the test puts it.
        thing.AddComponent<Body>().IsKinematic = true;
        return thing;
    }

    /// <summary>
    /// Joins all callbacks into one string, so a single comparison checks their order and their
    /// arguments.
    /// </summary>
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
