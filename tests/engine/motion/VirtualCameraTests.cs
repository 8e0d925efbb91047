using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Motion;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Tests;

public class VirtualCameraTests
{
    [Fact]
    public void The_main_camera_follows_the_active_view_and_blends_to_the_next()
    {
        FrameLoop.Reset();
        Camera main = new SceneObject("Eye") { Tag = "MainCamera" }.AddComponent<Camera>();
        VirtualCamera solo = Add("Solo", 0, 40);
        FrameLoop.RunFrame(0.02);
        Assert.Equal((0, 40), (main.Transform.Position.X, main.FieldOfView));

        VirtualCamera team = Add("Team", 10, 60);
        solo.SceneObject.SetActive(false);
        float last = 0;
        for (int i = 0; i < 17; i++)
        {
            FrameLoop.RunFrame(0.02);
            Assert.InRange(main.Transform.Position.X, last, 9.9f);
            last = main.Transform.Position.X;
        }

        Assert.InRange(last, 4, 6);
        Assert.InRange(main.FieldOfView, 48, 52);
        FrameLoop.RunFrame(0.5);
        team.Transform.Position = new Vector3(20, 0, 0);
        FrameLoop.RunFrame(0.02);
        Assert.Equal((20, 60), (main.Transform.Position.X, main.FieldOfView));
    }

    [Fact]
    public void The_main_camera_never_flies_across_the_land()
    {
        FrameLoop.Reset();
        Camera main = new SceneObject("Eye") { Tag = "MainCamera" }.AddComponent<Camera>();
        VirtualCamera here = Add("Here", 0, 40);
        FrameLoop.RunFrame(0.02);
        Add("Afar", 1200, 60);
        here.SceneObject.SetActive(false);
        FrameLoop.RunFrame(0.02);
        Assert.Equal((1200, 60), (main.Transform.Position.X, main.FieldOfView));
    }

    /// <summary>Narrow is the part of the picture that the camera fills here.</summary>
    [Theory]
    [InlineData(0.75f)]
    [InlineData(0.3f)]
    public void What_stood_in_a_wide_picture_stands_in_a_narrow_one_too(float part)
    {
        FrameLoop.Reset();
        Camera main = new SceneObject("Eye") { Tag = "MainCamera" }.AddComponent<Camera>();
        Add("Hall", 0, 32).KeepsWidth = true;
        FrameLoop.RunFrame(0.02);
        float wide = main.WorldToViewport(new Vector3(2.5f, 0, 10)).X;
        main.Viewport = new Rect(0, 0, part, 1);
        FrameLoop.RunFrame(0.02);
        Assert.Equal(wide, main.WorldToViewport(new Vector3(2.5f, 0, 10)).X, 0.001f);
    }

    private static VirtualCamera Add(string name, float x, float fieldOfView)
    {
        VirtualCamera camera = new SceneObject(name).AddComponent<VirtualCamera>();
        camera.FieldOfView = fieldOfView;
        camera.Transform.Position = new Vector3(x, 0, 0);
        return camera;
    }
}
