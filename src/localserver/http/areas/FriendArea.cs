using Google.Protobuf;
using Pb;
using Tovan.Protocol;
using Tovan.Vantorra.LogicDefines.Consts;
using VantorraV2.Http.PeripheralSystem.Friend;
using VantorraV2.Http.PeripheralSystem.Global;
using VantorraV2.Http.PeripheralSystem.User;

namespace Tovan.LocalServer;

/// <summary>Friends, requests to become one, and invitations to play together.</summary>
internal sealed class FriendArea(World world)
{
    /// <summary>What the players reported about themselves; nothing of it outlives the servers.</summary>
    private readonly Dictionary<int, PlayerStateInfo> _states = [];

    public void Register(HttpHandlers handlers)
    {
        handlers.On(HttpOperations.FetchFriendList, FetchFriendList);
        handlers.On(HttpOperations.FetchFriendRequestList, FetchFriendRequestList);
        handlers.On(HttpOperations.FetchMyRequestList, FetchMyRequestList);
        handlers.On(HttpOperations.AddFriend, AddFriend);
        handlers.On(HttpOperations.AcceptFriendRequest, AcceptFriendRequest);
        handlers.On(HttpOperations.RejectFriendRequest, RejectFriendRequest);
        handlers.On(HttpOperations.DeleteFriend, DeleteFriend);
        handlers.On(HttpOperations.InviteFriendForGame, InviteFriendForGame);
        handlers.On(HttpOperations.ResponseFriendInvitationForGame, ResponseFriendInvitationForGame);
        handlers.On(HttpOperations.ReportPlayerState, ReportPlayerState);
    }

    private FetchFriendListSc FetchFriendList(HttpCall call, FetchFriendListCs request) => new()
    {
        FriendList = { call.Caller.Friends.Select(world.Accounts.Find).OfType<Account>().Select(Describe) },
        MaxFriendCount = Const.MaxFriendCount,
    };

    private FetchFriendRequestListSc FetchFriendRequestList(HttpCall call, FetchFriendRequestListCs request)
    {
        FetchFriendRequestListSc reply = new();
        foreach ((int uid, long askedMs) in call.Caller.FriendRequests)
        {
            if (world.Accounts.Find(uid) is { } sender)
            {
                reply.RequestList.Add(new FriendRequestInfo { FriendInfo = Describe(sender), CreateTimestampMs = askedMs });
            }
        }

        return reply;
    }

    private FetchMyRequestListSc FetchMyRequestList(HttpCall call, FetchMyRequestListCs request)
    {
        FetchMyRequestListSc reply = new();
        foreach (Account asked in world.Accounts.All)
        {
            if (asked.FriendRequests.TryGetValue(call.Uid, out long askedMs))
            {
                reply.RequestList.Add(new FriendRequestInfo { FriendInfo = Describe(asked), CreateTimestampMs = askedMs });
            }
        }

        return reply;
    }

    private AddFriendSc AddFriend(HttpCall call, AddFriendCs request)
    {
        Account target = world.Accounts.Get(request.TargetUid);
        if (target == call.Caller || target.Friends.Contains(call.Uid))
        {
            throw new Refusal(Refusal.Conflict, "You are friends already.", ErrorCode.ParamError);
        }

        target.FriendRequests[call.Uid] = World.NowMs;
        target.Extra.HotDot.HotDotMap[(int)HotDot.FriendRequest] = target.FriendRequests.Count;
        world.Accounts.Save(target);
        Tell(request.TargetUid, LobbyPushes.HotDot.Wrap(new VantorraHotDotPush
        {
            DotType = (int)HotDot.FriendRequest,
            DotValue = target.FriendRequests.Count,
        }));
        return new AddFriendSc();
    }

    private AcceptFriendRequestSc AcceptFriendRequest(HttpCall call, AcceptFriendRequestCs request)
    {
        Account sender = world.Accounts.Get(request.FromUid);
        if (call.Caller.Friends.Count >= Const.MaxFriendCount || sender.Friends.Count >= Const.MaxFriendCount)
        {
            throw new Refusal(Refusal.Conflict, "One of you has no room for another friend.", ErrorCode.ParamError);
        }

        TakeRequest(call, request.FromUid);
        Befriend(call.Caller, request.FromUid);
        Befriend(sender, call.Uid);
        sender.FriendRequests.Remove(call.Uid);
        world.Accounts.Save(call.Caller, sender);
        TellAnswer(call, request.FromUid, accepted: true);
        Tell(request.FromUid, LobbyPushes.FriendListChange.Wrap(new VantorraFriendListChangePush()));
        Tell(call.Uid, LobbyPushes.FriendListChange.Wrap(new VantorraFriendListChangePush()));
        return new AcceptFriendRequestSc();
    }

