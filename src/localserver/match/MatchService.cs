using Tovan.Engine;
using Tovan.Protocol;
using VantorraV2;

namespace Tovan.LocalServer;

/// <summary>Steps all matches, and answers what is asked in each of them.</summary>
internal sealed class MatchService(World world)
{
    private const int MostNitro = 99;

    public void Register(SocketHandlers handlers)
    {
        handlers.AddService(MatchOperations.All);
        handlers.On(MatchOperations.JoinGame, static (Peer peer, JoinGameReq _) => MatchOf(peer).Join(peer));
        handlers.On(MatchOperations.ExitGame, ExitGame);
        handlers.On(MatchOperations.ServerPing, static (_, _) => new ServerPingRsp { Milliseconds = World.NowMs });
        handlers.On(MatchOperations.UpdatePosition, UpdatePosition);
        handlers.On(MatchOperations.SelectCar, SelectCar);
        handlers.On(MatchOperations.N2OSpeedUp, N2OSpeedUp);
        handlers.On(MatchOperations.ReportN2OStatus, ReportN2OStatus);
        handlers.On(MatchOperations.OpaqueAction, static (peer, request) => OpaqueActions.PassOn(MatchOf(peer), SenderOf(peer), request.Action));
        handlers.On(MatchOperations.ReportValidAiPos, ReportValidAiPos);
        new BattleCommands(world).Register(handlers);
        new RoamCommands(world).Register(handlers);
    }

    public void Step(long nowMs)
    {
        foreach (LiveMatch match in world.Matches.Values.ToList())
        {
            try
            {
                match.Step();
            }
            catch (Exception error)
            {
                // One broken match must not stop the others.
                Log.Exception(error);
            }

            if (match.IsOver)
            {
                world.Matches.Remove(match.Rid);
            }
        }
    }

    public void Lost(Peer peer) => peer.Match?.Lost(peer);

    public static LiveMatch MatchOf(Peer peer) => peer.Match is { IsOver: false } match ? match : throw new Refusal(Refusal.NotFound, "This match is over.");

    public static Driver SenderOf(Peer peer) =>
        MatchOf(peer).Find(peer.Uid) is { HasLeft: false } driver ? driver : throw new Refusal(Refusal.NotFound, "You are not part of this match.");

    private static ExitGameRsp ExitGame(Peer peer, ExitGameReq request)
    {
        MatchOf(peer).Leave(SenderOf(peer).Uid);
        return new ExitGameRsp { Success = true };
    }

    /// <summary>The most frequent request of all; nobody waits for a reply.</summary>
    private static UpdatePositionRsp? UpdatePosition(Peer peer, UpdatePositionReq request)
    {
        if (request.Position is { } sample)
        {
            MatchOf(peer).Motion.Take(SenderOf(peer), request.Uid, sample);
        }

        return null;
    }

    private static SelectCarRsp SelectCar(Peer peer, SelectCarReq request)
    {
        Driver driver = SenderOf(peer);
        if (!driver.IsAlive)
        {
            throw new Refusal(Refusal.Conflict, "You are out.");
        }

        SelectCarRsp reply = new();
        switch ((SelectCarOption)request.OptionType, MatchOf(peer))
        {
            case (SelectCarOption.SelectCarOptionInitial, FreeRoam roam) when driver.Seat.BornCarIdList.Contains(request.CarId):
                roam.Choose(driver, request.CarId);
                break;
            case (SelectCarOption.SelectCarOptionInitial, Battle battle) when driver.Seat.BornCarIdList.Contains(request.CarId):
                if (battle.State != GameState.GameStateLoading)
                {
                    throw new Refusal(Refusal.Conflict, "It is too late to choose.");
                }

                driver.FirstCar = request.CarId;
                battle.GiveCar(driver, request.CarId);
                break;
            case (SelectCarOption.SelectCarOptionPk, Battle battle):
                battle.Duels.TakeReward(driver, request.CarId, request.Param);
                break;
            case (SelectCarOption.SelectCarOptionShop, Battle battle):
                reply.ShoppingHistory = battle.Shops.Take(driver, request.Param, request.CarId);
                battle.SendState();
                break;
            default:
                throw new Refusal(Refusal.Forbidden, "This car is not yours to choose.");
        }

        return reply;
    }

    private static N2OSpeedUpRsp N2OSpeedUp(Peer peer, N2OSpeedUpReq request)
    {
        Driver sender = SenderOf(peer);
        LiveMatch match = MatchOf(peer);
        match.Tell(driver => driver != sender, MatchPushes.BroadCastInfo, new PushBroadcast
        {
            Owner = sender.Uid,
            Targets = { match is FreeRoam roam ? roam.Convoys.FollowersOf(sender.Uid) : [] },
            BType = (int)BroadcastType.BroadcastTypeN2OSpeedUp,
            Param = { request.Finish ? 1 : 0 },
        });
        return new N2OSpeedUpRsp { Success = true };
    }

    private static void ReportN2OStatus(Peer peer, ReportN2OStatusReq request)
    {
        if (request.N2ONum is < 0 or > MostNitro || request.N2OEnergy < 0)
        {
            throw new Refusal(Refusal.BadRequest, "Nobody has that much.");
        }

        SenderOf(peer).Own.N2OData = new N2OInfo { N2ONumber = request.N2ONum, N2OEnergy = request.N2OEnergy, ReportTimestampSec = World.NowMs / 1000 };
    }

    private static void ReportValidAiPos(Peer peer, ReportValidPosReq request) =>
        MatchOf(peer).Computers.Bring(SenderOf(peer), [.. request.PosList.Select(static found => Places.ToPlace(found.Pos))]);
}
