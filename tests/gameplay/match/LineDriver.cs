using Tovan.Core.Utils;
using Tovan.Vantorra.GamePlay.Common;
using Tovan.Vantorra.GamePlay.Model;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.Vantorra.GamePlay.Tests.Match;

/// <summary>Moves the player's car and those of his computer drivers along straight lines, and lets them touch the goals they reach.</summary>
internal sealed class LineDriver(PlayedGame game)
{
    private const float HumanStep = 3;
    private const float ComputerStep = 2.6f;

    private readonly Dictionary<int, (Vector3 Place, int Tick)> _cars = [];
    private readonly Dictionary<int, Vector3> _put = [];
    private readonly HashSet<(int Uid, int Race)> _arrived = [];
    private readonly PositionInfo _info = new() { Pos = new(), Vel = new(), Rot = new() };

    public void Play()
    {
        if (game.Data is not { MyData: { } self } data || data.currentGameState is < 0 or > (int)GameState.Final)
        {
            return;
        }

        Drive(self, HumanStep);
        foreach (int uid in self.PlayerPrivateData.AiInControl)
        {
            Drive(data.PlayerDatas[uid], ComputerStep);
        }
    }

    private void Drive(PlayerModelData player, float step)
    {
        if (player.IsOut())
        {
            return;
        }

        (Vector3 place, int tick) = _cars.GetValueOrDefault(player.Uid, (default, player.PlayerPrivateData.RigidState.Tick));
        Vector3 put = player.PlayerPrivateData.RigidState.Pos.ToVector3();
        if (!_put.TryGetValue(player.Uid, out Vector3 before) || before != put)
        {
            // Where the server puts a car, it is.
            place = _put[player.Uid] = put;
        }

        Vector3? goal = GoalOf(player, out int race);
        Vector3 aim = goal ?? (DataUtils.currentGameState == (int)GameState.Running ? Wander(player.Uid) : place);
        Vector3 way = aim - place;
        bool isThere = way.Length() <= step;
        place = isThere ? aim : place + (Vector3.Normalize(way) * step);
        _cars[player.Uid] = (place, tick + 1);
        if (player.CarController() is { } car)
        {
            // Its view reports it.
            car.RB.IsKinematic = true;
            car.UpdateTransform(place, System.Numerics.Quaternion.Identity);
        }
        else
        {
            _info.From(new PositionModel(tick + 1, place, default, System.Numerics.Quaternion.Identity, default, 0, 0));
            game.MatchLine!.RequestSendPlayerPos(game.Uid, player.Uid, _info);
        }

        if (goal is not null && isThere && _arrived.Add((player.Uid, race)))
        {
            Kernel.Event.Invoke(GameplayEvent.REQ_SUBMIT_DUEL_RESULT, new OpaqueActionModel.DuelRequestData
            {
                PKMatchID = race, Uid = player.Uid, finishTimestamp = TimeUtil.GetServerTimestamp(),
            });
        }
        else if (goal is null && player.IsSelf && player.State == CharacterState.CharacterStateIdle && DataUtils.currentGameState == (int)GameState.Running)
        {
            Challenge(place);
        }
    }

    private static Vector3? GoalOf(PlayerModelData player, out int race)
    {
        race = 0;
        if (player.State == CharacterState.CharacterStateFinalDuel)
        {
            return DataUtils.finalDuelData is { } final && final.State == (int)FinalState.FinalStateRunning ? final.GetTargetPos() : null;
        }

        IPkData? duel = DataUtils.duelInfos.FirstOrDefault(duel => duel.state == (int)PkState.PkStateRunning && duel.ContainsUid(player.Uid));
        race = duel?.id ?? 0;
        return duel?.GetTargetPos();
    }

    /// <summary>Somewhere in the coming circle, each on his own side of it.</summary>
    private static Vector3 Wander(int uid)
    {
        DeadZoneInfoModelData circle = DataUtils.circleData!;
        (double z, double x) = Math.SinCos(uid + (TimeUtil.GetServerTimestamp() / 20_000));
        float radius = (float)circle.AfterRadius.Value * 0.4f;
        return circle.AfterCenter.ToVector3() + new Vector3((float)x * radius, 0, (float)z * radius);
    }

    private void Challenge(Vector3 place)
    {
        foreach ((int uid, (Vector3 other, _)) in _cars)
        {
            if (uid != game.Uid && Vector3.Distance(place, other) < 100 && DataUtils.GetPlayer(uid)?.State == CharacterState.CharacterStateIdle)
            {
                game.MatchLine!.RequestDuel(uid, 0, null);
                return;
            }
        }
    }
}