    private RejectFriendRequestSc RejectFriendRequest(HttpCall call, RejectFriendRequestCs request)
    {
        TakeRequest(call, request.FromUid);
        world.Accounts.Save(call.Caller);
        TellAnswer(call, request.FromUid, accepted: false);
        return new RejectFriendRequestSc();
    }

    private DeleteFriendSc DeleteFriend(HttpCall call, DeleteFriendCs request)
    {
        call.Caller.Friends.Remove(request.TargetUid);
        if (world.Accounts.Find(request.TargetUid) is { } former)
        {
            former.Friends.Remove(call.Uid);
            world.Accounts.Save(former);
        }

        world.Accounts.Save(call.Caller);
        Tell(request.TargetUid, LobbyPushes.FriendListChange.Wrap(new VantorraFriendListChangePush()));
        return new DeleteFriendSc();
    }

    private InviteFriendForGameSc InviteFriendForGame(HttpCall call, InviteFriendForGameCs request)
    {
        VantorraV2.Http.PeripheralSystem.Global.UserBaseInfo host = call.Caller.Profile.UserBaseInfo;
        Tell(request.TargetUid, LobbyPushes.ReceiveInvitationForGame.Wrap(new VantorraReceiveInvitationForGamePush
        {
            Rid = request.Rid,
            GameMode = request.GameMode,
            Password = request.Password,
            UserBaseInfo = new Pb.UserBaseInfo
            {
                Uid = host.Uid,
                Nickname = host.Nickname,
                HeadImg = host.HeadImg,
                HeadUrl = host.HeadUrl,
                Gender = host.Gender,
                DisplayedCar = host.DisplayedCar,
            },
        }));
        return new InviteFriendForGameSc();
    }

    private ResponseFriendInvitationForGameSc ResponseFriendInvitationForGame(HttpCall call, ResponseFriendInvitationForGameCs request)
    {
        Tell(request.SourceUid, LobbyPushes.ResponseInvitationForGame.Wrap(new VantorraResponseInvitationForGamePush
        {
            Uid = call.Uid,
            Nickname = call.Caller.Profile.UserBaseInfo.Nickname,
            Accepted = request.Accepted,
            Rid = request.Rid,
        }));
        return new ResponseFriendInvitationForGameSc();
    }

    private ReportPlayerStateSc ReportPlayerState(HttpCall call, ReportPlayerStateCs request)
    {
        long startMs = _states.TryGetValue(call.Uid, out PlayerStateInfo? old) && old.State == request.State ? old.StartTimestampMs : World.NowMs;
        _states[call.Uid] = new PlayerStateInfo
        {
            Uid = call.Uid,
            Rid = request.Rid,
            State = request.State,
            StartTimestampMs = startMs,
            Params = { request.Params },
            GameMode = request.GameMode,
        };
        return new ReportPlayerStateSc();
    }

    private FriendInfo Describe(Account account)
    {
        int uid = account.Extra.Uid;
        PlayerStateInfo state = !world.Lobby.ContainsKey(uid)
            ? new PlayerStateInfo { Uid = uid, State = (int)UserIdleBusyState.Offline }
            : _states.GetValueOrDefault(uid) ?? new PlayerStateInfo { Uid = uid, State = (int)UserIdleBusyState.Idle };
        return new FriendInfo { UserBaseInfo = account.Profile.UserBaseInfo, PlayerState = state, RankLevel = account.Profile.RankLevel };
    }

    private static void TakeRequest(HttpCall call, int fromUid)
    {
        if (!call.Caller.FriendRequests.Remove(fromUid))
        {
            throw new Refusal(Refusal.NotFound, "This request is gone.", ErrorCode.ParamError);
        }

        call.Caller.Extra.HotDot.HotDotMap[(int)HotDot.FriendRequest] = call.Caller.FriendRequests.Count;
    }

    private static void Befriend(Account account, int uid)
    {
        if (!account.Friends.Contains(uid))
        {
            account.Friends.Add(uid);
        }
    }

    private void TellAnswer(HttpCall call, int uid, bool accepted) => Tell(uid, LobbyPushes.ResponseFriendRequest.Wrap(
        new VantorraResponseFriendRequestPush { Uid = call.Uid, Nickname = call.Caller.Profile.UserBaseInfo.Nickname, Accepted = accepted }));

    private void Tell(int uid, IMessage push) => world.Lobby.GetValueOrDefault(uid)?.Push(PushFrames.LobbyApi, push);
}
