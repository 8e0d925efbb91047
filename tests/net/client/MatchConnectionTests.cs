using Google.Protobuf;
using Head;
using Tovan.Engine;
using Tovan.Protocol;
using Tovan.StateSync;
using Tovan.Tests;
using Tovan.Vantorra.Network;
using VantorraV2;

namespace Tovan.Network.Tests;

public class MatchConnectionTests : FreshNetwork
{
    private readonly TestPeer _peer = new();
    private readonly GameLogicConnection _connection = new();
    private readonly StateWriter _writer = new();
    private readonly List<string> _news = [];

    public MatchConnectionTests()
    {
        _connection.Setup();
        _connection.SetUid(7);
        _connection.SetGid(55);
        _connection.ActionService.OnEnterGame += entered => _news.Add($"entered {entered}");
        _connection.ActionService.OnGameInfoUpdate += (game, isFull) => _news.Add($"{(isFull ? "full" : "diff")} {game.GameData.State}");
        _peer.OnRequest = (client, head, _) =>
        {
            if (head.Command == SessionOperations.Bind.Command)
            {
                TestPeer.Reply(client, head, SessionOperations.Bind.WrapReply(new SessionBindRsp { Timestamp = 1_000_000_000_000 }));
            }
            else
            {
                TestPeer.Reply(client, head, new RspBody());
            }
        };
    }

    public override void Dispose()
    {
        _connection.CloseConnect();
        _connection.Destroy();
        _peer.Dispose();
        base.Dispose();
    }

    [Fact]
    public void Players_enter_the_match_and_follow_its_state()
    {
        _connection.Open(_peer);
        WaitForNews("entered True");
        Assert.Equal([(1_000_000, 1, 7, 55), (99, 101, 7, 55)], _peer.Requests.Select(static head => (head.Command, head.Type, head.Uid, head.Gid)));
        Assert.InRange(Core.Utils.TimeUtil.GetServerTimestamp(), 1_000_000_000_000, 1_000_000_060_000);

        PushSnapshot(InState(1));
        PushDiff(InState(1), InState(2));
        WaitForNews("entered True", "full 1", "diff 2");
    }

    [Fact]
    public void State_that_cannot_be_read_is_fetched_anew()
    {
        _connection.Open(_peer);
        WaitForNews("entered True");
        PushSnapshot(InState(1));
        WaitForNews("entered True", "full 1");
        PushDiff(0xFF, 0xFF);
        _connection.Until(() => !_connection.IsConnected(), "the broken diff to end the connection");

        _connection.Reopen();
        WaitForNews("entered True", "full 1", "entered True");
        PushSnapshot(InState(3));
        WaitForNews("entered True", "full 1", "entered True", "full 3");
    }

    [Fact]
    public void A_lost_entry_is_repeated_by_the_new_connection_alone()
    {
        Action<System.Net.Sockets.Socket, ReqHead, byte[]> answer = _peer.OnRequest;
        _peer.OnRequest = (client, head, body) =>
        {
            if (head.Type != MatchOperations.JoinGame.Type)
            {
                answer(client, head, body);
            }
        };
        _connection.Open(_peer);
        _connection.Until(() => CountJoins() == 1, "the first entry");

        // Silence: it is asked again.
        _connection.Update(3.1f);
        RunFrames(() => CountJoins() == 2);

        // The connection ends: the next one asks.
        _peer.OnRequest = answer;
        _connection.StartReconnect();
        _connection.Reopen();
        WaitForNews("entered True");
        for (int i = 0; i < 20; i++)
        {
            FrameLoop.RunFrame(0.02);
            _connection.Update(0);
        }

        Assert.Equal(3, CountJoins());
        Assert.Equal(["entered True"], _news);
    }

    [Fact]
    public void A_lost_introduction_is_repeated()
    {
        Action<System.Net.Sockets.Socket, ReqHead, byte[]> answer = _peer.OnRequest;
        _peer.OnRequest = static (_, _, _) => { };
        _connection.Open(_peer);
        _connection.Until(() => !_peer.Requests.IsEmpty, "the first introduction");
        _peer.OnRequest = answer;
        _connection.Update(3.1f);
        WaitForNews("entered True");
    }

    [Fact]
    public void A_server_that_answers_no_heartbeat_is_left()
    {
        _connection.Open(_peer);
        WaitForNews("entered True");
        _peer.OnRequest = static (_, _, _) => { };
        int steps = 0;
        while (_connection.IsConnected())
        {
            _connection.Update(0.5f);
            steps++;
        }

        // Four go out unanswered, at every interval one; the fifth interval ends it.
        Assert.InRange(steps * 0.5f, 25, 29);
    }

    [Fact]
    public void An_old_match_does_not_take_the_new_ones_connection_away()
    {
        GameLogicConnection next = new();
        next.Setup();
        _connection.Destroy();
        Assert.Same(next, GameLogicConnection.Inst);
        next.Destroy();
        Assert.Null(GameLogicConnection.Inst);
    }

