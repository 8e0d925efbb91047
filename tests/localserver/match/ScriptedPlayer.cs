using Google.Protobuf;
using Room;
using Tovan.Protocol;
using Tovan.StateSync;
using VantorraV2;
using Position = VantorraV2.Position;
using Vector3 = System.Numerics.Vector3;

namespace Tovan.LocalServer.Tests;

/// <summary>A client without a game: it follows the state, and moves its own car and the computer drivers that it steers along straight lines.</summary>
internal sealed class ScriptedPlayer(LocalServers servers, string device) : IDisposable
{
    /// <summary>Of the servers and of those who play on them.</summary>
    public const int StepMs = 100;

    private const float HumanSpeed = 30;
    private const float ComputerSpeed = 26;

    private readonly WirePeer _peer = new(servers, device);
    private readonly Dictionary<int, (Vector3 Place, int Tick)> _cars = [];
    private readonly HashSet<(int Uid, int Race)> _finished = [];
    private GameReplicator _replica = new();
    private WirePeer.Line? _lobby;

    public WirePeer Peer => _peer;

    public int Uid => _peer.Uid;

    public WirePeer.Line Lobby => _lobby ??= Enter();

    public WirePeer.Line? Match { get; private set; }

    public Game Game => _replica.Game();

    public GameData State => Game.GameData;

    public PrivatePlayerData Own => Game.PrivateDataMap.PlayerData;

    public Player Seat => SeatOf(Uid);

    /// <summary>Everything but state and positions, in its order.</summary>
    public List<IMessage> Heard { get; } = [];

    public List<(int State, long AtMs)> States { get; } = [];

    public int WholeStates { get; private set; }

    /// <summary>Looks for duels and things by himself.</summary>
    public bool IsKeen { get; set; } = true;

    /// <summary>Neither moves nor asks for anything.</summary>
    public bool IsStill { get; set; }

    /// <summary>Says nothing at all, but keeps its connection.</summary>
    public bool Hangs { get; set; }

    public Player SeatOf(int uid) => State.Players.First(player => player.Uid == uid);

    public Vector3 PlaceOf(int uid) => _cars[uid].Place;

    /// <summary>From the hall's start button into the match.</summary>
    public int PressStart(int waitingRoomMode)
    {
        int room = Lobby.Ask(RoomOperations.CreateRoom, new CreateRoomReq { GameType = 1099, GameMode = waitingRoomMode }).Room.Rid;
        Lobby.Ask(RoomOperations.JoinRoom, new JoinRoomReq { Rid = room });
        Lobby.Ask(RoomOperations.Match, new MatchReq());
        return room;
    }

    /// <summary>Hears where the match is; the address comes first.</summary>
    public int HearAssignment()
    {
        Lobby.Hear(RoomPushes.StartGame);
        return Lobby.Hear(RoomPushes.MatchAssignment).Rid;
    }

    public void Join(int rid)
    {
        Match?.Dispose();
        _replica = new GameReplicator();
        _cars.Clear();
        Match = _peer.OpenMatch(rid);
    }

    public void Disconnect()
    {
        Match!.Dispose();
        Match = null;

        // The server notices on a thread of its own.
        SpinWait.SpinUntil(() =>
        {
            lock (servers.World.Gate)
            {
                return servers.World.Matches.Values.All(match => match.Find(Uid) is null or { IsConnected: false });
            }
        }, 120_000);
    }

    /// <summary>Gives the reply's code.</summary>
    public int Ask<TRequestBody, TReplyBody, TRequest, TReply>(SocketOperation<TRequestBody, TReplyBody, TRequest, TReply> operation, TRequest request)
        where TRequestBody : class, IMessage<TRequestBody>, new()
        where TReplyBody : class, IMessage<TReplyBody>, new()
        where TRequest : class, IMessage<TRequest>
        where TReply : class, IMessage<TReply> => Match!.AskRaw(operation, operation.WrapRequest(request)).Head.Code;

    /// <summary>Puts a car somewhere, at a speed that the server believes when it is near enough.</summary>
    public void Drive(int uid, Vector3 place, Vector3 velocity = default)
    {
        int tick = _cars[uid].Tick + 1;
        _cars[uid] = (place, tick);
        Match!.Tell(MatchOperations.UpdatePosition, MatchOperations.UpdatePosition.WrapRequest(new UpdatePositionReq
        {
            Uid = uid,
            Position = new PositionInfo { Tick = tick, Pos = ToWire(place), Vel = ToWire(velocity), Rot = Facing(velocity) },
        }));
    }

    /// <summary>Takes what the server has sent up to now, then plays on.</summary>
    public void Step()
    {
        if (Match is null || Hangs)
        {
            return;
        }

        Listen();
        if (WholeStates == 0 || IsStill || State.State is > (int)GameState.GameStateFinal)
        {
            return;
        }

        Play(Uid, HumanSpeed);
        foreach (int uid in Own.AiInControl)
        {
            Play(uid, ComputerSpeed);
        }
    }

    public void Listen()
    {
        Match!.Ask(MatchOperations.ServerPing, new ServerPingReq());
        foreach ((Head.RspHead head, byte[] body) in Match.TakePushes().ToList())
        {
            if (head.Command == PushFrames.Match.Command && head.Type == PushFrames.Match.Type)
            {
                Hear(PushBody.Parser.ParseFrom(body));
            }
        }
    }

    public void Dispose() => _peer.Dispose();

    public static VantorraV2.Vector3 ToWire(Vector3 place) => new() { X = (int)(place.X * 100_000), Y = (int)(place.Y * 100_000), Z = (int)(place.Z * 100_000) };

