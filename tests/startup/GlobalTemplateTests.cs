using SceneToolkit;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Entry.Tests;

/// <summary>What outlives every scene. Parts of the whole game stand in it, so all of it is here.</summary>
public sealed class GlobalTemplateTests : FreshWorld
{
    private const string Location = "Assets/Vantorra/BundleResources/Common/Global/Global.prefab";

    [Fact]
    public void The_global_template_brings_the_one_main_camera_and_the_systems()
    {
        Camera old = new SceneObject("old") { Tag = "MainCamera" }.AddComponent<Camera>();
        using LogLines log = new();
        SceneObject global = SceneObject.Instantiate(Assets.Load<SceneObject>(Location)!);
        Assert.Same(global, Global.Singleton.SceneObject);
        Assert.Equal("Global OnInit", log.Of(LogLevel.Info)[^1]);
        Assert.Equal(["场景中存在多个Tag为MainCamera的相机，将删除old"], log.Of(LogLevel.Warning));
        FrameLoop.RunFrame(0.02);
        Assert.False(old);
        Assert.Same(Global.CameraSys!.mainCamera, Camera.Main);
        Assert.NotNull(Global.GetSystem<SceneSystem>());
        Assert.True(VolumeMgr.Singleton.global);
        Assert.Empty(log.Errors);

        TypeEventSystem events = Global.Event;
        EngineObject.DestroyNow(global);
        Assert.NotSame(events, Global.Event);
    }
}