    [Fact]
    public void Uploading_a_position_leaves_nothing_on_the_heap()
    {
        _connection.Open(_peer);
        WaitForNews("entered True");
        _peer.OnRequest = static (_, _, _) => { };
        PositionInfo position = new() { Pos = new() { X = 1 }, Vel = new(), Rot = new() { W = 100_000 }, ExtraDatas = { 1, 2, 3, 4, 5 } };

        long least = long.MaxValue;
        for (int run = 0; run < 10; run++)
        {
            int heard = _peer.Requests.Count;
            long before = GC.GetAllocatedBytesForCurrentThread();
            for (int i = 0; i < 50; i++)
            {
                position.Tick++;
                _connection.RequestSendPlayerPos(7, 7, position);
                _connection.Update(0);
            }

            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);

            // What has arrived is back in the pools.
            _connection.Until(() => _peer.Requests.Count >= heard + 50, "the positions to arrive");
        }

        Assert.Equal(0, least);
    }

    [Fact]
    public void A_request_carries_its_one_message()
    {
        List<ReqBody> bodies = [];
        _connection.Open(_peer);
        WaitForNews("entered True");
        _peer.OnRequest = (client, head, body) =>
        {
            lock (bodies)
            {
                bodies.Add(ReqBody.Parser.ParseFrom(body));
            }

            TestPeer.Reply(client, head, new RspBody { Purchase = new() }, head.Type == 12 ? 409 : 200, "too far away");
        };

        List<string> ends = [];
        _connection.RequestPurchase(7, 3, reply => ends.Add($"bought {reply.Purchase is not null}"), code => ends.Add($"not bought {code}"));
        _connection.RequestDuel(9, 0, (success, code) => ends.Add($"duel {success} {code}"));
        _connection.RequestDebug(1, null, (success, code) => ends.Add($"debug {success} {code}"));
        _connection.RequestFinish(83.27f, 5, (success, code) => ends.Add($"finish {success} {code}"), 0);
        _connection.RequestPushBroadcastNearby(new BroadcastNearbyReq());
        _connection.RequestPutCustomFlag(1, new(30_000, -0.5f, 0.1f), -1, true, false, _ => ends.Add("flag"));
        _connection.Until(() => ends.Count == 5, "all replies");

        Assert.Equal(["bought True", "duel False 409", "debug True 0", "finish True 200", "flag"], ends);
        Assert.Equal(
            [
                new ReqBody { Purchase = new() { Uid = 7, ShopId = 3 } },
                new ReqBody { Duel = new() { TargetUid = 9 } },
                new ReqBody { Debug = new() { Command = 1 } },
                new ReqBody { Finish = new() { TotalTime = 8_326_999, FinishTimestamp = 5 } },
                new ReqBody { BroadcastNearby = new() },
                new ReqBody { PutCustomFlag = new() { FlagType = 1, Pos = new() { X = int.MaxValue, Y = -50_000, Z = 10_000 }, Param = -1, IsRemove = 1 } },
            ],
            bodies);
    }

    [Fact]
    public void A_request_right_behind_a_position_does_not_wait_for_it()
    {
        _connection.Open(_peer);
        WaitForNews("entered True");
        _peer.OnRequest = static (client, head, _) =>
        {
            if (head.Type != MatchOperations.UpdatePosition.Type)
            {
                TestPeer.Reply(client, head, new RspBody());
            }
        };
        PositionInfo position = new() { Pos = new() { X = 1 }, Vel = new(), Rot = new() { W = 100_000 } };

        // A socket that collects would hold up all of them.
        double fastest = Speed.Of(
            () =>
            {
                position.Tick++;
                bool isAnswered = false;
                _connection.RequestSendPlayerPos(7, 7, position);
                _connection.RequestDebug(1, null, (_, _) => isAnswered = true);
                _connection.Until(() => isAnswered, "the answer");
            },
            25);
        Assert.InRange(fastest, 0, 25);
    }

    private static Game InState(int state) => new() { GameData = new GameData { State = state } };

    private void PushSnapshot(Game game) =>
        _peer.Push(PushFrames.Match, MatchPushes.FullGameInfo.Wrap(new PushFullGameInfo { FullData = ByteString.CopyFrom(_writer.Snapshot(game)) }));

    private void PushDiff(Game before, Game after) => PushDiff(_writer.Diff(before, after));

    private void PushDiff(params byte[] diff) =>
        _peer.Push(PushFrames.Match, MatchPushes.GameDiff.Wrap(new PushGameDiff { DiffData = ByteString.CopyFrom(diff) }));

    private int CountJoins() => _peer.Requests.Count(static head => head.Type == MatchOperations.JoinGame.Type);

    private void RunFrames(Func<bool> until) => _connection.Until(() =>
    {
        FrameLoop.RunFrame(0.02);
        return until();
    }, "something that takes frames");

    private void WaitForNews(params string[] expected)
    {
        _connection.Until(() => _news.Count >= expected.Length, expected[^1]);
        Assert.Equal(expected, _news);
    }
}
