using System.Numerics;
using Tovan.Engine;

namespace Tovan.Vantorra.Car.Tests;

public sealed class ChaseTests : CarWorld
{
    [Fact]
    public void The_car_has_the_same_place_in_the_picture_at_every_frame_rate()
    {
        List<Vector3> slow = Film(30);
        foreach (int frameRate in (ReadOnlySpan<int>)[60, 144])
        {
            List<Vector3> quick = Film(frameRate);
            for (int i = 0; i < slow.Count; i++)
            {
                // The whole width is 2.
                Assert.InRange(Vector2.Distance(new Vector2(slow[i].X, slow[i].Y), new Vector2(quick[i].X, quick[i].Y)), 0, 0.04f);
            }
        }
    }

    /// <summary>Away at full throttle, through a bend, then hard on the brakes: the car's place twice a second.</summary>
    private static List<Vector3> Film(int frameRate)
    {
        for (int z = 0; z < 10; z++)
        {
            AddGround().Transform.Position += new Vector3(0, 0, z * Engine.Physics.GroundHeights.TileSize);
        }

        Pedals pedals = new() { Acceleration = 1 };
        Watched watched = new(AddCar(new Vector3(0, 0.5f, 5), pedals));
        List<Vector3> places = [];
        for (int half = 0; half < 14; half++)
        {
            pedals.Horizontal = half is 8 or 9 ? 0.4f : 0;
            (pedals.Acceleration, pedals.BrakeReverse) = half < 10 ? (1, 0) : (0, 1);
            for (int i = 0; i < frameRate / 2; i++)
            {
                FrameLoop.RunFrame(1f / frameRate);
            }

            places.Add(watched.Seen);
        }

        Assert.All(places, static p => Assert.True(MathF.Abs(p.X) < 0.5f && MathF.Abs(p.Y) < 0.6f && p.Z > 3, p.ToString()));
        EngineObject.Destroy(watched.Rig.SceneObject);
        EngineObject.Destroy(watched.Car.SceneObject);
        FrameLoop.RunFrame(Step);
        return places;
    }
}
