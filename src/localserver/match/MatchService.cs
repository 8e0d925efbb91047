using Tovan.Protocol;
using VantorraV2;

namespace Tovan.LocalServer;

/// <summary>What players ask of the match that they are in.</summary>
internal sealed class MatchService(World world)
{
    /// <summary>Metres within which players hear each other's cars.</summary>
    private const double HearingRange = 200;

    public void Register(SocketHandlers handlers)
    {
        handlers.AddService(MatchOperations.All);
        handlers.On(MatchOperations.JoinGame, static (Peer peer, JoinGameReq _) => MatchOf(peer).Join(peer));
        handlers.On(MatchOperations.ExitGame, ExitGame);
        handlers.On(MatchOperations.ServerPing, static (_, _) => new ServerPingRsp { Milliseconds = World.NowMs });
        handlers.On(MatchOperations.UpdatePosition, UpdatePosition);
        handlers.On(MatchOperations.OpaqueAction, OpaqueAction);
        handlers.On(MatchOperations.SelectCar, SelectCar);
        handlers.On(MatchOperations.SelectBorn, SelectBorn);
        handlers.On(MatchOperations.N2OSpeedUp, N2OSpeedUp);
        handlers.On(MatchOperations.ReportN2OStatus, ReportN2OStatus);
        handlers.On(MatchOperations.SendEmoji, SendEmoji);
        handlers.On(MatchOperations.BroadcastNearby, BroadcastNearby);
    }

    public void Step(long nowMs)
    {
        foreach (LiveMatch match in world.Matches.Values.ToList())
        {
            match.Step(nowMs);
            if (match.IsOver)
            {
                world.Matches.Remove(match.Rid);
            }
        }
    }

    public void Lost(Peer peer) => peer.Match?.Lost(peer);

    private static LiveMatch MatchOf(Peer peer) => peer.Match is { IsOver: false } match ? match : throw new Refusal(Refusal.NotFound, "This match is over.");

    private static ExitGameRsp ExitGame(Peer peer, ExitGameReq request)
    {
        MatchOf(peer).Leave(peer.Uid);
        return new ExitGameRsp { Success = true };
    }

    /// <summary>The most frequent request of all; nobody waits for a reply.</summary>
    private static UpdatePositionRsp? UpdatePosition(Peer peer, UpdatePositionReq request)
    {
        if (request.Position is { } sample)
        {
            MatchOf(peer).Move(peer.Uid, request.Uid, sample);
        }

        return null;
    }

    /// <summary>The sender acts on it too, when it comes back.</summary>
    private static void OpaqueAction(Peer peer, OpaqueActionReq request) =>
        MatchOf(peer).TellAll(MatchPushes.OpaqueAction, new PushOpaqueAction { Action = request.Action });

    private static SelectCarRsp SelectCar(Peer peer, SelectCarReq request)
    {
        Player player = PlayerOf(peer);
        if (!player.BornCarIdList.Contains(request.CarId))
        {
            throw new Refusal(Refusal.Forbidden, "This car is not yours to choose.");
        }

        player.Car = new CarInfo { Id = request.CarId, Level = player.Car.Level };
        return new SelectCarRsp();
    }

    private static void SelectBorn(Peer peer, SelectBornReq request) => MatchOf(peer).ChooseStart(peer.Uid, request.BornAreaIndex);

    private static N2OSpeedUpRsp N2OSpeedUp(Peer peer, N2OSpeedUpReq request)
    {
        MatchOf(peer).TellAll(MatchPushes.BroadCastInfo, new PushBroadcast
        {
            Owner = peer.Uid,
            BType = (int)BroadcastType.BroadcastTypeN2OSpeedUp,
            Param = { request.Finish ? 1 : 0 },
        });
        return new N2OSpeedUpRsp { Success = true };
    }

    private static void ReportN2OStatus(Peer peer, ReportN2OStatusReq request) => MatchOf(peer).PrivateOf(peer.Uid).N2OData = new N2OInfo
    {
        N2ONumber = request.N2ONum,
        N2OEnergy = request.N2OEnergy,
        ReportTimestampSec = World.NowMs / 1000,
    };

    private static SendEmojiRsp SendEmoji(Peer peer, SendEmojiReq request)
    {
        MatchOf(peer).TellAll(MatchPushes.BroadCastInfo, new PushBroadcast
        {
            Owner = peer.Uid,
            BType = (int)BroadcastType.BroadcastTypeEmoji,
            Param = { request.EmojiId },
        });
        return new SendEmojiRsp { Success = true };
    }

    private static void BroadcastNearby(Peer peer, BroadcastNearbyReq request) => MatchOf(peer).TellNear(
        peer.Uid, HearingRange, MatchPushes.BroadcastNearby, new PushBroadcastNearby { Uid = peer.Uid, CustomBytes = request.CustomBytes });

    private static Player PlayerOf(Peer peer) =>
        MatchOf(peer).FindPlayer(peer.Uid) ?? throw new Refusal(Refusal.NotFound, "You are not part of this match.");
}
