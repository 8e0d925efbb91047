using System.Numerics;
using Tovan.Engine;
using Tovan.Engine.Physics;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Tests.Match;
using Layers = Tovan.Vantorra.LogicDefines.Consts.Layers;

namespace Tovan.Vantorra.GamePlay.Tests.Players;

/// <summary>The player's own car in a match, on real land.</summary>
public sealed class OwnCarTests(ITestOutputHelper output) : FreshWorld
{
    [Fact]
    public void The_player_drives_from_his_start_into_the_desert_and_the_server_knows_where_he_is()
    {
        using LogLines log = new();
        using PlayedGame game = new(withWorld: true);
        game.PressStart(100021);
        game.RunUntil(static () => DataUtils.currentGameState == (int)GameState.Waiting, 60, "the start");
        CarManager.Instance!.Input!.OverrideAcceleration = 1;
        game.Run(5);
        CarController car = DataUtils.MyData!.CarController()!;
        Vector3 start = car.Transform.Position;
        Assert.InRange(HeightOverGround(start), -0.2f, 0.6f);
        Assert.InRange(car.SpeedInHour, 0, 1);
        Assert.NotNull(car.CarView);

        game.RunUntil(static () => DataUtils.currentGameState == (int)GameState.Running, 10, "the race");
        game.Run(8);
        output.WriteLine($"{start} -> {car.Transform.Position}, {car.SpeedInHour:0} km/h");
        Assert.True(Vector3.Distance(start, car.Transform.Position) > 60, "the car hardly moved");
        Assert.InRange(Vector3.Distance(DataUtils.MyData.Position.Position.ToVector3(), car.Transform.Position), 0, 12);

        game.Leave();
        Assert.Null(CarManager.Instance);
        Assert.True(log.Errors.Count == 0, string.Join("\n", log.Errors));
    }

    private static float HeightOverGround(Vector3 place) =>
        PhysicsWorld.Raycast(place + (Vector3.UnitY * 50), -Vector3.UnitY, out RayHit ground, 500, Layers.GroundMask) ? place.Y - ground.Point.Y : float.NaN;
}