    private static Vector4 Facing(Vector3 velocity)
    {
        (float sin, float cos) = MathF.SinCos(MathF.Atan2(velocity.X, velocity.Z) / 2);
        return new Vector4 { Y = (int)(sin * 100_000), W = (int)(cos * 100_000) };
    }

    private static Vector3 ToPlace(Position pos) => new((float)pos.X, (float)pos.Y, (float)pos.Z);

    private WirePeer.Line Enter()
    {
        _peer.SignIn();
        return _peer.OpenLobby();
    }

    private void Hear(PushBody push)
    {
        if (push.PrepareBindAi is not null && !IsStill)
        {
            ReportPlaces();
        }

        if (push.FullGameInfo is null && push.GameDiff is null)
        {
            if (push.PlayerPosition is null)
            {
                Heard.Add((IMessage)PushBody.Descriptor.Fields.InFieldNumberOrder().First(field => field.FieldNumber > 1 && field.Accessor.GetValue(push) is not null).Accessor.GetValue(push));
            }

            return;
        }

        if (push.FullGameInfo is { } whole)
        {
            _replica = new GameReplicator();
            _cars.Clear();
            WholeStates++;
            Assert.Equal(DiffError.None, _replica.ApplyDiffBuffer(whole.FullData.ToByteArray()));
        }
        else
        {
            Assert.Equal(DiffError.None, _replica.ApplyDiffBuffer(push.GameDiff.DiffData.ToByteArray()));
        }

        if (States.Count == 0 || States[^1].State != State.State)
        {
            States.Add((State.State, World.NowMs));
        }

        TakeOver(Own);
        foreach (SightData seen in Game.PrivateDataMap.PlayersInSight.Values)
        {
            TakeOver(seen.PrivateData);
        }
    }

    /// <summary>Where the server puts a car, it is.</summary>
    private void TakeOver(PrivatePlayerData data)
    {
        if (!_cars.TryGetValue(data.Uid, out (Vector3 Place, int Tick) car) || data.RigidState.Pos.DirtyFieldMap.Values.Contains(true))
        {
            _cars[data.Uid] = (ToPlace(data.RigidState.Pos), Math.Max(car.Tick, data.RigidState.Tick));
            data.RigidState.Pos.DirtyFieldMap.Clear();
        }
    }

    private void Play(int uid, float speed)
    {
        Player seat = SeatOf(uid);
        if (seat.AliveState != (int)AliveState.AliveStateAlive)
        {
            return;
        }

        Vector3 place = PlaceOf(uid);
        Vector3? goal = GoalOf(seat, out int race);
        Vector3 aim = goal ?? (State.State == (int)GameState.GameStateRunning ? Wander(uid) : place);
        Vector3 way = aim - place;
        float length = way.Length();
        float step = speed * StepMs / 1000;
        Drive(uid, length <= step ? aim : place + (way / length * step));
        if (goal is not null && length <= step && !_finished.Contains((uid, race)))
        {
            int code = Ask(MatchOperations.Finish, new FinishReq { FinishTimestamp = World.NowMs, SourceUid = uid == Uid ? 0 : uid });
            Assert.Equal(200, code);
            _finished.Add((uid, race));
        }
        else if (goal is null && IsKeen && State.State == (int)GameState.GameStateRunning && seat.CharacterState == (int)CharacterState.CharacterStateIdle)
        {
            Challenge(uid, seat);
        }
    }

    private void ReportPlaces()
    {
        ReportValidPosReq found = new();
        for (int i = 1; i <= 3; i++)
        {
            found.PosList.Add(new ReportPos { Pos = ToWire(PlaceOf(Uid) + new Vector3(110 + (10 * i), 0, 0)) });
        }

        Assert.Equal(200, Ask(MatchOperations.ReportValidAiPos, found));
    }

    private Vector3? GoalOf(Player seat, out int race)
    {
        race = 0;
        if (seat.CharacterState == (int)CharacterState.CharacterStateFinalDuel)
        {
            return State.FinalDuel.State == (int)FinalState.FinalStateRunning ? ToPlace(State.FinalDuel.CheckPointList[^1].Pos) : null;
        }

        PKMatchInfo? duel = State.PK.MatchList.FirstOrDefault(duel =>
            duel.State == (int)PkState.PkStateRunning && duel.SourcePlayers.Concat(duel.TargetPlayers).Any(player => player.Uid == seat.Uid));
        race = duel?.Id ?? 0;
        return duel is null ? null : ToPlace(duel.CheckPointList[^1].Pos);
    }

    /// <summary>Somewhere in the coming circle, each on his own side of it.</summary>
    private Vector3 Wander(int uid)
    {
        (double z, double x) = Math.SinCos(uid + (World.NowMs / 20_000));
        float radius = (float)State.DeadZone.AfterRadius * 0.4f;
        return ToPlace(State.DeadZone.AfterCenter) + new Vector3((float)x * radius, 0, (float)z * radius);
    }

    private void Challenge(int uid, Player seat)
    {
        foreach (Player other in State.Players)
        {
            if (other.Team != seat.Team && other.CharacterState == (int)CharacterState.CharacterStateIdle && other.AliveState == (int)AliveState.AliveStateAlive
                && (uid == Uid || !other.IsRobot) && _cars.ContainsKey(other.Uid) && Vector3.Distance(PlaceOf(uid), PlaceOf(other.Uid)) < 100)
            {
                Ask(MatchOperations.Duel, new DuelReq { Uid = uid == Uid ? 0 : uid, TargetUid = other.Uid });
                return;
            }
        }
    }
}
