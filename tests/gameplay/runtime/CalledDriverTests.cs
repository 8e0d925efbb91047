using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Behaviour;
using Tovan.Engine.Maths;
using Tovan.Engine.Navigation;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.Tests;

public sealed class CalledDriverTests : FreshWorld
{
    private const float Step = 0.02f;

    /// <summary>As at "Go!": whoever was on his way somewhere drove straight at the goal, through the town.</summary>
    [Fact]
    public void A_computer_driver_who_is_called_elsewhere_on_his_way_takes_the_road_there()
    {
        AddGround();
        PathFinder finder = new SceneObject("PathFinder").AddComponent<PathFinder>();
        finder.Points = [new() { At = new Vector3(-20, 0, 0), To = [1] }, new() { At = new Vector3(80, 0, 0), To = [2, 3] }, new() { At = new Vector3(80, 0, -80) }, new() { At = new Vector3(80, 0, 80) }];
        AICarController car = SceneObject.Instantiate(Assets.Load<SceneObject>("cars/Car_Logic_AI")!, new Vector3(0, 0.5f, 0), Rotations.FromEuler(0, 90, 0)).GetComponent<AICarController>()!;
        car.IsLocalControl = true;
        car.ApplyCarParameter(Assets.Load<CarParameter>("cars/settings/V1/Car_01"));
        BehaviourOwner mind = car.SceneObject.AddChild("Mind").AddComponent<BehaviourOwner>();
        mind.Load(BehaviourTree.Parse("""
            <tree>
              <variable name="IsCalled" type="bool" />
              <selector>
                <sequence><check variable="IsCalled" /><PursuitMoveTo destPosition="80 0 80" /></sequence>
                <PursuitMoveTo destPosition="80 0 -80" />
              </selector>
            </tree>
            """));
        mind.Begin();
        DriveTo(15);
        mind.Blackboard!.Set("IsCalled", true);
        DriveTo(50);
        Assert.InRange(car.Transform.Position.Z, -8, 8);

        void DriveTo(float x)
        {
            for (int i = 0; i < 15 / Step && car.Transform.Position.X < x; i++)
            {
                // Ways are looked for on other threads.
                FrameLoop.RunFrame(Step);
                Assert.True(BackgroundWork.Wait());
            }

            Assert.True(car.Transform.Position.X >= x, $"he is at {car.Transform.Position}");
        }
    }

    private static void AddGround()
    {
        SceneObject tile = new("Ground") { Layer = Layers.Ground };
        tile.Transform.Position = new Vector3(-GroundHeights.TileSize / 2, 0, -GroundHeights.TileSize / 2);
        tile.AddComponent<GroundCollider>().Heights = new GroundHeights(new float[GroundHeights.Samples * GroundHeights.Samples]);
        tile.AddComponent<ObjectGroundEntity>().GroundType = GroundType.Asphalt;
    }
}
