using Tovan.LocalServer;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Tests.Match;

namespace Tovan.Vantorra.GamePlay.Tests.Players;

/// <summary>One hears one's engine start, but never waits for it.</summary>
public sealed class EngineTests(ITestOutputHelper output) : FreshWorld
{
    [Fact]
    public void Whoever_may_drive_has_a_running_engine_and_free_wheels_all_evening()
    {
        using PlayedGame game = new(withWorld: true);
        string doing = "";
        List<string> waits = [];
        game.Play = () =>
        {
            if (DataUtils.MyData?.CarController() is { BlockControl: false, RB.IsKinematic: false } car && (!car.EngineIsOn || car.ForceHandBrake) && car.SceneObject.ActiveInHierarchy)
            {
                waits.Add($"{game.Seconds:0.0} {doing}");
                output.WriteLine(waits[^1]);
            }
        };
        (string What, Action Do)[] evening =
        [
            ("a line that breaks before the lights", () => Begin(() => game.PressStart(100022), () => game.MatchLine!.StartReconnect())),
            ("bought back by a mate", ComeBack),
            ("an electric car won", () => Change(static (match, self) => match.GiveCar(self, 1010))),
            ("a broken line", () => game.MatchLine!.StartReconnect()),
            ("bought back once more", ComeBack),
            ("the hall", game.Leave),
            ("a fast race in a room", () => Begin(() => game.StartRoom(101))),
            ("the hall again", game.Leave),
            ("free roam", () => Begin(() => game.PressStart(100003))),
        ];
        foreach ((string what, Action play) in evening)
        {
            doing = what;
            play();
            game.Run(2);
            output.WriteLine($"{game.Seconds:0.0} {what}: {DataUtils.MyData?.CarController()?.EngineIsOn}");
        }

        Assert.Empty(waits);

        void Begin(Action press, Action? whileWaiting = null)
        {
            if (game.Module.RoomInfo is not null)
            {
                game.LobbyLine.RequestExitRoom();
                PlayedGame.Wait(() => game.Module.RoomInfo is null, "the way out of the room");
            }

            press();
            game.RunUntil(() => DataUtils.MyData is not null && (SelfPlayerView.IsOnTheWay(PlayManager.Ins!.controller) || DataUtils.currentGameState == (int)GameState.Waiting), 80, "the start");
            whileWaiting?.Invoke();
            game.RunUntil(static () => SelfPlayerView.IsOnTheWay(PlayManager.Ins!.controller), 10, "the lights");
            game.RunUntil(static () => DataUtils.MyData?.CarController() is { RB.IsKinematic: false }, 10, "his car");
        }

        void Change(Action<Battle, Driver> change)
        {
            lock (game.Servers.World.Gate)
            {
                Battle match = (Battle)game.Servers.World.Matches.Values.Single();
                change(match, match.Get(game.Uid));
            }
        }

        void ComeBack()
        {
            Change(static (match, self) => match.PutOut(self));
            game.Run(12);
            Change(static (match, self) =>
            {
                Driver mate = match.Drivers.First(other => other.Team == self.Team && other != self);
                mate.Own.Gold = 10_000;
                match.Motion.Put(mate, match.Field.Shops[0], default);
                match.Shops.Revive(mate, self, 0, match.Field.Shops[0]);
            });
        }
    }
}
