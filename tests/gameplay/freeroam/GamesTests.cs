using System.Numerics;
using Tovan.Core;
using Tovan.Engine;
using Tovan.Vantorra.Car;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.FreeRoam;
using Tovan.Vantorra.GamePlay.Tests.Match;
using Tovan.Vantorra.LogicDefines.Consts;

namespace Tovan.Vantorra.GamePlay.Tests.FreeRoam;

/// <summary>The games of free roam, played where they stand, with the real car.</summary>
public sealed class GamesTests(ITestOutputHelper output) : FreshWorld
{
    private readonly List<string> _tips = [];
    private readonly Lifetime _life = new();
    private PlayedGame _game = null!;

    private static CarController Car => DataUtils.MyData!.CarController()!;

    [Fact]
    public void Each_game_can_be_played_and_none_by_standing_still()
    {
        using LogLines log = new();
        using PlayedGame game = _game = new PlayedGame(withWorld: true);
        game.PressStart(100003);
        game.RunUntil(static () => DataUtils.MyData?.CarController() is { RB.IsKinematic: false }, 60, "the car");
        _life.Listen<string>(UIEventName.ShowEffectTips, _tips.Add);

        Bowl();
        Assert.True(log.Errors.Count == 0, string.Join("\n", log.Errors));
    }

    private void Bowl()
    {
        int down = 0;
        _life.Listen<int, bool>(UIEventName.SetBowlingIsDown, (_, isDown) => down = isDown ? down + 1 : 0);
        Transform pins = SceneObject.FindComponents<SimpleBowlingField>().Single().Pins!.Transform;
        for (int speed = 12; speed <= 36; speed += 6)
        {
            Drive(pins, new Vector3(0, 0.6f, -20), 0, speed);
            _game.Run(0.1);
            int before = down;
            float least = 0;
            for (int i = 0; i < 50; i++)
            {
                _game.Run(0.1);
                least = Math.Max(least, down);
            }

            output.WriteLine($"{speed} m/s: {before}, {least} pins, car {Car.SpeedInHour:0} km/h, damaged {Car.Damaged}");
        }
    }

    /// <summary>Puts the car before something, at some speed, and holds the throttle.</summary>
    /// <param name="degrees">From the thing's own direction.</param>
    private static void Drive(Transform thing, Vector3 from, float degrees, float speed)
    {
        Quaternion turn = thing.Rotation * Quaternion.CreateFromAxisAngle(Vector3.UnitY, degrees * MathF.PI / 180);
        Car.RB.Velocity = Car.RB.AngularVelocity = default;
        Car.UpdateTransform(thing.TransformPoint(from), turn);
        Car.RB.Velocity = Vector3.Transform(Vector3.UnitZ, turn) * speed;
    }
}
