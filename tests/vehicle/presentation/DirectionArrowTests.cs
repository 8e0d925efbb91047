using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.Car.Tests;

/// <summary>The yellow arrow that leads to a race's goal.</summary>
public sealed class DirectionArrowTests : CarWorld
{
    [Theory]
    [InlineData(45, 1, 1)]
    [InlineData(-90, -1, 0)]
    [InlineData(180, 0, -1)] // he has to turn round
    public void Whoever_is_off_the_way_reads_in_the_picture_where_it_goes(int degrees, int across, int up)
    {
        SceneObject eye = new("Eye") { Tag = "MainCamera" };
        eye.Transform.Position = new Vector3(0, 3, -7);
        eye.AddComponent<Camera>();
        (float x, float z) = MathF.SinCos(degrees * MathF.PI / 180);
        new SceneObject("Car").AddComponent<CarDirectionArrow>().SetDestination(new Vector3(x, 0, z) * 500);
        FrameLoop.RunUntil(static () => false, 3);

        Transform arrow = SceneObject.FindComponents<MeshRenderer>().Single().Transform;
        Vector3 middle = Camera.Main!.WorldToViewport(arrow.Position);
        Vector3 way = Camera.Main.WorldToViewport(arrow.TransformPoint(Vector3.UnitZ)) - middle;
        Assert.InRange(middle.X, 0.3f, 0.7f);
        Assert.InRange(middle.Y, 0.5f, 0.85f);
        Assert.Equal((across, up), (Sign(way.X), Sign(way.Y)));

        static int Sign(float part) => MathF.Abs(part) < 0.02f ? 0 : MathF.Sign(part);
    }
}
