using System.Numerics;
using Tovan.Engine.Maths;
using Tovan.Engine.Picture;

namespace Tovan.Engine.Tests;

public class CameraTests
{
    private readonly Camera _camera;

    public CameraTests()
    {
        FrameLoop.Reset();
        _camera = new SceneObject("Eye") { Tag = "MainCamera" }.AddComponent<Camera>();
        _camera.FieldOfView = 90;
        _camera.Transform.SetPose(new Vector3(100, 10, 50), Rotations.FromEuler(0, 90, 0));
    }

    [Theory]
    [InlineData(10, 0, 0, 640, 360, 10)] // straight ahead lies in the middle
    [InlineData(10, 10, 0, 640, 720, 10)] // up is up
    [InlineData(10, 0, -10, 1000, 360, 10)] // right of the view is right on the picture
    [InlineData(-10, 0, 0, 640, 360, -10)] // behind the camera the depth is negative
    public void A_point_of_the_world_has_its_pixel(float x, float y, float z, float pixelX, float pixelY, float depth)
    {
        Vector3 pixel = _camera.WorldToScreen(_camera.Transform.Position + new Vector3(x, y, z));
        Assert.Equal(pixelX, pixel.X, 0.1f);
        Assert.Equal(pixelY, pixel.Y, 0.1f);
        Assert.Equal(depth, pixel.Z, 0.001f);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Pixels_lead_back_to_the_world_in_any_viewport(bool isOrthographic)
    {
        _camera.IsOrthographic = isOrthographic;
        _camera.Viewport = new Rect(0.5f, 0.25f, 0.5f, 0.5f);
        _camera.Transform.EulerAngles = new Vector3(20, 130, 5);
        WorldRenderer.RenderScale = 0.5f;
        Vector3 point = _camera.ViewportToWorld(new Vector3(0.3f, 0.8f, 25));
        Vector3 pixel = _camera.WorldToScreen(point);
        Assert.Equal(640 + (0.3f * 640), pixel.X, 0.1f);
        Assert.Equal(180 + (0.8f * 360), pixel.Y, 0.1f);
        Assert.True(Vector3.Distance(point, _camera.ScreenToWorld(pixel)) < 0.01f);
        _camera.ScreenRay(new Vector2(pixel.X, pixel.Y), out Vector3 origin, out Vector3 direction);
        Assert.True(Vector3.Cross(point - origin, direction).Length() < 0.01f);
        WorldRenderer.RenderScale = 1;
    }

    [Fact]
    public void The_frustum_follows_each_change_and_agrees_with_one_made_from_the_pose()
    {
        Bounds ahead = new(_camera.Transform.Position + new Vector3(50, 0, 45), Vector3.One);
        Assert.True(_camera.Frustum.Sees(ahead));
        _camera.FieldOfView = 20;
        Assert.False(_camera.Frustum.Sees(ahead));
        Frustum fromPose = Frustum.FromPose(_camera.Transform.Position, _camera.Transform.Rotation, 20, _camera.Aspect, _camera.Near, _camera.Far);
        Frustum own = _camera.Frustum;
        Assert.True(Vector3.Distance(fromPose.Left.Normal, own.Left.Normal) < 1e-3f);
        Assert.True(Vector3.Distance(fromPose.Top.Normal, own.Top.Normal) < 1e-3f);
    }

    [Fact]
    public void The_main_camera_may_vanish_and_return()
    {
        Assert.Equal(_camera, Camera.Main);
        _camera.SceneObject.SetActive(false);
        Assert.Null(Camera.Main);
        _camera.SceneObject.SetActive(true);
        Assert.Equal(_camera, Camera.Main);
    }

    [Fact]
    public void A_renderer_is_seen_only_where_a_camera_looks_at_its_layer()
    {
        MeshRenderer renderer = new SceneObject("Box") { Layer = Layers.CarBody }.AddComponent<MeshRenderer>();
        MeshBuilder builder = new();
        builder.Box(default, Vector3.One, 0.1f, new Paint(0xFFFFFF));
        renderer.Mesh = builder.Build();
        renderer.Transform.Position = _camera.Transform.Position + new Vector3(20, 0, 0);
        Assert.True(renderer.IsSeen);
        Assert.Equal(0.5f, renderer.Bounds.Extents.X, 0.001f);
        _camera.LayerMask = ~(1 << Layers.CarBody);
        Assert.False(renderer.IsSeen);
        _camera.LayerMask = -1;
        renderer.Transform.Position -= new Vector3(40, 0, 0);
        Assert.False(renderer.IsSeen);
    }
}
