using SceneToolkit;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Services.Tests;

public sealed class MainCameraTests : FreshWorld
{
    [Fact]
    public void The_main_camera_rests_behind_full_screens_and_returns_as_it_was()
    {
        CameraSystem system = MakeCamera();
        Camera camera = system.mainCamera;
        system.CullingNone();
        Assert.Equal((0, CameraClear.Nothing, false), (camera.LayerMask, camera.Clear, camera.Options.HasFeatures));
        system.ResetCulling();
        Assert.Equal((7, CameraClear.Colour, true), (camera.LayerMask, camera.Clear, camera.Options.HasFeatures));

        Camera overlay = new SceneObject("overlay").AddComponent<Camera>();
        system.StackToMain(overlay);
        system.StackToMain(overlay);
        Assert.Equal([overlay], camera.Overlays);
        using LogLines log = new();
        system.SetAntiAliasing(3, 2);
        system.SetAntiAliasing(1, 2);
        Assert.Equal(["主相机开启了叠加相机，TAA将失效"], log.All);
    }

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
        Quality.Number = 5;
        GraphicsBullshit.SoftShadowsEnabled = GraphicsBullshit.MainLightCastShadows = true;
        Quality.Number = 4;
        GraphicsBullshit.SoftShadowsEnabled = false;
        GraphicsBullshit.MainLightCastShadows = false;
        Assert.Equal((false, false), (GraphicsBullshit.SoftShadowsEnabled, GraphicsBullshit.MainLightCastShadows));
        Quality.Number = 5;
        Assert.Equal((true, true), (GraphicsBullshit.SoftShadowsEnabled, GraphicsBullshit.MainLightCastShadows));
        Quality.Number = 4;
        GraphicsBullshit.SoftShadowsEnabled = GraphicsBullshit.MainLightCastShadows = true;
        Quality.Number = level;
    }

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
}
