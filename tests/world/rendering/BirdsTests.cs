using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Engine.Picture;

namespace Tovan.Vantorra.World.Tests.Rendering;

/// <summary>Birds sit by the water of an oasis.</summary>
public sealed class BirdsTests : FreshWorld
{
    [Theory]
    [InlineData("Player", true)]
    [InlineData("Rival", false)]
    public void Only_the_players_car_startles_them(string who, bool fly)
    {
        SceneObject birds = SceneObject.Instantiate(Assets.Load<SceneObject>("world/Birds")!);
        SceneObject car = new("Car") { Tag = who };
        car.Transform.Position = new Vector3(60, 0, 0);
        Body body = car.AddComponent<Body>();
        body.UseGravity = false;
        car.AddChild("Hull").AddComponent<BoxCollider>();
        FrameLoop.RunFrame(0.02);
        body.Velocity = new Vector3(-40, 0, 0);
        for (int i = 0; i < 50; i++)
        {
            FrameLoop.RunFrame(0.02);
        }

        Assert.Equal(fly, birds.GetComponentInChildren<ParticleEmitter>()!.IsAlive);
    }
}
