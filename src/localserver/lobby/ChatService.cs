using Chat;
using Google.Protobuf;
using Tovan.Protocol;

namespace Tovan.LocalServer;

/// <summary>Passes chat lines on to everybody in their channel, the author too, and keeps the latest.</summary>
internal sealed class ChatService(World world)
{
    /// <summary>Tells a client that the other player does not want its lines.</summary>
    private const int NotFriends = 1001;

    private readonly ChatChannel _world = new();
    private readonly Dictionary<int, ChatChannel> _rooms = [];
    private readonly Dictionary<(int Lower, int Higher), ChatChannel> _pairs = [];

    public void Register(SocketHandlers handlers)
    {
        handlers.AddService(ChatOperations.All);
        handlers.On(ChatOperations.SendWorldMsg, SendWorldMsg);
        handlers.On(ChatOperations.SendRoomMsg, SendRoomMsg);
        handlers.On(ChatOperations.SendPrivateMsg, SendPrivateMsg);
        handlers.On(ChatOperations.SyncRoomMsg, SyncRoomMsg);
        handlers.On(ChatOperations.SyncPrivateMsg, SyncPrivateMsg);
        handlers.On(ChatOperations.GetUnreadMsgCount, GetUnreadMsgCount);
    }

    private static ChatMsg Check(ChatMsg? line)
    {
        Limits.Check(line?.CalculateSize() ?? 0, Limits.ChatLine);
        return line ?? throw new Refusal(Refusal.BadRequest, "There is no line to send.");
    }

    private static ChatChannel Channel<TKey>(Dictionary<TKey, ChatChannel> channels, TKey key) where TKey : notnull
    {
        if (!channels.TryGetValue(key, out ChatChannel? channel))
        {
            channels.Add(key, channel = new ChatChannel());
        }

        return channel;
    }

    private void SendWorldMsg(Peer peer, SendWorldMsgReq request)
    {
        ChatWorldMsg push = new() { Uid = peer.Uid, Msg = _world.Add(peer.Uid, Check(request.ChatMsg)) };
        foreach (Peer listener in world.Lobby.Values)
        {
            listener.Push(PushFrames.Chat, ChatPushes.World.Wrap(push));
        }
    }

    private void SendRoomMsg(Peer peer, SendRoomMsgReq request)
    {
        int[] members = MembersOf(request.Rid);
        if (!members.Contains(peer.Uid))
        {
            throw new Refusal(Refusal.Forbidden, "You are not in this room.");
        }

        ChatRoomMsg push = new() { Uid = peer.Uid, Rid = request.Rid, Msg = Channel(_rooms, request.Rid).Add(peer.Uid, Check(request.ChatMsg)) };
        foreach (int uid in members)
        {
            Tell(uid, ChatPushes.Room.Wrap(push));
        }
    }

    private void SendPrivateMsg(Peer peer, SendPrivateMsgReq request)
    {
        if (world.Accounts.Find(request.FriendUid)?.Friends.Contains(peer.Uid) != true)
        {
            throw new Refusal(NotFriends, "You are not friends.");
        }

        ChatMsg line = Channel(_pairs, Pair(peer.Uid, request.FriendUid)).Add(peer.Uid, Check(request.ChatMsg));

        // Each of the two files the line under the other.
        Tell(request.FriendUid, ChatPushes.Private.Wrap(new ChatPrivateMsg { Uid = peer.Uid, Msg = line }));
        Tell(peer.Uid, ChatPushes.Private.Wrap(new ChatPrivateMsg { Uid = request.FriendUid, Msg = line }));
    }

    private SyncRoomMsgRsp SyncRoomMsg(Peer peer, SyncRoomMsgReq request) => new()
    {
        ChatMsgs = { MembersOf(request.Rid).Contains(peer.Uid) ? Channel(_rooms, request.Rid).After(request.TimestampMs) : [] },
    };

    private SyncPrivateMsgRsp SyncPrivateMsg(Peer peer, SyncPrivateMsgReq request) => new()
    {
        FriendUid = request.FriendUid,
        ChatMsgs = { _pairs.GetValueOrDefault(Pair(peer.Uid, request.FriendUid))?.After(request.TimestampMs) ?? [] },
    };

    private GetUnreadMsgCountRsp GetUnreadMsgCount(Peer peer, GetUnreadMsgCountReq request)
    {
        GetUnreadMsgCountRsp reply = new();
        foreach ((int uid, long readMs) in request.FriendUidList.Zip(request.TimestampList))
        {
            reply.FriendUidList.Add(uid);
            reply.UnreadMsgCountList.Add(_pairs.GetValueOrDefault(Pair(peer.Uid, uid))?.After(readMs).Count(line => line.Uid == uid) ?? 0);
        }

        return reply;
    }

    /// <summary>Players of a match talk in it as in a room.</summary>
    private int[] MembersOf(int rid) => world.Matches.TryGetValue(rid, out LiveMatch? match)
        ? [.. match.Members]
        : [.. world.Rooms.GetValueOrDefault(rid)?.Members ?? []];

    private static (int Lower, int Higher) Pair(int one, int other) => (Math.Min(one, other), Math.Max(one, other));

    private void Tell(int uid, IMessage push) => world.Lobby.GetValueOrDefault(uid)?.Push(PushFrames.Chat, push);
}
