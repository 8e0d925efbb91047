using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Maths;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;

namespace Tovan.Vantorra.GamePlay.Tests;

/// <summary>Somebody else's car, which stands, and one that this game drives against it.</summary>
public sealed class PushedCarTests : FreshWorld
{
    private const float Step = 0.02f;

    /// <summary>Seconds after which each game would lead the other's car back, through whoever is in the way.</summary>
    private const float LongPush = 3;

    private readonly CarParameter _settings = Assets.Load<CarParameter>("Assets/Vantorra/Configs/Car/V1/Car_01")!;

    [Theory]
    [InlineData(7, 5, 0, false, true)]
    [InlineData(7, 5, 40, false, false)] // tipped, he would be thrown over
    [InlineData(2.5, 0, 0, false, false)] // put into it, he would ride on its roof
    [InlineData(7, 5, 0, true, false)] // its driver's line is broken: where he will be, nobody knows
    public void It_stays_solid_only_for_whoever_keeps_on_his_wheels_and_came_from_outside(float metres, float speed, float degrees, bool fallsSilent, bool isSolid)
    {
        AddGround();
        CarSimulator other = Add<CarSimulator>("Car_Logic_Other", default);
        other.ApplyCarParameter(_settings);
        other.BindView(SceneObject.Instantiate(Assets.Load<SceneObject>("cars/View/Car_01/Car_01_View")!).GetComponent<CarView>()!);
        other.SceneObject.AddComponent<Standing>();
        CarController own = Add<CarController>("Car_Logic", new Vector3(0, 0, -metres));
        own.ApplyCarParameter(_settings);
        Run(Step);
        own.RB.Velocity = Vector3.UnitZ * speed;
        Run(2, () => other.IsPhysical);
        Assert.True(other.IsPhysical, "they do not touch");

        other.IsSilent = fallsSilent;
        Vector3 place = own.RB.Position;
        own.RB.SetPose(place + Vector3.UnitY, Rotations.AngleAxis(degrees, Vector3.UnitZ));
        Run(Step * 2);
        own.RB.SetPose(place, Quaternion.Identity);
        own.RB.AngularVelocity = default;
        Run(LongPush);
        Assert.InRange(Vector3.Distance(own.RB.Position, other.RB.Position), 0, 5.9f);
        Assert.Equal(isSolid, other.RB.ExcludedLayers == 0);
    }

    private static void AddGround()
    {
        SceneObject tile = new("Ground") { Layer = Layers.Ground };
        tile.Transform.Position = new Vector3(-GroundHeights.TileSize / 2, 0, -GroundHeights.TileSize / 2);
        tile.AddComponent<GroundCollider>().Heights = new GroundHeights(new float[GroundHeights.Samples * GroundHeights.Samples]);
        tile.AddComponent<ObjectGroundEntity>().GroundType = GroundType.Asphalt;
    }

    private static T Add<T>(string template, Vector3 place) where T : Component =>
        SceneObject.Instantiate(Assets.Load<SceneObject>($"Assets/Vantorra/BundleResources/Car/{template}.prefab")!, place, Quaternion.Identity).GetComponent<T>()!;

    private static void Run(float seconds, Func<bool>? until = null)
    {
        for (int i = 0; i < MathF.Round(seconds / Step) && until?.Invoke() != true; i++)
        {
            FrameLoop.RunFrame(Step);
        }
    }

    /// <summary>What a match tells of somebody who stands.</summary>
    private sealed class Standing : Component
    {
        protected override void OnPhysicsStep() => GetComponent<CarSimulator>()!.UpdateRigidbodyTransform(default, Quaternion.Identity);

        protected override void OnFrame() => GetComponent<CarSimulator>()!.UpdateTransform(default, Quaternion.Identity);
    }
}
